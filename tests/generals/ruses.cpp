/*
 * Tests how ruses are taken into battle, dragged into places, raised with souls and explained by
 * the guide. The fixture plays the server: open() enters, opens the screen and answers its first
 * request with eight known ruses, and later steps look at what a gesture sent before they tell its
 * answer. What counts is the state in RuseSkills and GeneralManager, which changes with a
 * successful answer and not with the tap. Some answers are told after the screens have gone and
 * have to be booked all the same.
 */
#include "core/GameApi.h"
#include "core/guide/NewGuideManager.h"
#include "engine/settings/Settings.h"
#include "generals/GeneralManager.h"
#include "generals/ruse/NewRuseSkillLevelUpLayer.h"
#include "generals/RuseSkills.h"
#include "msg/KqMRoleSkill.pb.h"
#include "town/town_stage.h"
#include "vo/KqVRoleSkill.pb.h"

using namespace engine;

namespace {

class Ruses : public TownStage {
  protected:
    // The first eight are open at level 28; the second stands in the first place, the fourth in the third.
    void open() {
        enter();
        FinalMainLayer::getInstance()->OnRuseSkillLayerOpen();
        // The assertion leaves only open() when it fails; the test that called it would still go
        // on.
        ASSERT_TRUE(isAsked("ReqOpenSkillMsg"));
        RespOpenSkillMsg ruses;
        // Place 0 means that a ruse stands nowhere. Ruse 2 holds place 1 and ruse 4 holds place 3,
        // so place 2 is the first free one. All begin at level 1 without experience.
        for (int id = 1; id <= 8; ++id)
            *ruses.add_vroleskill() = ruse(id, id == 2 ? 1 : id == 4 ? 3 : 0, 1, 0);
        tell("ReqOpenSkillMsg", ruses);
        run(0.3);
    }
    static VRoleSkill ruse(int id, int place, int level, int exp) {
        VRoleSkill skill;
        skill.set_skillid(id);
        skill.set_skillgirdindex(place);
        skill.set_skilllv(level);
        skill.set_skillexp(exp);
        return skill;
    }
    // The ruse and the place that the server was asked for.
    std::pair<int, int> dressed() {
        ReqDressSkillMsg request;
        // A pair of zeros stands for no such request or for a body that can't be read. The body is
        // looked at only after isAsked has found the request it belongs to.
        if (!isAsked("ReqDressSkillMsg") || !decode(request, lastBody)) return {};
        return {request.skillid(), request.skillgirdindex()};
    }
    // The answer holds a status but neither ruse nor place, so the client has to remember what it
    // asked for.
    static void answerDress(RespDressSkillMsg::Status status) {
        RespDressSkillMsg answer;
        answer.set_status(status);
        tell("ReqDressSkillMsg", answer);
        run(0.1);
    }
    static Vec2 icon(int id) {
        const Rect area =
            find(("RuseSkill_" + itostr(id)).c_str())->find("ImageView_skillImage")->worldBounds();
        return {area.x + area.width / 2, area.y + area.height / 2};
    }
    // The finger rests for 0.2 s before it moves, unlike the tap that selects, which lets go at
    // once.
    static void drag(int id, Vec2 to) {
        touch::began(0, icon(id));
        run(0.2);
        touch::moved(0, to);
        touch::ended(0, to);
    }
    // The number of the ruse that stands in the place, or 0 when it is empty.
    static int inPlace(int place) { return RuseSkills::getCurrGridSkillId(place).skillid(); }
};

}  // namespace

