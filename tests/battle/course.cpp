// A battle from its setup to its outcome, and who is told.
#include "battle/FlightManager.h"
#include "battle_test.h"
#include "core/net/CMessageHandler.h"
#include "data/BattleRows.h"
#include "data/TextRows.h"
#include "engine/ui/Widget.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMRoleExquisiteTower.pb.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "msg/KqMSoulsBattle.pb.h"
#include "stores/requests.h"

class Course : public Battle {
  protected:
    // Goes frame by frame to stop at the very start of the fight, from which the timed tests
    // count. It has no limit of its own.
    void fight() {
        while (battle->state() != FLIGHT_FIGHTING) field.run(Battlefield::frame);
    }
    // Nobody can win, and the fight goes on.
    void makeEverybodyTough() {
        // Just below what an int holds. The maximum rises too, since losses are reckoned from it.
        for (int slot = 0; slot < 10; ++slot)
            army(slot).stats.soldiers = army(slot).stats.maxSoldiers = 2000000000;
    }
    static FlightMSG* setup() { return FlightMSG::getFlightMSGIndance(); }
};

// One more general falls in each round and the earlier ones stay down. Up to one fallen leaves
// three stars, up to three leave two, four leave one, and with all five gone the battle is lost.
TEST_F(Course, StarsCountTheFallen) {
    for (int fallen = 0; fallen <= 5; ++fallen) {
        if (fallen > 0) army(fallen - 1).stats.soldiers = 0;
        const VFightMsg result = battle->doCountFMsg();
        EXPECT_EQ(result.fightstar(), (std::vector<int>{3, 3, 2, 2, 1, 0})[static_cast<size_t>(fallen)]);
        EXPECT_EQ(result.win(), fallen < 5);
        EXPECT_EQ(result.selfgendeaths(), fallen);
        EXPECT_EQ(result.myinfo_size(), 0);
        ASSERT_EQ(result.enemyinfo_size(), 5);
    }

    // Losses count from the maximum, or in some modes from the start.
    army(7).stats.soldiers = 15000, army(7).stats.maxSoldiers = 30000;
    // 30000 - 15000, by the maximum.
    EXPECT_EQ(battle->doCountFMsg().enemyinfo(2).losesoldiernum(), 15000);
    // The tower counts from the 20000 the unit came with, so the raised maximum drops out: 20000 -
    // 15000 = 5000. It also reports the own side, which the mode before left empty.
    setup()->battleMode = BATTLE_TOWER;
    const VFightMsg result = battle->doCountFMsg();
    EXPECT_EQ(result.enemyinfo(2).losesoldiernum(), 5000);
    // Entry 2 of the enemy is slot 7, which is place 3 with general 48.
    EXPECT_EQ(result.enemyinfo(2).pos(), 3);
    EXPECT_EQ(result.enemyinfo(2).genid(), 48);
    EXPECT_EQ(result.myinfo_size(), 5);
}

TEST_F(Course, ThePlayerWinsWhenNobodyIsLeft) {
    fight();
    field.run(3);
    // Written straight into the stats, so the battle has to notice by itself that a side is gone.
    for (int slot = 5; slot < 10; ++slot) army(slot).stats.soldiers = 0;
    field.run(0.1);
    EXPECT_TRUE(battle->isOver());
    EXPECT_TRUE(setup()->lastResult().win());
    field.run(3);
    EXPECT_EQ(army(0).act(), ACT_CHEER);
    EXPECT_EQ(army(5).act(), ACT_DYING);
    // A late hit must not pull the unit out of its dying, or its figure would stay on the field.
    army(5).HitDown();  // by a skill that was on its way
    field.run(6);
    EXPECT_FALSE(army(5).mainFigure()->isVisible());
}

TEST_F(Course, WhoHasLostAllFallsSoon) {
    fight();
    field.run(3);
    for (int slot : {0, 5}) {
        army(slot).setArmyAct(ACT_WAITING);  // 2.5 seconds a round
        army(slot).hurt(army(slot).stats.soldiers);
        army(slot).progressBloorAction();
    }
    // Well short of the 2.5 seconds, so the fall cannot have waited for the round to end.
    field.run(0.7);
    EXPECT_EQ(army(0).act(), ACT_DYING);
    EXPECT_EQ(army(5).act(), ACT_DYING);
}

