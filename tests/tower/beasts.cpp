/*
 * Plays through the altar and the stages of the four beasts with replies made up in place of a
 * server. A test opens a screen, hands it a reply with tell() under the name of the request it
 * belongs to, lets time pass with run(), and then reads the widgets, the bag or the role. Some
 * replies come twice or after their screen is gone: goods have to arrive all the same, and a
 * repeated answer must change nothing.
 */
#include "boss/SpiritManager.h"
#include "data/CLoadXml.h"
#include "engine/ui/ImageView.h"
#include "items/GameBagManager.h"
#include "tower/Altar.h"
#include "tower/beasts/NewFourMatrixEach.h"
#include "tower_replies.h"
#include "town/town_stage.h"

using namespace engine;

namespace {

class Beasts : public TownStage {
  protected:
    // Whatever was requested while entering is taken away here. Otherwise a later asked().empty()
    // would fail for something the test did not cause.
    Beasts() : hub(enter()) { asked(); }

    void open(int stage, bool passed, bool received, int farthest) {
        tell("ReqOpenFourBeastBattleMsg", beastState(stage, passed, received, farthest));
        run(0.1);
    }
    // Fight, receive, sweep: 1 for what can be pressed.
    static std::string offers() {
        // The place in the string is the place in the list below, so "010" means that just the
        // gift can be taken. The screen must be open, as what find() returns is used at once.
        std::string result;
        for (const char* name : {"Button_FaG", "Button_Get", "Button_Sweep"}) {
            result += find(name)->isTouchEnabled() ? '1' : '0';
        }
        return result;
    }
    static std::string stamps() {
        std::string result;
        for (int stage = 1; stage <= 5; ++stage) {
            result += find(("ImageView_PASS" + itostr(stage)).c_str())->isVisible() ? '1' : '0';
        }
        return result;
    }
    // The frame in front is the one with z 5, the highest in the row; 0 means that none has it.
    static int middle() {
        for (int stage = 1; stage <= 5; ++stage) {
            if (find(("ImageView_K" + itostr(stage)).c_str())->z() == 5) return stage;
        }
        return 0;
    }
    static int owned() { return GameBagManager::getIndance()->getItemTotalNumById(50033); }
    // The number is what the stack holds afterwards, not what is added: after 2, a reply with 4
    // leaves 4, not 6.
    static void give(google::protobuf::RepeatedPtrField<VItem>& stacks, int total) {
        VItem& stack = *stacks.Add();
        stack.set_itemid(50033);
        stack.set_pos(905);
        stack.set_num(total);
    }

    FinalMainLayer* hub;
};

}  // namespace

TEST_F(Beasts, TheAltarKnowsWhoIsTooYoung) {
    hub->OnAltar();  // at level 28; 青龍 wakes at 36
    run(0.1);
    tap("Button_QingLong");
    EXPECT_EQ(tip(), GameApi::GetString(1204, 36));
    EXPECT_TRUE(asked().empty());
    tap("Button_BaiHu");
    const auto request = sent<ReqShowFourBeastDifficultyMsg>();
    EXPECT_EQ(request.fourbeasttypeid(), 2);

    RespShowFourBeastDifficultyMsg difficulties;
    difficulties.set_maxdifficulty(0);
    tell("ReqShowFourBeastDifficultyMsg", difficulties);
    run(0.3);
    for (int level = 1; level <= 4; ++level) {
        Node* panel = find(("ImageView_Level" + itostr(level)).c_str());
        EXPECT_EQ(panel->find<Widget>("Button_Difficulty")->isTouchEnabled(), level == 1);
    }
    // A battle was bought, but the answer went with the line.
    player->tellReconnected();
    // The client asks again by itself after a new connection, and the count of battles comes from
    // the second answer.
    ASSERT_TRUE(isAsked("ReqShowFourBeastDifficultyMsg"));
    difficulties.set_surplusbattletimes(4);
    tell("ReqShowFourBeastDifficultyMsg", difficulties);
    EXPECT_EQ(textOf("LabelAtlas_LeftTime"), "4");

    player->GetRegisterLayer("NewFourMatrix")->removeFromParent();
    tell("ReqShowFourBeastDifficultyMsg", difficulties);
    EXPECT_FALSE(isOpen("NewFourMatrix_Select"));
}

