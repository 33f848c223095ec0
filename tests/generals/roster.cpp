/*
 * Tests the list of generals and the pages of one general: souls, figures, equipment, skill and
 * rank. The fixture rewrites the login reply before anyone enters, so every test starts with the
 * same two generals, no souls and two blades in the bag. From there a test opens the list, taps a
 * general and answers the request for his details. Each later action is a tap, a request and an
 * answer, after which both the page and the stores for bag, generals and role are checked.
 */
#include "data/CampaignRows.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "msg/KqMItemUnwear.pb.h"
#include "msg/KqMItemWear.pb.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "msg/KqMShowGeneralInfo.pb.h"
#include "msg/KqMUpAdvanceLv.pb.h"
#include "msg/KqMUpSkillLv.pb.h"
#include "new_player.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

// 劉備 leads shields, 關羽 blades.
constexpr int liu = 1, guan = 2, stranger = 78, blade = 10131, betterBlade = 10231;

class Roster : public TownStage {
  protected:
    // Clears the bag and the generals as well as rewriting the reply, because both stores outlive
    // a single test and would bring in what an earlier one left.
    Roster() {
        reply.clear_simplegenlist();
        // The levels run against the ids, so a list sorted by level puts guan, at 100, before liu,
        // at 99.
        for (auto [id, level] : {std::pair(liu, 99), {guan, 100}}) {
            VSimpleGen& general = *reply.add_simplegenlist();
            general.set_genid(id);
            general.set_level(level);
            general.set_quality(5);
        }
        for (VGenSoul& soul : *reply.mutable_vgensoullist()) soul.set_num(0);
        reply.clear_bagitemlist();
        put(501, blade);
        put(502, betterBlade);
        bag->removeAllItemToBag();
        // The store is rebuilt at the same address, so the generals pointer, which was set before
        // this body began, stays good.
        forgetGenerals();
    }
    // Adds to the login reply, so it only has an effect before open().
    void put(int position, int itemId) {
        VItem& stack = *reply.add_bagitemlist();
        stack.set_pos(position);
        stack.set_itemid(itemId);
        stack.set_num(1);
    }
    // Goes straight into the store without a server message; an open page picks it up on a later
    // frame.
    void setSouls(int general, int count) {
        VGenSoul souls;
        souls.set_genid(general);
        souls.set_num(count);
        generals->SetGenSoul(souls);
    }
    void open() {
        enter()->OnGeneral();
        run(0.4);
        asked();
    }
    // The skill stands one level below the general, 29 for the usual 30, so it can be raised
    // exactly once before it reaches his level.
    static VGenInfo info(int id, int level = 30) {
        VGenInfo general;
        general.set_genid(id);
        general.set_level(level);
        general.set_quality(5);
        general.set_attack(500);
        general.add_skilllist()->set_skillid(id);
        general.mutable_skilllist(0)->set_skilllevel(level - 1);
        return general;
    }
    void openGeneral(const VGenInfo& general) {
        // The list builds only the cells in view, so the general has to be near the top to be
        // tapped.
        tap(("GenItem_" + std::to_string(general.genid())).c_str());
        ASSERT_TRUE(isAsked("ReqShowGeneralInfoMsg"));
        RespShowGeneralInfoMsg answer;
        *answer.mutable_general() = general;
        tell("ReqShowGeneralInfoMsg", answer);
        run(0.2);
    }
    // Walks up to the root, since a widget inside a hidden or disabled parent can't be seen even
    // if its own flag says so. A name that isn't found gives false.
    static bool shows(const char* name) {
        for (Node* node = find(name); node; node = node->parent()) {
            if (!node->isVisible() || !node->isEnabled()) return false;
            if (!node->parent()) return true;
        }
        return false;
    }
    GameBagManager* bag = GameBagManager::getIndance();
    GeneralManager* generals = GeneralManager::getInstance();
};

}  // namespace

