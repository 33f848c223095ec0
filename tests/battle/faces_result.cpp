// What a battle brings, and where the way leads from it.
#include "battle/GameHurdleManager.h"
#include "Camera.h"
#include "core/net/CMessageHandler.h"
#include "core/net/MessageCmd.h"
#include "data/TableFolder.h"
#include "data/TextRows.h"
#include "faces_stage.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "LogLines.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "ProtocolMsg/Codec.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

// Each test begins in a running tower battle and ends it in one of two ways: answer() hands in a
// server reply as if it had arrived, or show() puts a finished result screen on the scene.
// Rewards, panels and the way onward are then checked. Managers and the role outlive a test, so
// counts are compared with earlier ones or values are put back.
class Result : public Camera, public Faces {
  protected:
    // Seconds after which the tests expect the result to be told in full; leaving early is tried
    // at 2.5.
    static constexpr float untilAllIsTold = 7;
    Result() {
        start(BATTLE_TOWER);
        fight();
        GamePlayer::GetPlayer()->m_iSceneKind = SceneKind::battle;
    }
    // The caller has already created the screen when the mode is set here, so the mode must take
    // effect when the screen joins the scene, not in create().
    void show(BattleMode mode, const Ref<FlightEnd>& screen) {
        setup()->battleMode = mode;
        director::runningScene()->addChild(screen);
        field.run(untilAllIsTold);
    }
    // The command number is looked up by the name of the request, and the encoded reply goes
    // through the ordinary handler, so decoding is tested too and no connection is needed.
    static void answer(const RespFinalHurdleBattleNewMsg& reply) {
        MessageCmd::GetCmd()->HandleManager(
            CLoadXml::GetXml()->GetMsgCmdByReq("ReqFinalHurdleBattleNewMsg")->data1, encode(reply));
    }
    // The widget has to exist, since the result of find() is used unchecked. This tells hidden
    // from shown, not missing from present.
    static bool shows(const char* name) { return find(name)->isVisible(); }
};

TEST_F(Result, AWonStageIsEnteredOnceAndWhole) {
    setup()->hurdleId = 1110;  // the last one of its chapter
    RespFinalHurdleBattleNewMsg reply;
    reply.set_status(RespFinalHurdleBattleNewMsg::WIN);
    reply.mutable_hurdle()->set_hurdleid(1110);
    VHurdle listed;  // the next chapter, of which nothing is won
    listed.set_hurdleid(2101);
    GameHurdleManager::GetHurdleManagerIndance()->addPassHurdle(listed);
    reply.mutable_role()->set_id(1110);  // not the role of another test, which would have risen
    reply.mutable_role()->set_level(9);
    for (int id = 1; id <= 4; ++id) {
        VGenSoul* soul = reply.mutable_reward()->add_vgensoullist();
        soul->set_genid(id), soul->set_num(2);
    }
    for (int item : {50010, 50011, 50020}) {
        VItem* won = reply.mutable_reward()->add_itemlist();
        won->set_itemid(item), won->set_num(3), won->set_pos(item);
    }
    VSimpleGen* general = reply.add_simplegenlist();
    general->set_genid(2), general->set_level(8), general->set_quality(3);

    GeneralManager* generals = GeneralManager::getInstance();
    // Counts from before the answer make the test independent of what others left in the managers.
    const int souls = generals->soulCount(4),
              items = GameBagManager::getIndance()->getItemTotalNumById(50020);
    setup()->battleMode = BATTLE_HURDLE;
    answer(reply);
    answer(reply);  // the result was sent again after a lost line
    field.run(untilAllIsTold);
    // The answer came twice but counts once: 2 souls more and not 4, and below 3 items more and
    // not 6.
    EXPECT_EQ(generals->soulCount(4), souls + 2);
    EXPECT_EQ(GameBagManager::getIndance()->getItemTotalNumById(50020), items + 3);  // more than panels
    EXPECT_TRUE(GameHurdleManager::GetHurdleManagerIndance()->getPassVHurdle(1110));
    EXPECT_EQ(generals->GetSimpleGen(2)->level(), 8);
    EXPECT_EQ(textOf("LabelAtlas_RoleLv"), "9");
    EXPECT_TRUE(shows("Panel_jl5"));
    EXPECT_TRUE(shows("Panel_wj1"));
    EXPECT_FALSE(shows("Panel_wj2"));
    shoot("result-legend");
    EXPECT_TRUE(find("ImageView_checkpoint_name"));  // the legend has opened
    tap("ImageView_checkpoint_name");
    // Souls come first: the four of them fill panels 1 to 4, so panel 5 holds the first item and
    // opens another kind of tip.
    for (auto [panel, tip] :
         {std::pair{"Panel_jl1", "NewSoulTipsLayer"}, {"Panel_jl5", "NewEquipTipLayer"}}) {
        tap(panel);
        EXPECT_TRUE(isOpen(tip));
        // An open tip would lie over the next panel to be tapped.
        GamePlayer::GetPlayer()->GetRegisterLayer(tip)->removeFromParent();
    }
}

