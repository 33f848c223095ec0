/*
 * Walks through the recruiting, training and ruse screens, feeding them replies or stored data and
 * taking a picture at each stop. The fixture prepares trainings before a test enters the town and
 * gathers log lines until the test is over. Nearly all the checking is done by its destructor,
 * which wants the log empty; only the elder screens are also asked for their texts.
 */
#include "engine/settings/Settings.h"
#include "generals/recruit/NewVersionRecruitLayer.h"
#include "generals/recruit/SingleRecruitPopups.h"
#include "generals/ruse/NewRuseSkillLayer.h"
#include "generals/RuseSkills.h"
#include "generals/training/NewTrainingHallLayer.h"
#include "LogLines.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"
#include "town/look_stage.h"
#include "vo/KqVRoleSkill.pb.h"

using namespace engine;

namespace {

// Whatever a screen looks up must be there: a missing widget or picture costs a line in the log.
class GeneralsLook : public Look {
  protected:
    // Gives each general in the login reply seven trainings, which has to happen before enter().
    // Type 3, for example, gets level 6 and id 3006: a thousand per type plus the level.
    GeneralsLook() {
        for (VSimpleGen& general : *reply.mutable_simplegenlist()) {
            for (int type = 1; type <= 7; ++type) {
                VTraining& training = *general.add_vtraininglist();
                training.set_trainingtype(static_cast<ETrainingType>(type));
                training.set_traininglevel(2 * type);
                training.set_trainingid(1000 * type + 2 * type);
            }
        }
    }
    // The body of a destructor runs before members are destroyed, so the log is still there and
    // covers the whole test.
    ~GeneralsLook() override { EXPECT_EQ(log.lines, std::vector<std::string>{}); }
    // Lets 1.2 seconds pass before the shot, so that a screen which has just opened can settle.
    void see(const char* name) {
        run(1.2);
        shoot(name);
    }
    LogLines log;
};

}  // namespace

TEST_F(GeneralsLook, OfRecruiting) {
    RespRecruitShowMsg state;
    state.set_lowmax(5);
    state.set_lowcur(3);
    // Despite its name the field holds a point in game time, not a span; this one lies 138:53:20
    // ahead.
    state.set_highremaintime(GamePlayer::GameTime() + 500000);
    enter();
    tell("ReqRecruitShowMsg", state);
    see("pub");

    RespRecruitGeneralMsg one;
    one.set_recruitgettype(RespRecruitGeneralMsg::RECRUIT_GEN_REPEATED);
    one.mutable_gen()->set_genid(37);
    one.mutable_gen()->set_quality(10);
    one.mutable_gen()->set_attack(12380);
    one.mutable_gen()->set_defend(9675);
    one.mutable_gen()->set_soldiernum(69062);
    one.mutable_gen()->set_crit(454);
    one.mutable_gen()->set_miss(300);
    one.mutable_gen()->set_hit(900);
    VItem& cap = *one.mutable_gen()->add_wearitemlist();
    cap.set_itemid(10433);
    cap.mutable_equipment()->set_stronglevel(60);
    one.mutable_vaddgensoul()->set_genid(37);
    one.mutable_vaddgensoul()->set_num(30);
    tell("ReqRecruitGeneralMsg", one);
    see("recruit-reveal");
    tap("Panel_TouchMove");
    see("recruit-souls");
    tap("Button_Sure");
    run(0.3);
    // The same reply is sent again with only its type changed, so the souls are still in it while
    // the general now counts as new.
    one.set_recruitgettype(RespRecruitGeneralMsg::RECRUIT_GEN);
    tell("ReqRecruitGeneralMsg", one);
    see("recruit-new");
    tap("Panel_TouchMove");
    see("recruit-general");
    tap("Button_Sure");
    run(0.3);

    RespRecruitGeneralTenTimesMsg ten;
    for (int id = 1; id <= 10; ++id) {
        RecruitGeneral& result = *ten.add_recruitgeneral();
        // Only the first result is a general, who waits for taps; the other nine are souls.
        // Qualities run from 1 to 10 and the numbers of souls from 1 to 100.
        result.set_recruitgettype(id == 1 ? RecruitGeneral::RECRUIT_GEN : RecruitGeneral::RECRUIT_SOUL);
        result.mutable_gen()->set_genid(id);
        result.mutable_gen()->set_quality(id);
        result.mutable_vaddgensoul()->set_genid(id);
        result.mutable_vaddgensoul()->set_num(id * id);
    }
    tell("ReqRecruitGeneralTenTimesMsg", ten);
    run(0.5);
    tap("Panel_TouchMove");
    see("recruit-worth");
    tap("Panel_TouchMove");
    // The nine soul results need no taps, only time to turn up one after another.
    run(3);
    see("recruit-ten");
}

TEST_F(GeneralsLook, OfTheTrainingHall) {
    enter()->OnTrainingHall();
    see("halls-empty");
    tap("Button_selectGen");
    see("halls-choose");
    tap("Panel_item0_1");
    see("halls");
    tap("Panel_item_1");
    see("hall");
}

TEST_F(GeneralsLook, OfTheRuses) {
    settings::setBool("Finaljimouguide_Record", true);
    enter();
    for (int id = 1; id <= 8; ++id) {
        VRoleSkill ruse;
        ruse.set_skillid(id);
        ruse.set_skilllv(id);
        ruse.set_skillexp(40);
        // Ruses 1 to 3 get an index of their own, 4 to 8 share 0.
        ruse.set_skillgirdindex(id <= 3 ? id : 0);
        RuseSkills::setRuseSkill(ruse);
    }
    Town::open<NewRuseSkillLayer>();
    see("ruses");
    tap("Button_levelUp");
    run(0.3);
    tap("Soul_1");
    see("ruses-souls");
}

// No way leads to these from the town.
TEST_F(GeneralsLook, OfTheElderScreens) {
    for (int type = 1; type <= 7; ++type) {
        VTraining training;
        training.set_trainingtype(static_cast<ETrainingType>(type));
        training.set_traininglevel(type);
        training.set_trainingid(1001 * type);
        player->SetTraining(training);
    }
    FinalMainLayer* hub = enter();
    VGenInfo general;
    general.set_genid(4);
    general.set_level(1);
    general.set_attack(405);
    VGenSoul souls;
    souls.set_genid(37);
    souls.set_num(30);
    // Takes any popup whose ShowGen accepts the given message. The popup joins the town before it
    // is filled, and is removed after the picture so that the next one stands alone.
    const auto show = [&](auto popup, const auto& what, const char* name) {
        hub->addChild(popup, 2);
        popup->ShowGen(what);
        see(name);
        popup->removeFromParent();
    };
    show(NewRecruitDialogLayer::create(), general, "elder-general");
    EXPECT_FALSE(isOpen("NewRecruitDialogLayer"));
    show(NewRecruitGenRepeatLayer::create(), souls, "elder-repeated");
    show(NewRecruitSoulLayer::create(), souls, "elder-souls");

    auto halls = NewTrainingHallLayer::create();
    hub->addChild(halls, 2);
    run(0.5);
    tap("NewTrainingHallItem_2");
    see("elder-halls");
    // Only type 2 was given level 2 above, so this text shows that the tapped item reads its own
    // training.
    EXPECT_EQ(textOf("Label_Level_Up"), "2 → 3 級");
    EXPECT_EQ(textOf("Label_Coin_Require"), "銀兩 675");
}