TEST_F(Roster, OwnGeneralsStandAboveTheOthers) {
    open();
    auto list = dynamic_cast<ScrollView*>(find("ScrollView_GenList"));
    const Rect first = find("GenItem_2")->bounds(), second = find("GenItem_1")->bounds();
    EXPECT_EQ(first.y, second.y);
    // guan is first and liu stands right beside him in the same row.
    EXPECT_EQ(first.x + first.width, second.x);
    EXPECT_EQ(find("GenItem_3")->position().y, first.y - first.height - 45) << "room for the divider";
    const size_t built = list->children().size();
    EXPECT_LT(built, 20u) << "only what is in view";
    list->scrollToBottom();
    run(0.1);
    EXPECT_GT(list->children().size(), built);
    // Cells scrolled out of view are hidden, not destroyed, so find still returns this one.
    EXPECT_FALSE(find("GenItem_2")->isVisible());

    tap("Button_Recruit");
    // The souls are all at 0, so nobody can be recruited with them yet; the 90 below are enough
    // for one.
    EXPECT_TRUE(shows("ImageView_noneRecruit"));
    setSouls(stranger, 90);
    run(0.1);
    EXPECT_FALSE(shows("ImageView_noneRecruit"));
    tap("GenItem_78");
    tap("GenItem_78");
    ASSERT_TRUE(isAsked("ReqRecruitSoulMsg"));

    RespRecruitSoulMsg joined;
    joined.set_soultype(RespRecruitSoulMsg::SOUL_RECRUIT);
    joined.mutable_vnewgen()->set_genid(stranger);
    joined.mutable_vsimplegen()->set_genid(stranger);
    // No number is set, which protobuf reads as 0: the new total after paying.
    joined.mutable_vgensoul()->set_genid(stranger);
    tell("ReqRecruitSoulMsg", joined);
    EXPECT_TRUE(isOpen("NewCommonRecruitPopLayer"));
    EXPECT_EQ(generals->soulCount(stranger), 0) << "spent";
    run(0.1);
    // Once he has joined he leaves the page of those who can be recruited, which is empty again.
    EXPECT_FALSE(find("GenItem_78"));
    EXPECT_TRUE(shows("ImageView_noneRecruit"));
}

TEST_F(Roster, SoulsRaiseAGeneralOnceThereAreEnough) {
    // 20 * 30 / 10 makes 60 for a general of quality 5, so the loop tries 59 and 60.
    const int need = 20 * (5 + 5 * 5) / 10;
    open();
    openGeneral(info(guan));
    for (int held : {need - 1, need}) {
        SCOPED_TRACE(held);
        setSouls(guan, held);
        run(0.1);
        EXPECT_EQ(textOf("Label_DetailSoulNum"), std::to_string(held) + "/" + std::to_string(need));
        // The two buttons take turns: one souls short shows the details, the exact number offers
        // the raise.
        EXPECT_EQ(shows("Button_Inheritance"), held == need);
        EXPECT_EQ(shows("Button_SoulDetail"), held != need);
        tap("LoadingBar_DetailSoulLoad");
        if (held == need) tap("Button_Inheritance");  // a quick double tap pays once
        EXPECT_EQ(isAsked("ReqRecruitSoulMsg"), held == need);
        ComLoadingLayer::RespNetworking(0);
    }
    RespRecruitSoulMsg refused;
    refused.set_soultype(RespRecruitSoulMsg::SOUL_SMRITI);
    refused.set_status(RespRecruitSoulMsg::SOUL_FAILED_NOT_ENOUGH);
    tell("ReqRecruitSoulMsg", refused);
    EXPECT_EQ(tip(), "將魂不足");
    EXPECT_TRUE(shows("Button_Inheritance")) << "may be tried again";

    // The refused message is reused as the success, now with the raised general in it.
    refused.set_status(RespRecruitSoulMsg::SOUL_SUCC);
    *refused.mutable_vnewgen() = info(guan);
    *refused.mutable_vsimplegen() = *generals->GetSimpleGen(guan);
    // At quality 11 there is nothing left to raise, so the button gives way to the mark for the
    // highest quality.
    refused.mutable_vsimplegen()->set_quality(11);
    tell("ReqRecruitSoulMsg", refused);
    // A repeated answer must leave the same picture as a single one.
    tell("ReqRecruitSoulMsg", refused);
    run(0.1);
    EXPECT_TRUE(isOpen("NewGeneralSmritiLayerEx"));
    EXPECT_TRUE(shows("ImageView_MaxQuality"));
    EXPECT_FALSE(shows("Button_Inheritance"));
}