TEST_F(Course, AfterNinetySecondsItIsLost) {
    fight();
    makeEverybodyTough();
    const int begun = GamePlayer::GameTime();
    field.run(50);
    battle->puaseFlight();
    field.run(30);
    battle->resumeFlight();
    // The 30 paused seconds are not counted: 90 - 50 = 40.
    EXPECT_EQ(battle->timeLeft(), 40);
    engine::director::stopLoop();  // a phone call
    field.run(100);
    engine::director::startLoop();
    field.run(Battlefield::frame);
    // The 100 seconds without a loop cost the battle about one second at most.
    EXPECT_NEAR(battle->timeLeft(), 39, 1);
    while (!battle->isOver()) field.run(Battlefield::frame);
    // The game time, unlike the battle's own, runs on through both the pause and the stopped loop,
    // so their 30 and 100 seconds come on top of the 90.
    EXPECT_NEAR(GamePlayer::GameTime() - begun, 90 + 30 + 100 + 1, 1);
    EXPECT_FALSE(setup()->lastResult().win());
    // Nobody of the own side has fallen, yet running out of time gives no stars.
    EXPECT_EQ(setup()->lastResult().fightstar(), 0);
}

TEST_F(Course, SoldiersFallWithTheLossesAndRiseWhenHealed) {
    fight();
    FlightArmy& unit = army(0);
    unit.stats.maxSoldiers = 600;
    struct {
        int soldiers, fallen;
    } cases[] = {{600, 0}, {501, 0}, {500, 1}, {101, 4}, {100, 5},
                 {1, 5},   {300, 3}, {900, 0}, {0, 6},   {600, 6}};
    // With a maximum of 600 each of the six figures stands for 100 soldiers, and one falls when
    // its hundred is used up: at 501 none, at 500 the first. The cases share one unit and their
    // order matters: 300 after 1 lets figures rise again, while 600 after 0 raises nobody, as the
    // unit is already dying.
    for (const auto& test : cases) {
        unit.stats.soldiers = test.soldiers;
        unit.armyDealAct();
        EXPECT_EQ(unit.fallenSoldiers(), test.fallen) << test.soldiers;
    }
    EXPECT_EQ(unit.act(), ACT_DYING);

    army(1).stats.maxSoldiers = 0;  // the server has not told it
    army(1).armyDealAct();
    // Without a maximum there is no share to work out, and the unit counts as whole.
    EXPECT_EQ(army(1).fallenSoldiers(), 0);
}

TEST_F(Course, CutInsHoldTheFigures) {
    fight();
    const engine::Vec2 place = army(0).getArmyCp();
    // The HUD's answer and the call to the battle go together, here and when the cut-in ends.
    numbers->cutIn = true;
    battle->puaseOtherArmyAni();
    field.run(1);
    // Compared exactly: not even a part of a step is allowed.
    EXPECT_EQ(army(0).getArmyCp(), place);
    numbers->cutIn = false;
    battle->resumeOtherArmyAni();
    field.run(1);
    EXPECT_NE(army(0).getArmyCp(), place);
}

TEST_F(Course, ArrowsFlyInAnArcAndLand) {
    fight();
    const engine::Vec2 from{600, 300};
    SendArrow& arrows = battle->arrows();
    // The references keep the arrows readable after they have left the field.
    engine::Ref<Arrow> right = arrows.sendOneArrow(from, {800, 350}, ARROW_LARGE);
    engine::Ref<Arrow> left = arrows.sendOneArrow(from, {400, 250}, ARROW_STONE);
    engine::Ref<Arrow> up = arrows.sendOneArrow(from, {600, 500}, ARROW_FIRE);
    field.run(0.2);
    // A target straight above gives no arc to fly; this arrow is gone while the other two are
    // still in the air.
    EXPECT_FALSE(up->parent());
    EXPECT_GT(right->position().y, 310);
    EXPECT_GT(right->position().x, 600);
    EXPECT_LT(left->position().x, 600);
    field.run(2);
    EXPECT_FALSE(right->parent() || left->parent());
    // Each arrow keeps its last position, which must be near the height of its target.
    EXPECT_NEAR(right->position().y, 350, 20);
    EXPECT_NEAR(left->position().y, 250, 20);
}