TEST_F(Result, WithoutABattleNothingIsShownAndNothingLost) {
    const int coin = GamePlayer::GetPlayer()->GetRole()->coin();
    // The reply carries no role, so this unusual sum must survive it. An empty role taken over
    // would leave 0.
    GamePlayer::GetPlayer()->GetRole()->set_coin(171717);
    director::replaceScene(Scene::create());
    // The scene is exchanged in a step; without it the battle would still stand when the answer
    // arrives.
    director::step(0);
    RespFinalHurdleBattleNewMsg reply;
    reply.set_status(RespFinalHurdleBattleNewMsg::WIN);
    reply.mutable_hurdle()->set_hurdleid(1203);
    answer(reply);
    EXPECT_FALSE(isOpen("FlightEnd"));
    EXPECT_TRUE(GameHurdleManager::GetHurdleManagerIndance()->getPassVHurdle(1203));
    EXPECT_EQ(GamePlayer::GetPlayer()->GetRole()->coin(), 171717);
    GamePlayer::GetPlayer()->GetRole()->set_coin(coin);
}

TEST_F(Result, ALoserChoosesWhatToImprove) {
    setup()->battleMode = BATTLE_HURDLE;
    answer({});  // an answer without a status is no victory
    field.run(untilAllIsTold);
    EXPECT_FALSE(FlightEnd::isWin);
    EXPECT_FALSE(isOpen("FinalMainLayer"));
    tap("ImageView_tip2");
    EXPECT_EQ(FlightEnd::loseJumpId, 2);
    field.run(2);
    EXPECT_TRUE(isOpen("FinalMainLayer"));
    EXPECT_FALSE(isOpen("FlightLogic"));
    // The choice is used up once the town has opened, so a later visit does not jump again.
    EXPECT_EQ(FlightEnd::loseJumpId, 0);
    EXPECT_EQ(GamePlayer::GetPlayer()->m_iSceneKind, SceneKind::town);
}

TEST_F(Result, AGeneralWonInTheTowerIsShown) {
    VReward reward;
    reward.mutable_genreward()->set_res(GenReward::GEN);
    reward.mutable_genreward()->mutable_gen()->set_genid(4);
    reward.mutable_genreward()->mutable_simplegen()->set_genid(4);
    show(BATTLE_TOWER, FlightEnd::create(true, reward));
    EXPECT_TRUE(GeneralManager::getInstance()->GetSimpleGen(4));
    ASSERT_TRUE(isOpen("NewCommonRecruitPopLayer"));
    tap("Button_Sure");
    field.run(0.5f);
    EXPECT_FALSE(isOpen("NewCommonRecruitPopLayer"));
}