TEST_F(Roster, FiguresTellWhatIsAdded) {
    open();
    // He wears a blade at level 3 with a gem, and a horse, and has one training, so several
    // sources add to his figures.
    VGenInfo general = info(guan);
    VItem& worn = *general.add_wearitemlist();
    worn.set_itemid(blade);
    worn.mutable_equipment()->set_stronglevel(3);
    VGem& gem = *worn.mutable_equipment()->add_gemlist();
    gem.set_type(EGemType_6);
    gem.set_level(2);
    VItem& horse = *general.add_wearitemlist();
    horse.set_itemid(10134);
    VTraining& training = *general.add_vtraininglist();
    training.set_trainingtype(static_cast<ETrainingType>(1));
    training.set_trainingid(1005);
    openGeneral(general);
    const int byBlade = bag->getPropertyValue(3, 3, 1, 1), byTraining = 60;
    EXPECT_EQ(textOf("Label_AddValue1"), "+" + std::to_string(byBlade + byTraining));
    // The 500 from the server already includes blade and training. The page takes them off again
    // for the plain value, so both labels add up to 500.
    EXPECT_EQ(textOf("Label_Value1"), std::to_string(500 - byBlade - byTraining));
    EXPECT_EQ(textOf("Label_AddValue5"), "+" + std::to_string(bag->getPropertyValue(0, 3, 4, 1)));
    EXPECT_EQ(textOf("Label_AddValue6"), "+50");

    tap("Button_Turn_Right");
    ASSERT_TRUE(isAsked("ReqShowGeneralInfoMsg"));
    // The page has moved on to liu, and this answer still speaks of guan. It has to be dropped, or
    // his figures would stand under the wrong name.
    RespShowGeneralInfoMsg late;
    *late.mutable_general() = general;
    tell("ReqShowGeneralInfoMsg", late);
    EXPECT_EQ(text(player->GetRegisterLayer("m_pGenDetailLayer"), "Label_GenName"), "劉備");
    EXPECT_FALSE(find("ImageView_genImg")) << "that was about another one";
}