TEST_F(Ruses, AreTakenIntoBattle) {
    open();
    EXPECT_EQ(textOf("Label_ruseSkillName"), "火計");
    tap("Button_wear");
    EXPECT_EQ(dressed(), std::pair(1, 2)) << "the first empty place";
    tap("Button_wear");
    EXPECT_FALSE(isAsked("ReqDressSkillMsg")) << "the answer to come would not say which ruse it is about";
    answerDress(RespDressSkillMsg::DRESS_SKILL_FAILED_UNKNOW);
    // A refusal leaves the place empty, and the same button has to work again afterwards.
    EXPECT_EQ(inPlace(2), 0);
    tap("Button_wear");
    // Called only to take the new request before it is answered; what such a request holds was
    // checked above.
    dressed();
    answerDress(RespDressSkillMsg::DRESS_SKILL_SUCC);
    EXPECT_EQ(inPlace(2), 1);

    // Taking it out runs the same way: the place is empty once the answer is there, and wearing is
    // offered again.
    tap("Button_unWear");
    ASSERT_TRUE(isAsked("ReqUnLoadSkillMsg"));
    RespUnLoadSkillMsg out;
    out.set_status(RespUnLoadSkillMsg::UNLOAD_SKILL_SUCC);
    tell("ReqUnLoadSkillMsg", out);
    run(0.1);
    EXPECT_EQ(inPlace(2), 0);
    EXPECT_TRUE(find("Button_wear")->isEnabled());
    player->GetRegisterLayer("NewRuseSkillLayer")->removeFromParent();
}

TEST_F(Ruses, AreDraggedIntoAPlace) {
    open();
    const Vec2 third = middleOf("Panel_ruseSkill3"), nowhere{1100, 300};
    touch::began(0, icon(5));
    touch::ended(0, icon(5));
    EXPECT_EQ(textOf("Label_ruseSkillName"), "疑兵") << "a tap selects";
    const Vec2 upperEdge = icon(5) + Vec2{0, 44};  // as near to the places as it gets
    // Held and let go without a move, which must not count as dropping the ruse into a place.
    touch::began(0, upperEdge);
    run(0.2);
    touch::ended(0, upperEdge);
    drag(5, nowhere);
    drag(2, third);  // stands elsewhere already
    // This covers the tap, the hold and both drags above: none of them may have sent a request.
    EXPECT_TRUE(asked().empty());
    // Whoever stood there leaves, also when his number is the higher one.
    drag(3, third);
    EXPECT_EQ(dressed(), std::pair(3, 3));
    // The screen goes before the answer comes, so the store has to be put in order without it:
    // ruse 3 gets place 3, and ruse 4, which held it, is left with 0.
    player->GetRegisterLayer("NewRuseSkillLayer")->removeFromParent();
    answerDress(RespDressSkillMsg::DRESS_SKILL_SUCC);
    EXPECT_EQ(inPlace(3), 3);
    EXPECT_EQ(RuseSkills::getSkillGrid(4), 0);
}

TEST_F(Ruses, ExperienceFillsLevels) {
    // Level n takes 60 n² + 40.
    const struct {
        RuseProgress from;
        int gained;
        RuseProgress to;
    } cases[] = {{{1, 0}, 99, {1, 99}},     {{1, 0}, 100, {2, 0}},           {{1, 60}, 340, {3, 20}},
                 {{24, 34599}, 1, {25, 0}}, {{24, 0}, 999999, {25, 965399}}, {{0, 0}, 50, {0, 50}}};
    // In the third case 60 + 340 makes 400; level 1 takes 100 and level 2 takes 280, which leaves
    // 20 at level 3. Level 24 takes 34600, so 999999 leaves 965399, and that stays whole because
    // there is no rise beyond 25. At level 0 the 50 are added and no level is gained.
    for (const auto& [from, gained, to] : cases) {
        const RuseProgress result = withExp(from, gained);
        EXPECT_EQ(result, to) << from.level << " + " << gained << ": " << result.level << ", " << result.exp;
    }
}

