/*
 * Tests the campaign map from the outside: taps and calls go in, requests to the server are caught
 * and answered by hand, and labels, buttons and tips are compared. Most tests set the won stages
 * with winUpTo(), open the map with show() and then act. Opening the map or turning a page sends
 * ReqOpenEpicMsg, which has to be answered through answerAttempts() before the labels are read.
 * FinalCampaignLayerData and the player's role are shared state that outlives a single map, which
 * is why the fixture resets the first and the tests set the level they need.
 */
#include "battle/FinalCampaignLayer.h"
#include "battle/FlightMSG.h"
#include "campaign_stage.h"
#include "core/GameApi.h"
#include "data/CampaignRows.h"
#include "engine/ui/Button.h"
#include "msg/KqMBuyEpicHurdle.pb.h"
#include "msg/KqMDragGeneral.pb.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMShowGenPos.pb.h"

using namespace engine;

namespace {

class CampaignMapTest : public TownStage {
  protected:
    // The data is a singleton, so a battle remembered by an earlier test would otherwise decide
    // which stage the next map chooses. It is cleared before the town is entered.
    CampaignMapTest() {
        *FinalCampaignLayerData::getInstance() = {};
        enter();
    }
    // Fails the test if the map hasn't asked, so a call also proves that the page was loaded anew.
    // The first number goes to the stages, the second is the count of sweep tickets.
    void answerAttempts(int each = 10, int tickets = 4) {
        EXPECT_TRUE(isAsked("ReqOpenEpicMsg"));
        tell("ReqOpenEpicMsg", attemptsLeft(each, tickets));
    }
    // The map with that stage chosen.
    void show(int stage, int each = 10, int tickets = 4) {
        // OnStage() leaves an open map as it is, so the old one has to go first. asked() is called
        // for its effect on the list of requests: what came earlier must not pass for the request
        // of the new map.
        if (openMap()) openMap()->removeFromParent();
        asked();
        FinalCampaignLayer::OnStage(stage);
        ASSERT_TRUE(openMap());
        answerAttempts(each, tickets);
    }
    // A missing widget counts as not shown, and so does one that is visible but disabled. The
    // tests can thus ask for a button without caring how the map withholds it.
    static bool shows(const char* name) {
        Widget* widget = find(name);
        return widget && widget->isVisible() && widget->isEnabled();
    }
    static std::string chosen() { return textOf("Label_Name"); }
    void confirm() {
        run(0.3);
        tap("Button_Confirm");
        run(0.3);
    }
    // Up to the request for the battle.
    void attack() {
        // The tap first asks for the saved lineup. One general in the first position is enough to
        // go on, and the empty answer to ReqDragGeneralMsg clears the way for
        // ReqFinalCheckHurdleBattleMsg, which the callers examine or refuse.
        tap("Button_Attack");
        EXPECT_TRUE(isAsked("ReqShowGeneralPosMsg"));
        RespShowGeneralPosMsg saved;
        saved.add_genposlist()->set_genid(1);
        saved.mutable_genposlist(0)->set_pos(EGeneralBattlePos_1);
        tell("ReqShowGeneralPosMsg", saved);
        tell("ReqDragGeneralMsg", RespDragGeneralMsg());
    }
};

std::string nameOf(int stage) { return CLoadXml::GetXml()->GetFlightLevelData(stage)->data2; }

}  // namespace