TEST_F(Roster, EquipmentGoesFromTheBagToTheGeneralAndBack) {
    open();
    openGeneral(info(guan));
    tap("ImageView_DetailItemK_1");
    run(0.2);
    EXPECT_TRUE(shows("Label_noneWorn"));
    tap("Button_WearEqu");
    const auto request = sent<ReqItemWearMsg>();
    // Of the two blades in the bag the button takes the one at 501.
    EXPECT_EQ(request.bagpos(), 501);

    RespItemWearMsg answer;
    const struct {
        RespItemWearMsg::Status status;
        const char* text;
    } refusals[] = {{RespItemWearMsg::CONT_WEAR_ERR, "此裝備無法穿戴"},
                    {RespItemWearMsg::NOT_EXIST_ERR, "裝備不存在"},
                    {RespItemWearMsg::PROFESSION_TYPE_ERROR, "兵種不符，無法穿戴"},
                    {RespItemWearMsg::ROLE_LESS_LEVEL_ERR, "兵種不符，無法穿戴"}};
    // A refusal only brings a tip; the piece must still lie at 501, and two of the reasons share
    // one text.
    for (auto [status, text] : refusals) {
        answer.set_status(status);
        tell("ReqItemWearMsg", answer);
        EXPECT_EQ(tip(), text);
        EXPECT_TRUE(bag->getOneItemToBag(501, false));
    }

    // The screen is closed before the answer comes: nothing is lost.
    player->GetRegisterLayer("FinalGeneralLayer")->removeFromParent();
    // The answer names only 77, where the piece taken off goes. That 501 becomes empty has to
    // follow from the request, and without the screen's help.
    answer.set_status(RespItemWearMsg::SUCC);
    *answer.mutable_geninfo() = info(guan);
    answer.mutable_geninfo()->add_wearitemlist()->set_itemid(blade);
    answer.mutable_item()->set_itemid(betterBlade);
    answer.mutable_item()->set_pos(77);
    answer.mutable_item()->set_num(1);
    answer.set_curcoin(123);
    tell("ReqItemWearMsg", answer);
    EXPECT_FALSE(bag->getOneItemToBag(501, false));
    EXPECT_TRUE(bag->getOneItemToBag(77, false));
    EXPECT_EQ(generals->GetSimpleGen(guan)->wearitemlist(0).itemid(), blade);
    EXPECT_EQ(player->GetRole()->coin(), 123);

    FinalMainLayer::getInstance()->OnGeneral();
    run(0.4);
    // Opened with the general from the answer, so slot 1 now holds the blade and offers to take it
    // off.
    openGeneral(answer.geninfo());
    tap("ImageView_DetailItemK_1");
    run(0.2);
    tap("Button_UnWear");
    ASSERT_TRUE(isAsked("ReqItemUnwearMsg"));
    RespItemUnwearMsg taken;
    taken.set_status(RespItemUnwearMsg::BAG_FULL_ERR);
    // A full bag gives a tip and changes nothing, so the same button's request can still be
    // answered with success below.
    tell("ReqItemUnwearMsg", taken);
    EXPECT_EQ(tip(), "背包已滿，請先整理");
    taken.set_status(RespItemUnwearMsg::SUCC);
    *taken.mutable_geninfo() = info(guan);
    taken.mutable_item()->set_itemid(blade);
    taken.mutable_item()->set_pos(501);
    taken.mutable_item()->set_num(1);
    tell("ReqItemUnwearMsg", taken);
    run(0.1);
    EXPECT_TRUE(shows("Label_noneWorn"));
    // The blade is back at 501 beside the better ones at 502 and 77, so the list has a second
    // entry.
    EXPECT_TRUE(find("EquiDetailItem_2"));
    tap("ImageView_DetailItemK_1");
    run(0.3);
    EXPECT_FALSE(find("Label_noneWorn")) << "a second tap closes the page";
}

TEST_F(Roster, WhereNothingCanBeWornStagesAreNamed) {
    open();
    openGeneral(info(guan));
    // The bag holds only blades and none fits slot 3, so the page names stages instead of pieces.
    tap("ImageView_DetailItemK_3");
    run(0.2);
    EXPECT_EQ(textOf("Label_HurdleName1"), CLoadXml::GetXml()->GetFlightLevelData(2101)->data2);
    EXPECT_FALSE(shows("ImageView_noneTip"));
    const Vec2 piece = middleOf("ImageView_SoulPicItem");
    // Here the tip lasts as long as the finger is down: it opens on touch and closes on release.
    touch::began(0, piece);
    EXPECT_TRUE(isOpen("NewEquipTipLayer"));
    run(0.5);
    touch::ended(0, piece);
    EXPECT_FALSE(isOpen("NewEquipTipLayer"));
}