TEST_F(Beasts, AnArrowPointsAtWhoGivesTheGift) {
    showAltarFor(50032);
    EXPECT_TRUE(find("Button_zhuque")->find("ImageView_arrow")->isVisible());
    EXPECT_FALSE(find("Button_baihu")->find("ImageView_arrow")->isVisible());
}

TEST_F(Beasts, AStageOffersWhatIsDue) {
    hub->OnAltar();
    // The last digit is the stage, so 213 is the third. Stages before it are stamped, and it
    // itself once it is passed: 213 gives "11100" when passed and "11000" when not. The sweep is
    // offered in the one row where the stage still to be fought, 213, is not beyond the farthest
    // one, 214; with 215 against 214 it stays off.
    const struct {
        int stage;
        bool passed, received;
        int farthest;
        const char *offers, *stamps;
    } cases[] = {{213, true, false, 213, "010", "11100"},
                 {213, true, true, 213, "000", "11100"},
                 {213, false, false, 214, "101", "11000"},
                 {211, false, false, 0, "100", "00000"},
                 {215, false, false, 214, "100", "11110"}};
    for (const auto& [stage, passed, received, farthest, offered, stamped] : cases) {
        SCOPED_TRACE(stage);
        open(stage, passed, received, farthest);
        EXPECT_FALSE(isOpen("NewFourMatrix"));
        EXPECT_EQ(offers(), offered);
        EXPECT_EQ(stamps(), stamped);
        EXPECT_EQ(middle(), stage % 10);
        EXPECT_FALSE(find("Button_Right")->isEnabled());
        player->GetRegisterLayer("NewFourMatrixEach")->removeFromParent();
    }
    // No check follows: these replies just have to be survived. 210 and 216 lie right outside the
    // five stages, with last digits 0 and 6.
    for (int nonsense : {0, 216, 210, 905, -3}) open(nonsense, true, true, 0);
}

TEST_F(Beasts, TheRowMirrorsItself) {
    open(214, false, false, 0);
    // Place and depth follow from the distance to the middle, here stage 4. Stages 3 and 5 are one
    // step away, so both have y -50 and z 4, and x differs in sign alone; stage 1, three steps
    // away, is farthest out and lowest in z.
    const struct {
        const char* frame;
        Vec2 place;
        int z;
    } cases[] = {{"ImageView_K1", {-330, 50}, 2},
                 {"ImageView_K2", {-265, 0}, 3},
                 {"ImageView_K3", {-150, -50}, 4},
                 {"ImageView_K4", {0, -85}, 5},
                 {"ImageView_K5", {150, -50}, 4}};
    for (const auto& [frame, place, z] : cases) {
        EXPECT_EQ(find(frame)->position(), place) << frame;
        EXPECT_EQ(find(frame)->z(), z) << frame;
    }
    EXPECT_TRUE(dynamic_cast<ImageView*>(find("ImageView_Gen5"))->isGrey());
    EXPECT_FALSE(dynamic_cast<ImageView*>(find("ImageView_Gen4"))->isGrey());
    tap("Button_Left");
    tap("Button_Left");  // a quick finger
    run(0.5);
    // The second tap falls into the move begun by the first and is dropped; two moves would have
    // ended at 2.
    EXPECT_EQ(middle(), 3);
}

TEST_F(Beasts, AGiftIsReceivedOnce) {
    open(213, true, false, 213);
    tap("Button_Get");
    const auto request = sent<ReqReceiveMsg>();
    EXPECT_EQ(request.fourbeastid(), 213);
    RespReceiveMsg answer;
    answer.set_status(RespReceiveMsg::REC_FAILED_GRID_NOTENOUGH);
    tell("ReqReceiveMsg", answer);
    EXPECT_EQ(tip(), GameApi::GetString(1208));
    EXPECT_EQ(offers(), "010");

    answer.set_status(RespReceiveMsg::REC_SUCC);
    give(*answer.mutable_rewarditem(), 2);
    tell("ReqReceiveMsg", answer);
    // The reply carries totals, so 2 would be there even if both answers were booked. The row
    // tells more: it goes from 3 to 4 once, and that stage is offered.
    tell("ReqReceiveMsg", answer);
    run(0.5);
    EXPECT_EQ(owned(), 2);
    EXPECT_EQ(middle(), 4);
    EXPECT_EQ(offers(), "100");
    player->GetRegisterLayer("NewFourMatrixEach")->removeFromParent();
    answer.mutable_rewarditem(0)->set_num(4);
    tell("ReqReceiveMsg", answer);
    EXPECT_EQ(owned(), 4) << "also without the screen";
}