TEST_F(Result, WhoLeavesEarlyMissesNoGeneral) {
    setup()->battleMode = BATTLE_TOWER;
    // Puts up a board with a general of the given kind and taps the exit after 2.5 seconds, long
    // before all is told. The board is returned so that the caller can remove it.
    const auto leaveEarly = [&](GenReward::Res kind) {
        VReward reward;
        reward.mutable_genreward()->set_res(kind);
        reward.mutable_genreward()->mutable_gen()->set_genid(4);
        reward.mutable_genreward()->mutable_simplegen()->set_genid(4);
        auto board = FlightEnd::create(true, reward);
        director::runningScene()->addChild(board);
        field.run(2.5);
        tap("Button_exit");
        field.run(0.1);
        return board;
    };
    auto board = leaveEarly(GenReward::GEN);
    // Even a second tap on the exit must not lead away before the new general has been shown.
    tap("Button_exit");
    field.run(0.5);
    EXPECT_TRUE(isOpen("NewCommonRecruitPopLayer"));
    EXPECT_FALSE(isOpen("GameLoading"));
    // The old board goes first, so that the next tap finds the exit of the new one.
    board->removeFromParent();
    // A repeated general has no layer of its own to wait for, so a single tap leaves.
    leaveEarly(GenReward::GEN_REPEATED);  // nothing would cover the board
    EXPECT_TRUE(isOpen("GameLoading"));
}

// Souls come in the place of a general who is owned already.
TEST_F(Result, ARepeatedGeneralHidesNoOtherReward) {
    VReward reward;
    GenReward& general = *reward.mutable_genreward();
    general.set_res(GenReward::GEN_REPEATED);
    // The first number is the total owned afterwards, the second what was won: the manager must
    // hold 33 and the panel say "x5".
    general.mutable_vgensoul()->set_genid(7), general.mutable_vgensoul()->set_num(33);
    general.mutable_vaddgensoul()->set_genid(7), general.mutable_vaddgensoul()->set_num(5);
    VItem* won = reward.add_itemlist();
    won->set_itemid(50020), won->set_num(3), won->set_pos(900);
    show(BATTLE_TOWER, FlightEnd::create(true, reward));
    EXPECT_EQ(GeneralManager::getInstance()->soulCount(7), 33);
    EXPECT_EQ(engine::text(find("Panel_jl1"), "Label_nb"), "x5");
    EXPECT_EQ(engine::text(find("Panel_jl2"), "Label_nb"), "x3");
    EXPECT_FALSE(shows("Panel_jl3"));
}

TEST_F(Result, EveryPanelIsComplete) {
    VReward reward;
    reward.set_goldreward(70);
    reward.add_vgensoullist()->set_genid(3);
    // One row for each face of the result screen. A row without a label only checks that the
    // screen comes up with its exit and logs nothing.
    const struct {
        BattleMode mode;
        bool win;
        BossFlightEndState boss;
        const char *label, *text;
    } cases[] = {
        {BATTLE_HURDLE, true, BOSS_FOUGHT, "Label_RoleExp", "0"},
        {BATTLE_HURDLE, false, BOSS_FOUGHT, nullptr, nullptr},
        {BATTLE_ARENA, true, BOSS_FOUGHT, "Label_coin", "70"},
        {BATTLE_DUEL, false, BOSS_FOUGHT, "Label_coin", "70"},
        {BATTLE_WORLD_BOSS, true, BOSS_FOUGHT, "Label_HarmPerant", "25/100"},
        {BATTLE_WORLD_BOSS, false, BOSS_KILLED_BY_OTHERS, "Label_KillerBossName", "呂布"},
        {BATTLE_WORLD_BOSS, false, BOSS_FOUGHT_WITH_TEXT, "Label_1240",
         "首領呂布之戰已結束，\n這一戰的戰果不再計入。"},
    };
    LogLines log;
    for (const auto& test : cases) {
        // The boss row expects 1000 of 4000, which is 25 of 100.
        auto screen = FlightEnd::create(test.win, reward, 4000, 1000, "呂布", test.boss);
        show(test.mode, screen);
        EXPECT_TRUE(find("Button_exit"));
        // The panel is only asked for in a duel; in other modes the left side is false and find()
        // is not called.
        EXPECT_FALSE(test.mode == BATTLE_DUEL && shows("ImageView_expMax"));
        // The loop variable is a reference into the array, so its distance from the start is the
        // row's index: the pictures run from result-1 to result-7.
        shoot("result-" + std::to_string(&test - cases + 1));
        if (test.label) {
            EXPECT_EQ(textOf(test.label), test.text);
        }
        // Otherwise the next round could find the labels of this screen.
        screen->removeFromParent();
    }
    // Comparing with an empty list, rather than testing for emptiness, prints the offending lines
    // on failure.
    EXPECT_EQ(log.lines, std::vector<std::string>{});
}