TEST_F(CampaignMapTest, OpensWhereThePlayerStands) {
    constexpr int normal = 1, legend = 2;
    // The level decides whether the next chapter opens. With 1110 won, level 10 leads to 2101 at
    // "0/10" with a way back to the left, while level 9 stays on 1110 at "10/10". The legend
    // stages stay closed at 1109 and are open at 1204.
    const struct {
        int won, level, difficulty;
        int stage;  // 0: it stays closed
        const char* progress;
        bool left, right;
    } players[] = {
        {0, 1, normal, 1101, "0/10", false, false},     {1104, 5, normal, 1105, "4/10", false, false},
        {1110, 10, normal, 2101, "0/10", true, false},  {1110, 9, normal, 1110, "10/10", false, false},
        {3110, 40, normal, 3110, "10/10", true, false}, {1109, 9, legend, 0, "", false, false},
        {1204, 12, legend, 1205, "4/10", false, false},
    };
    for (const auto& role : players) {
        // Both inputs fit in one number: level 10 with 1110 won reads as 101110 in a failure.
        SCOPED_TRACE(role.won + role.level * 10000);
        winUpTo(role.won);
        player->GetRole()->set_level(role.level);
        FinalCampaignLayer::EnterLatestWar(role.difficulty);
        ASSERT_EQ(openMap() != nullptr, role.stage != 0);
        if (role.stage == 0) {
            EXPECT_EQ(tip(), GameApi::GetString(375));
            continue;
        }
        answerAttempts();
        EXPECT_EQ(chosen(), nameOf(role.stage));
        EXPECT_EQ(textOf("Label_Num"), role.progress);
        EXPECT_EQ(shows("Button_Left"), role.left);
        EXPECT_EQ(shows("Button_Right"), role.right);
        tap("Button_Close");
        EXPECT_FALSE(openMap());
    }
}

TEST_F(CampaignMapTest, SaysWhyAStageStaysClosed) {
    winUpTo(1110);
    player->GetRole()->set_level(9);
    // With 1110 won at level 9, stage 2101 comes next and is refused for the level 10 that it
    // needs. 2102 gets a different text, since 2101 before it isn't won.
    const std::pair<int, std::string> refusals[] = {{9101, GameApi::GetString(1091)},
                                                    {2102, GameApi::GetString(375)},
                                                    {2101, GameApi::GetString(1203, 10)}};
    for (const auto& [stage, reason] : refusals) {
        FinalCampaignLayer::OnStage(stage);
        EXPECT_FALSE(openMap());
        EXPECT_EQ(tip(), reason);
    }
    constexpr int noDifficulty = 3;
    FinalCampaignLayer::OnStage(1001, noDifficulty);
    EXPECT_FALSE(openMap());
    show(1103);
    // A second call while the map is open neither moves the choice nor opens another map.
    FinalCampaignLayer::OnStage(1101);
    EXPECT_EQ(chosen(), nameOf(1103)) << "it is open already";
}

TEST_F(CampaignMapTest, TurnsPagesAndChangesTheDifficulty) {
    // This wins all ten normal stages and legend stages 1201 to 1205, so the switch to legend
    // lands on 1206, the first one not yet won.
    winUpTo(1205);
    player->GetRole()->set_level(20);
    show(1103);
    tap("Button_Legend");
    answerAttempts(3);
    EXPECT_EQ(chosen(), nameOf(1206));
    EXPECT_EQ(textOf("Label_Rest_Times"), "3 / 5");
    tap("Button_Normal");
    answerAttempts();

    // Over the title, at least 100 points.
    const Vec2 title = middleOf("ImageView_Title");
    // A positive way drags to the left, which leads to the next chapter. 100 points ask for
    // nothing and 101 turn the page, so the pair pins down the border.
    const auto swipe = [&](float way) {
        touch::began(0, title);
        touch::moved(0, {title.x - way, title.y});
        touch::ended(0, {title.x - way, title.y});
    };
    swipe(100);
    EXPECT_TRUE(asked().empty());
    swipe(101);
    answerAttempts();
    EXPECT_EQ(chosen(), nameOf(2101));
    EXPECT_FALSE(shows("Button_Right"));
    // Chapter two is the last one open, so this swipe has no page to turn to. The empty list of
    // requests further down covers it together with the refused change to legend.
    swipe(101);
    tap("Button_Legend");
    EXPECT_EQ(tip(), GameApi::GetString(1214, "虎牢爭鋒", nameOf(2110)));
    EXPECT_TRUE(asked().empty());
    tap("Button_Left");
    answerAttempts();
    EXPECT_EQ(chosen(), nameOf(1110));
}