TEST_F(Roster, AHeldButtonRaisesTheSkillAgainAndAgain) {
    open();
    player->GetRole()->set_coin(1000000);
    // Changes the level in a copy of the stored general and puts it back, so his other fields
    // survive.
    const auto setLevel = [&](int level) {
        VSimpleGen general = *generals->GetSimpleGen(guan);
        general.set_level(level);
        generals->SetSimpleGen(general);
    };
    // Holds the button for the given seconds and counts the requests for a raise. asked() empties
    // the list, so each call counts only its own.
    const auto levelsAskedFor = [&](double held) {
        touch::began(0, middleOf("Button_addSkill"));
        run(held);
        touch::ended(0, middleOf("Button_addSkill"));
        const auto requests = asked();
        ComLoadingLayer::RespNetworking(0);
        return std::ranges::count(requests, "ReqUpSkillLvMsg");
    };
    openGeneral(info(guan));
    // He logged in at level 100; at 30 his level becomes the limit the skill soon runs into.
    setLevel(30);
    tap("Button_Skill");
    run(0.2);
    EXPECT_EQ(levelsAskedFor(0.1), 1);
    // A short press asks once; holding on repeats the request, three in two seconds.
    EXPECT_EQ(levelsAskedFor(2), 3);
    touch::began(0, middleOf("Button_addSkill"));
    // Leaving the application has to end the hold, or the three seconds below would go on asking.
    Application::enterBackground();  // and nobody tells that the finger has left
    Application::enterForeground();
    run(3);
    EXPECT_EQ(asked(), std::vector<std::string>{});

    RespUpSkillLvMsg raised;
    *raised.mutable_vgeninfo() = info(guan);
    // Brings the skill from 29 to 30, level with the general, so the next press is refused without
    // a request.
    raised.mutable_vgeninfo()->mutable_skilllist(0)->set_skilllevel(30);
    raised.set_curcoin(55);
    tell("ReqUpSkillLvMsg", raised);
    EXPECT_EQ(player->GetRole()->coin(), 55);
    EXPECT_EQ(textOf("Label_skillLevel"), "30");
    EXPECT_TRUE(tip().starts_with("技能提升：")) << tip();
    EXPECT_EQ(levelsAskedFor(0.1), 0);
    EXPECT_EQ(tip(), "技能等級不可高於武將等級");
    setLevel(31);  // by a sweep, say: the page still has the old one
    // The purse held the same 55 at the last press, which named the level; with that limit out of
    // the way, coin is what stops the raise.
    EXPECT_EQ(levelsAskedFor(0.1), 0) << "too little coin";
    EXPECT_TRUE(isOpen("NewTreasureTipLayer"));
}

TEST_F(Roster, ARankCostsMaterial) {
    constexpr int feather = 50032;
    put(600, feather);
    // The feather is the third entry, after the two blades of the fixture. It has to be in the
    // reply before open().
    reply.mutable_bagitemlist(2)->set_num(12);
    open();
    openGeneral(info(guan));
    const std::string needed =
        CLoadXml::GetXml()->GetGlobalVariablesConfigt("Ascending_Order_generals_turned_rating");
    // One level below the table's limit gives only a tip; the limit itself opens the page.
    player->GetRole()->set_level(std::stoi(needed) - 1);
    tap("Button_Advanced");
    EXPECT_EQ(tip(), "主公" + needed + "級開放");
    player->GetRole()->set_level(std::stoi(needed));
    tap("Button_Advanced");
    run(0.4);
    EXPECT_EQ(textOf("Label_Curr"), "12");
    tap("Button_GOGOGO");
    tap("Button_GOGOGO");
    ASSERT_TRUE(isAsked("ReqUpAdvanceLvMsg"));

    RespUpAcvanceLvMsg answer;
    answer.set_status(RespUpAcvanceLvMsg::UP_FAILED_ITEM_NOTENOUTHG);
    tell("ReqUpAdvanceLvMsg", answer);
    EXPECT_EQ(tip(), "進階材料不足");
    // A refusal leaves the page open for another try; only success closes it.
    EXPECT_TRUE(isOpen("FinalGeneralJinJie"));
    answer.set_status(RespUpAcvanceLvMsg::UP_SUCCESS);
    *answer.mutable_newvgeninfo() = info(guan);
    *answer.mutable_simplegen() = *generals->GetSimpleGen(guan);
    // Rank 1 is what lights the first star on the screen that follows.
    answer.mutable_simplegen()->set_generaladvance(1);
    VItem& spent = *answer.add_vitems();
    spent.set_pos(600);
    // A stack with 0 left frees its position, so 600 is empty afterwards.
    spent.set_num(0);
    tell("ReqUpAdvanceLvMsg", answer);
    run(0.1);
    EXPECT_FALSE(isOpen("FinalGeneralJinJie"));
    EXPECT_TRUE(isOpen("NewGeneralSmritiLayerEx"));
    EXPECT_TRUE(shows("ImageView_star1"));
    EXPECT_FALSE(bag->getOneItemToBag(600, false));
}