TEST_F(Beasts, ASweepShowsOneStageAfterAnother) {
    open(212, false, false, 214);
    tap("Button_Sweep");
    ASSERT_TRUE(isAsked("ReqSweepFourBeastMsg"));
    RespSweepFourBeastMsg answer;
    for (int stage : {212, 213, 214, 999}) {
        FourBeastSweepRes& result = *answer.add_fourbeastsweepreslist();
        result.set_fourbeastid(stage);
        result.add_showvitem()->set_itemid(50033);
        result.mutable_showvitem(0)->set_num(2);
    }
    // The bag goes by this total of 6, not by the 2 things shown for each of the four results,
    // which would make 8.
    give(*answer.mutable_vitems(), 6);
    answer.set_surplusbattletimes(0);
    tell("ReqSweepFourBeastMsg", answer);
    EXPECT_EQ(owned(), 6);
    EXPECT_EQ(textOf("LabelAtlas_LeftTime"), "0");
    // Goods and battles left are booked at once, while the buttons wait for the stages to be shown
    // one by one.
    EXPECT_EQ(offers(), "000");
    EXPECT_FALSE(find("Button_Reset")->isTouchEnabled());
    run(1.4);
    EXPECT_EQ(stamps(), "11000");
    run(3);
    EXPECT_EQ(stamps(), "11110");
    EXPECT_EQ(middle(), 5);
    EXPECT_EQ(offers(), "100");
    tap("Button_FaG");
    EXPECT_EQ(tip(), GameApi::GetString(1202));
    EXPECT_FALSE(isOpen("NewGeneralsArray"));

    tap("Button_Reset");
    run(0.3);
    tap("Button_Confirm");
    ASSERT_TRUE(isAsked("ReqResetMsg"));
    tell("ReqResetMsg", RespResetMsg());
    run(0.5);
    EXPECT_FALSE(isOpen("NewFourMatrix_Reset"));
    EXPECT_EQ(stamps(), "00000");
    EXPECT_EQ(middle(), 1);
    tap("Button_Reset");
    run(0.3);
    tap("Button_Confirm");
    EXPECT_EQ(tip(), GameApi::GetString(1209));
    EXPECT_TRUE(asked().empty());
}

TEST_F(Beasts, AreDoneAlsoWhenTheirRewardsComeByMail) {
    open(212, false, false, 214);
    tap("Button_Sweep");
    RespSweepFourBeastMsg byMail;
    byMail.set_status(RespSweepFourBeastMsg::SUCC_REWARD_MAIL);
    // Drops the sweep's own request, so that the check below sees what the reply sets off.
    asked();
    tell("ReqSweepFourBeastMsg", byMail);
    EXPECT_EQ(tip(), GameApi::GetString(838));
    EXPECT_TRUE(isAsked("ReqOpenFourBeastBattleMsg")) << "where the player is now";
}

// A look ahead is allowed, a battle only when all before it is done.
TEST_F(Beasts, StagesAreFoughtInTurn) {
    open(212, true, false, 212);
    tap("Button_Left");
    run(0.5);
    tap("Button_Right");
    run(0.5);
    tap("Button_Right");
    run(0.5);
    EXPECT_EQ(middle(), 3);
    // Stage 3 is in view, but the gift of stage 2 is still due, so nothing can be pressed there.
    EXPECT_EQ(offers(), "000");
    for (auto [status, text] : {std::pair(2, 1377), {3, 593}, {4, 644}, {5, 1202}, {6, 1377}, {7, 1376}}) {
        RespBattleFourBeastCheckMsg refused;
        refused.set_status(static_cast<RespBattleFourBeastCheckMsg::Status>(status));
        tell("ReqBattleFourBeastCheckMsg", refused);
        EXPECT_EQ(tip(), GameApi::GetString(text)) << status;
    }
    open(213, false, false, 212);  // after a lost line the server tells it anew
    EXPECT_EQ(offers(), "100");
    EXPECT_EQ(stamps(), "11000");
}