TEST_F(CampaignMapTest, PromptsLeadOn) {
    winUpTo(1110);
    player->GetRole()->set_level(20);
    show(1103);
    // The prompts are raised directly, without the situation that would bring them. Confirming the
    // first two sends nothing; only the one for the next chapter turns the page and so asks for
    // attempts again.
    openMap()->addSweepTicketTip();
    EXPECT_EQ(textOf("Label_Tip"), GameApi::GetString(1201));
    openMap()->addLegendLockedTip();
    EXPECT_EQ(textOf("Label_Tip"), GameApi::GetString(1214, "黃巾之亂", nameOf(1110)));
    confirm();
    EXPECT_TRUE(asked().empty());
    openMap()->addNextChapterTip();
    EXPECT_EQ(textOf("Label_Tip"), GameApi::GetString(1212));
    confirm();
    answerAttempts();
    EXPECT_EQ(chosen(), nameOf(2101));
}

TEST_F(CampaignMapTest, OffersWhatIsPossible) {
    // Sweeping takes a won stage with three stars: 1102 with two stars has no panel, nor has 1104,
    // which isn't won. Running out of attempts closes only the legend stage 1202 to attacks and
    // offers to buy there; normal stage 1102 can still be attacked at zero.
    const struct {
        int won, stars, stage, attempts;
        bool attack, buy, sweep;
    } stages[] = {{1103, 3, 1102, 10, true, false, true},  {1103, 2, 1102, 10, true, false, false},
                  {1103, 3, 1104, 10, true, false, false}, {1103, 3, 1102, 0, true, false, true},
                  {1204, 3, 1202, 0, false, true, true},   {1204, 3, 1202, 2, true, false, true}};
    for (const auto& stage : stages) {
        // Stage and attempts share the number: 1102 with 10 attempts reads as 110210.
        SCOPED_TRACE(stage.stage * 100 + stage.attempts);
        winUpTo(stage.won, stage.stars);
        show(stage.stage, stage.attempts);
        EXPECT_EQ(shows("Button_Attack"), stage.attack);
        EXPECT_EQ(shows("Button_Buy"), stage.buy);
        EXPECT_EQ(shows("Panel_All_Sweep"), stage.sweep);
    }
}