TEST_F(Ruses, GrowWithSouls) {
    settings::setBool("Finaljimouguide_Record", true);
    GeneralManager& store = *GeneralManager::getInstance();
    open();
    VGenSoul many;
    many.set_genid(4);
    many.set_num(2);
    store.SetGenSoul(many);
    tap("Button_levelUp");
    run(0.3);
    const auto offer = [&](int general) { tap(("Soul_" + itostr(general)).c_str()); };
    // The third tap on 4 finds no soul left, and the tap on 5 finds no free place.
    for (int general : {1, 2, 3, 4, 4, 4, 5}) offer(general);  // one soul each, two of the fourth
    EXPECT_EQ(text(find("ImageView_Item4"), "Label_soulCount"), "x2");
    EXPECT_EQ(text(find("Soul_5"), "Label_soulCount"), "x1") << "there are four places";
    // Clears the second place, which 5 then takes. That is why the request below lists it between
    // 1 and 3.
    tap("ImageView_Item2");
    offer(5);

    // The screen beneath has a button of the same name, the one tapped above, so this one is
    // looked up inside the popup.
    Widget* popup =
        dynamic_cast<Widget*>(player->GetRegisterLayer("NewRuseSkillLevelUpLayer")->find("Button_levelUp"));
    // Measured once before the taps, so that both hit the same spot even if the first one changes
    // the popup.
    const Rect button = popup->worldBounds();
    for (int taps = 0; taps < 2; ++taps) {
        touch::began(0, {button.x + 50, button.y + 30});
        touch::ended(0, {button.x + 50, button.y + 30});
    }
    const auto request = sent<ReqUpdateSkillMsg>();
    std::vector<std::pair<int, int>> souls;
    for (const VGenSoul& soul : request.vgensoul()) souls.emplace_back(soul.genid(), soul.num());
    EXPECT_EQ(souls, (std::vector<std::pair<int, int>>{{1, 1}, {5, 1}, {3, 1}, {4, 2}}));

    RespUpdateSkillMsg answer;
    answer.set_status(RespUpdateSkillMsg::UPDATE_FAILED_SOULNOTENOUGH);
    tell("ReqUpdateSkillMsg", answer);
    EXPECT_EQ(text(find("ImageView_Item4"), "Label_soulCount"), "x2") << "still offered";
    answer.set_status(RespUpdateSkillMsg::UPDATE_SUCC);
    *answer.mutable_vroleskill() = ruse(1, 0, 2, 30);
    // The entry gives no number, and none of the fourth may remain: an answer tells what is left,
    // not what was spent.
    answer.add_vgensoul()->set_genid(4);
    tell("ReqUpdateSkillMsg", answer);
    run(0.1);
    EXPECT_EQ(store.soulCount(4), 0);
    EXPECT_FALSE(find("Soul_4"));
    EXPECT_FALSE(find("ImageView_Item4")->find("Label_soulCount")->isVisible());

    // Souls that are spent are gone, whether the popup is open or not.
    player->GetRegisterLayer("NewRuseSkillLayer")->removeFromParent();
    *answer.mutable_vroleskill() = ruse(1, 0, 7, 0);
    // The entry is used again for general 5. The level 7 in the same answer has to reach
    // RuseSkills as well.
    answer.mutable_vgensoul(0)->set_genid(5);
    tell("ReqUpdateSkillMsg", answer);
    EXPECT_EQ(store.soulCount(5), 0);
    EXPECT_EQ(RuseSkills::getRuseSkillInfoById(1).skilllv(), 7);
}

TEST_F(Ruses, TheGuideLeadsThrough) {
    open();
    auto guide = NewGuideManager::getNewGuideManager();
    // From here the index moves on by what the player does: he picks a ruse, wears it and closes
    // the screen.
    guide->setNewbieGuideIndex(guide->getGuildIdForKey("Click_roleSkill"));
    run(0.2);
    touch::began(0, icon(1));
    run(0.2);
    touch::ended(0, icon(1));
    ComLoadingLayer::RespNetworking(0);  // it tells the server of each step
    run(0.2);
    EXPECT_EQ(guide->getNewbieGuideIndex(), guide->getGuildIdForKey("Equip_roleSkill"));
    tap("Button_wear");
    ComLoadingLayer::RespNetworking(0);
    answerDress(RespDressSkillMsg::DRESS_SKILL_SUCC);
    run(0.2);
    EXPECT_EQ(guide->getNewbieGuideIndex(), guide->getGuildIdForKey("Close_the_RoleSkill"));
    tap("Button_close");
    run(0.3);
    EXPECT_FALSE(isOpen("NewRuseSkillLayer"));
    EXPECT_EQ(guide->getNewbieGuideIndex(), guide->getGuildIdForKey("Close_the_RoleSkill") + 1);
    // Takes the guide off its step, so that it doesn't carry on into the next test.
    guide->setNewbieGuideIndex(-1);
}