TEST_F(Beasts, GiftsAreExchanged) {
    hub->OnAltar();
    tap("Button_Exchange");
    run(0.3);
    const int before = owned();
    RespFourBeastExchangeMsg answer;
    answer.set_status(RespFourBeastExchangeMsg::FAILED_BAG_NOT_ENOUGH);
    give(*answer.mutable_vitem(), before + 7);
    answer.mutable_showvitem()->set_itemid(50033);
    answer.mutable_showvitem()->set_num(1);
    tell("ReqFourBeastExchangeMsg", answer);
    EXPECT_EQ(tip(), GameApi::GetString(160));
    EXPECT_EQ(owned(), before);
    answer.set_status(RespFourBeastExchangeMsg::SUCC);
    tell("ReqFourBeastExchangeMsg", answer);
    EXPECT_EQ(owned(), before + 7);
    EXPECT_EQ(textOf("LabelAtlas_Num2"), itostr(before + 7));
}

TEST_F(Beasts, ABattleBringsBackToItsStage) {
    auto data = NewFourMatrixEachData::getInstance();
    int& state = SpiritManager::getSpiritManager()->m_iFourBeastReturnState;
    // With state 1 the result counts: a win takes one battle from the three that open() has told
    // and leaves a gift, a defeat takes none. With state 3 the win flag is ignored, and the stage
    // is offered as before.
    const struct {
        int state;
        bool win;
        const char *offers, *left;
    } cases[] = {{1, true, "010", "2"}, {1, false, "100", "3"}, {3, true, "100", "3"}};
    for (const auto& [came, win, offered, left] : cases) {
        open(213, false, false, 212);
        player->GetRegisterLayer("NewFourMatrixEach")->removeFromParent();
        data->m_iFourBeastId = 213;
        data->m_bLastBattleWin = win;
        state = came;
        NewFourMatrixEach::outBattle();
        ASSERT_TRUE(isOpen("NewFourMatrixEach"));
        EXPECT_EQ(middle(), 3);
        EXPECT_EQ(offers(), offered);
        EXPECT_EQ(textOf("LabelAtlas_LeftTime"), left);
        player->GetRegisterLayer("NewFourMatrixEach")->removeFromParent();
    }
}

TEST_F(Beasts, MoreBattlesAreForHigherVips) {
    const std::vector<int>& allowed = CLoadXml::GetXml()->getFourBeastBuyTime();
    const int own = player->GetRole()->viplevel();
    // Looks for a VIP level that allows more purchases than the present one. at() throws if the
    // role's level lies outside the table.
    auto more = std::ranges::find_if(allowed,
                                     [&](int times) { return times > allowed.at(static_cast<size_t>(own)); });
    ASSERT_NE(more, allowed.end());
    RespBuyFourBeastBattleTimesMsg refused;
    refused.set_status(RespBuyFourBeastBattleTimesMsg::FAILED_BUY_TIMES_LIMIT);
    tell("ReqBuyFourBeastBattleTimesMsg", refused);
    EXPECT_EQ(tip(), "今日購買次數已用完，提升VIP等級可再增加");
    // One past the last entry of the table: no higher level is left to offer, so the text changes.
    player->GetRole()->set_viplevel(static_cast<int>(allowed.size()));
    tell("ReqBuyFourBeastBattleTimesMsg", refused);
    EXPECT_EQ(tip(), GameApi::GetString(859));

    open(213, false, false, 0);
    RespBuyFourBeastBattleTimesMsg bought;
    bought.set_curgold(1230);
    bought.set_surplusbattletimes(4);
    tell("ReqBuyFourBeastBattleTimesMsg", bought);
    EXPECT_EQ(player->GetRole()->gold(), 1230);
    EXPECT_EQ(textOf("LabelAtlas_LeftTime"), "4");
}