// ---- The first battle

class Talk : public engine::Node, public BattleDialogue {
  public:
    bool isSayDialogue() const override { return open; }
    // Each call opens a line, and the test plays the reader by setting open to false. The dialogue
    // starts open, which holds the battle back.
    void playSayIndex() override { ++lines, open = true; }
    bool open = true;
    int lines = 0;
};

TEST_F(Course, TheFirstBattleAlwaysGoesOnToItsTalk) {
    GamePlayer* player = GamePlayer::GetPlayer();
    player->pendingInitGeneral()->set_generalid(1);
    setup()->battleMode = BATTLE_OPENING;
    setup()->setGuildBossFlightUnit();
    // One round is left to the armies, the other is forced into the time limit; the talk must go
    // on after both.
    for (bool timeRunsOut : {false, true}) {
        battle = Battlefield::show(1, true);
        ASSERT_EQ(battle->getOneLineArmy(true).size(), 5u);
        ASSERT_EQ(battle->getOneLineArmy(false).size(), 5u);
        auto talk = engine::make<Talk>();
        player->RegisterGameLayer("Flight_GuildBoss", talk, true, true);
        field.run(10);
        // Ten seconds change nothing while a line is open.
        EXPECT_EQ(battle->state(), FLIGHT_READY);
        talk->open = false;
        field.run(1);
        EXPECT_EQ(battle->state(), FLIGHT_FIGHTING);
        if (timeRunsOut) makeEverybodyTough();
        // 100 seconds are more than the 90 a battle may last, so one that never ends fails below
        // and does not hang the test.
        for (int i = 0; i < 100 * 30 && !battle->isOver(); ++i) field.run(Battlefield::frame);
        // The first line comes only some time after the end, not with it.
        EXPECT_EQ(talk->lines, 0);
        field.run(2);
        EXPECT_EQ(talk->lines, 1);
        battle->ResendResult();  // must not skip the line that is open
        EXPECT_EQ(talk->lines, 1);
        talk->open = false;
        battle->ResendResult();
        // With the line closed the same call moves on to the next one.
        EXPECT_EQ(talk->lines, 2);
        // The next round registers a talk of its own under this name.
        player->RemoveRegisterLayer("Flight_GuildBoss");
    }
}

// ---- Reports to the server

class Reports : public Course {
  protected:
    // Looks up the command number by the request's name and compares the serialized bytes, so one
    // differing field is enough to fail.
    bool isReported(const char* request, const google::protobuf::MessageLite& body) {
        return server.got(CLoadXml::GetXml()->GetMsgCmdByReq(request)->data1, body.SerializeAsString());
    }
    Requests server;
};

TEST_F(Reports, GoToTheFeatureThatFought) {
    VFightMsg result;
    result.set_win(true);
    // The hurdle and the tower floor are not part of the result; they are taken from here when the
    // report is built.
    setup()->hurdleId = 1103;
    GamePlayer::GetPlayer()->setCurrTowerFloor(7);
    auto report = [&](int mode) {
        setup()->battleMode = mode;
        setup()->CheckFlightResult(result);
    };
    ReqFinalHurdleBattleNewMsg hurdle;
    hurdle.set_hurdleid(1103);
    *hurdle.mutable_vfightmsg() = result;
    report(BATTLE_HURDLE);
    EXPECT_TRUE(isReported("ReqFinalHurdleBattleNewMsg", hurdle));

    ReqSoulsBattleNewMsg boss;
    *boss.mutable_vfightmsg() = result;
    report(BATTLE_WORLD_BOSS);
    EXPECT_TRUE(isReported("ReqSoulsBattleNewMsg", boss));

    ReqExquisiteTowerBattleMsg tower;
    tower.set_floor(7);
    *tower.mutable_vfightmsg() = result;
    report(BATTLE_TOWER);
    EXPECT_TRUE(isReported("ReqExquisiteTowerBattleMsg", tower));

    for (int mode : {BATTLE_HURDLE_VARIANT, BATTLE_OPENING, BATTLE_DUEL}) report(mode);
    // These three modes report nothing, and the three above sent just one request each.
    EXPECT_TRUE(server.nothingMore());
}