TEST_F(CampaignMapTest, SweepsAsksAndPays) {
    winUpTo(1104);
    // Seven attempts against three tickets leave four sweeps unpaid, which is the 4 in the text of
    // the ticket prompt below.
    show(1102, 7, 3);
    tap("Button_SweepMulti");
    auto request = sent<ReqRaidHurdleMsg>();
    EXPECT_EQ(request.hurdleid(), 1102);
    EXPECT_EQ(request.multiple(), 1);
    EXPECT_FALSE(request.isforceraid());

    // Each refusal answers the request just sent. Those with a prompt are confirmed and lead to a
    // changed request: a full bag sets isforceraid, missing tickets change the status to
    // COST_GOLD_MULTIPLE. The refusal for the VIP level ends there, as confirming it sends
    // nothing.
    const auto refuse = [&](RespRaidHurdleMsg::Status status) {
        RespRaidHurdleMsg refusal;
        refusal.set_status(status);
        tell("ReqRaidHurdleMsg", refusal);
    };
    refuse(RespRaidHurdleMsg::BAG_NOT_ENOUGH_ERR);
    confirm();
    request = sent<ReqRaidHurdleMsg>();
    EXPECT_TRUE(request.isforceraid());
    EXPECT_EQ(request.status(), ReqRaidHurdleMsg::NORMAL_MULTIPLE);
    refuse(RespRaidHurdleMsg::RAID_FAILED_BOOK_NOT_ENOUGH);
    EXPECT_EQ(textOf("Label_Tip"), GameApi::GetString(1231, 4));
    confirm();
    request = sent<ReqRaidHurdleMsg>();
    EXPECT_EQ(request.status(), ReqRaidHurdleMsg::COST_GOLD_MULTIPLE);
    EXPECT_EQ(request.multiple(), 1);
    refuse(RespRaidHurdleMsg::VIP_LEVEL_LIMIT);
    EXPECT_EQ(textOf("Label_Tip"), GameApi::GetString(737));
    confirm();
    EXPECT_TRUE(asked().empty());

    // These refusals offer no choice and only show a tip. Each pair is the status number and the
    // id of its text.
    for (auto [status, text] :
         {std::pair(2, 816), {4, 821}, {5, 818}, {6, 819}, {7, 820}, {8, 817}, {13, 1232}, {14, 73}}) {
        refuse(static_cast<RespRaidHurdleMsg::Status>(status));
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    run(1);
    tap("Button_SweepOnce");
    EXPECT_EQ(sent<ReqRaidHurdleMsg>().multiple(), 0);
    refuse(RespRaidHurdleMsg::NOT_WIN_ERR);

    // Without attempts the map asks the player by a prompt and sends no request.
    show(1102, 0);
    tap("Button_SweepOnce");
    EXPECT_EQ(textOf("Label_Tip"), GameApi::GetString(1202));
    EXPECT_TRUE(asked().empty());
}

TEST_F(CampaignMapTest, BuysAnotherAttempt) {
    winUpTo(1205);
    show(1202, 0);
    // Buying takes two steps: this check, then ReqBuyEpicHurdleMsg once the player has confirmed.
    // A failed check ends in a tip, so the button can be tapped again for the next status.
    const auto answerCheck = [&](int status) {
        tap("Button_Buy");
        EXPECT_EQ(sent<ReqBuyEpicHurdleCheckMsg>().hurdleid(), 1202);
        RespBuyEpicHurdleCheckMsp answer;
        answer.set_status(static_cast<RespBuyEpicHurdleCheckMsp::Status>(status));
        tell("ReqBuyEpicHurdleCheckMsg", answer);
    };
    // Status 3 has two texts, chosen by the VIP level: 11 gives 1226 and 12 gives 1230.
    for (auto [status, vip, text] :
         {std::tuple(2, 0, 1225), {3, 11, 1226}, {3, 12, 1230}, {4, 1, 1227}, {5, 1, 73}}) {
        player->GetRole()->set_viplevel(vip);
        answerCheck(status);
        EXPECT_EQ(tip(), GameApi::GetString(text));
    }
    answerCheck(1);
    confirm();
    EXPECT_EQ(sent<ReqBuyEpicHurdleMsg>().hurdleid(), 1202);
    RespBuyEpicHurdleMsp bought;
    bought.set_status(RespBuyEpicHurdleMsp::BUY_SUCC);
    bought.set_surplusmoney(1230);
    tell("ReqBuyEpicHurdleMsg", bought);
    EXPECT_EQ(player->GetRole()->gold(), 1230);
    // The map asks for the attempts anew after a purchase instead of counting by itself. Entries
    // count from zero, so index 1 is stage 1202; the others stay at zero.
    RespOpenEpicMsg counts = attemptsLeft(0, 0);
    counts.mutable_epichrudles(1)->set_surplustimes(1);
    EXPECT_TRUE(isAsked("ReqOpenEpicMsg"));
    tell("ReqOpenEpicMsg", counts);
    EXPECT_TRUE(shows("Button_Attack"));
}

TEST_F(CampaignMapTest, ComesBackToWhereItFought) {
    player->GetRole()->set_level(20);
    // With 1105 won, a repeat of 1103 returns to 1106, the first stage still to win. Once the
    // whole chapter is won, the map returns to the stage that was fought. Only the battle that
    // wins 1110 for the first time ends the chapter and shows Label_Continue; a lost one returns
    // to 1110 without it.
    const struct {
        int wonBefore, fought, wonAfter;
        int stage;
        bool chapterEnds;
    } battles[] = {{1105, 1103, 1105, 1106, false},
                   {1110, 1103, 1110, 1103, false},
                   {1109, 1110, 1110, 1110, true},
                   {1109, 1110, 1109, 1110, false}};
    for (const auto& battle : battles) {
        // The stage fought stands in front of the last one won before: 1103 after 1105 reads as
        // 11031105.
        SCOPED_TRACE(battle.fought * 10000 + battle.wonBefore);
        winUpTo(battle.wonBefore);
        show(battle.fought);
        attack();
        EXPECT_EQ(sent<ReqFinalCheckHurdleBattleMsg>().hurdleid(), battle.fought);
        EXPECT_EQ(FlightMSG::getFlightMSGIndance()->hurdleId, battle.fought);
        ComLoadingLayer::RespNetworking(0);

        openMap()->removeFromParent();  // with the town
        winUpTo(battle.wonAfter);
        FinalCampaignLayer::OnStage(1001, 1);
        answerAttempts();
        EXPECT_EQ(chosen(), nameOf(battle.stage));
        ASSERT_EQ(shows("Label_Continue"), battle.chapterEnds);
        if (battle.chapterEnds) {
            tap("Label_Continue");
            answerAttempts();
            EXPECT_EQ(chosen(), nameOf(2101));
        }
    }
}

// A refused battle must leave no trace. If the map still remembered 1103, the later show(1107)
// could come back to the wrong stage.
TEST_F(CampaignMapTest, ForgetsABattleThatNeverCame) {
    winUpTo(1110);
    show(1103);
    attack();
    RespFinalCheckHurdleBattleMsg refusal;
    refusal.set_status(RespFinalCheckHurdleBattleMsg::LEVEL_LIMIT);
    tell("ReqFinalCheckHurdleBattleMsg", refusal);
    player->GetRegisterLayer("NewGeneralsArray")->removeFromParent();
    tap("Button_Close");
    EXPECT_EQ(player->m_iSelectedStageEnergy, 0) << "who rises a level in the town has not paid for it";
    show(1107);
    EXPECT_EQ(chosen(), nameOf(1107));
}

TEST_F(CampaignMapTest, AnswersAfterItHasClosedDoNoHarm) {
    winUpTo(1204);
    show(1202);
    // The whole role is encoded as a snapshot, so a change to any encoded field by a late reply
    // shows up at the end, not just the coins of the sweep.
    const std::string role = encode(*player->GetRole());
    openMap()->removeFromParent();
    tell("ReqOpenEpicMsg", attemptsLeft(1, 1));
    RespRaidHurdleMsg sweep;
    sweep.set_status(RespRaidHurdleMsg::SUCC);
    sweep.add_rewardlist()->set_coinreward(5);
    tell("ReqRaidHurdleMsg", sweep);
    RespBuyEpicHurdleCheckMsp offer;
    offer.set_status(RespBuyEpicHurdleCheckMsp::CHECK_SUCC);
    tell("ReqBuyEpicHurdleCheckMsg", offer);
    tell("ReqDragGeneralMsg", RespDragGeneralMsg());
    tell("ReqShowGeneralPosMsg", RespShowGeneralPosMsg());
    run(0.5);
    EXPECT_EQ(encode(*player->GetRole()), role);
    EXPECT_FALSE(isOpen("NewGameSweep"));
    EXPECT_FALSE(isOpen("CampaignTip"));
}

TEST_F(CampaignMapTest, AQuickTapLeavesTheTipToBeRead) {
    winUpTo(1110);
    show(1110);
    run(0.5);
    const Vec2 enemy = middleOf("ImageView_Q1");
    // A held touch shows the tip until it is released. A tap of 0.1 seconds leaves it open, still
    // there two seconds later, and the next touch closes it without opening another.
    touch::began(0, enemy);
    run(0.5);
    EXPECT_TRUE(isOpen("NewMonsterTipsLayer"));
    touch::ended(0, enemy);
    EXPECT_FALSE(isOpen("NewMonsterTipsLayer"));

    touch::began(0, enemy);
    run(0.1);
    touch::ended(0, enemy);
    run(2);
    EXPECT_TRUE(isOpen("NewMonsterTipsLayer"));
    touch::began(0, enemy);
    touch::ended(0, enemy);
    run(0.5);
    EXPECT_FALSE(isOpen("NewMonsterTipsLayer"));
}