TEST_F(Reports, AreRepeatedOnlyWhileNobodyHasAnswered) {
    fight();
    setup()->battleMode = BATTLE_WORLD_BOSS;
    battle->ResendResult();
    // Before the end there is no result to repeat.
    EXPECT_TRUE(server.nothingMore());
    for (int slot = 5; slot < 10; ++slot) army(slot).stats.soldiers = 0;
    field.run(0.1);
    ReqSoulsBattleNewMsg won;
    *won.mutable_vfightmsg() = setup()->lastResult();
    EXPECT_TRUE(won.vfightmsg().win());
    EXPECT_TRUE(isReported("ReqSoulsBattleNewMsg", won));

    battle->flightInterrupt();  // somebody else's blow comes too late
    EXPECT_TRUE(server.nothingMore());
    battle->ResendResult();
    EXPECT_TRUE(isReported("ReqSoulsBattleNewMsg", won));
    // A registered result screen is the sign that the server has answered, and repeating stops.
    auto resultScreen = engine::Node::create();
    GamePlayer::GetPlayer()->RegisterGameLayer("FlightEnd", resultScreen, true, true);
    battle->ResendResult();
    EXPECT_TRUE(server.nothingMore());
    GamePlayer::GetPlayer()->RemoveRegisterLayer("FlightEnd");
}

// ---- Setup

TEST_F(Course, UnitsStandWhereTheirPlacesSay) {
    google::protobuf::RepeatedPtrField<VGenInfo> own;
    google::protobuf::RepeatedPtrField<VMonster> monsters;
    google::protobuf::RepeatedPtrField<VGeneralPos> ownPlaces, enemyPlaces;
    auto place = [](auto& list, int position, int id) {
        list.Add()->set_pos(static_cast<EGeneralBattlePos>(position));
        list[list.size() - 1].set_genid(id);
    };
    for (int id : {1, 2, 3}) own.Add()->set_genid(id);
    // Generals 2 and 3 both claim place 2. The later one gets it, so general 2 does not appear
    // among the units, and slots are one below their places.
    place(ownPlaces, 4, 1), place(ownPlaces, 2, 2), place(ownPlaces, 2, 3);
    const Monster* row = FlightManager::getFlightManagerIndance()->getOneBossData(11001);
    ASSERT_TRUE(row);
    *monsters.Add() = convertToVMonster(*row);
    place(enemyPlaces, 0, 11001);  // no place at all
    setup()->setFlightUnit(own, monsters, ownPlaces, enemyPlaces);
    std::vector<std::pair<int, int>> generals;
    for (const auto& [slot, general] : setup()->generals()) generals.emplace_back(slot, general.genid());
    EXPECT_EQ(generals, (std::vector<std::pair<int, int>>{{1, 3}, {3, 1}}));
    // Without a valid place the boss takes the first slot of the enemy.
    EXPECT_EQ(setup()->monsters().begin()->first, 5);

    // Not through field.start, which would put the armies of the fixture back into the setup.
    battle = Battlefield::show(1, true);
    EXPECT_EQ(army(5).unitId(), row->data5);
    EXPECT_EQ(army(5).stats.soldiers, row->data12);
    EXPECT_FALSE(army(5).hasOwnArt());
    field.run(6);  // own generals without soldiers fall at once
    EXPECT_TRUE(battle->isOver());
    EXPECT_FALSE(setup()->lastResult().win());
}
