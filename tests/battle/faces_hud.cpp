// The clock, the ruses and the numbers over a battle.
#include "battle/FlightEffect.h"
#include "Camera.h"
#include "engine/graphics/Sprite.h"
#include "faces_stage.h"

using namespace engine;

// Staged battles are played here through their own widgets. start() puts a battle up, fight()
// brings it to blows, field.run() lets the given seconds pass, and tap, press and release play the
// finger. The outcome is read from labels, open layers and the battle itself. Ruses are set before
// start().
class Hud : public Faces {
  protected:
    // Nodes of another type come out of the cast as null and are not counted. Only effects still
    // hanging on the battle at the moment of the call are found.
    int strikes() const {  // of the seventh ruse
        return static_cast<int>(std::ranges::count_if(battle->children(), [](const Ref<Node>& child) {
            auto effect = dynamic_cast<const FlightEffect*>(child.get());
            return effect && effect->animation() == "RuseSkill_7";
        }));
    }
};

TEST_F(Hud, ThePausedClockWaits) {
    start(BATTLE_TOWER);
    fight();
    field.run(15);
    const int before = battle->timeLeft();
    tap("Button_Pause");
    Camera().shoot("battle-pause");
    director::stopLoop();  // into the background and back
    field.run(5);
    tap("Button_close");
    field.run(2.3);
    // The 5 seconds under the pause must not count. About 2 of the 2.3 seconds since closing are
    // gone; with the pause counted it would be about 7, far outside the tolerance of 1.
    EXPECT_NEAR(battle->timeLeft(), before - 2, 1);
    // to_string does not pad, so the expected text fits 70 to 119 seconds left: 95 gives "01 35".
    EXPECT_EQ(textOf("LabelAtlas_FlightTimeCount"), "01 " + std::to_string(battle->timeLeft() - 60));
}

TEST_F(Hud, RusesFillTheirCellsFromTheRight) {
    for (int id : {5, 7, 12}) setRuse(id, 15 - id);
    start(BATTLE_TOWER);
    for (int cell = 1; cell <= 6; ++cell) {
        const Widget* seal = find(("ImageView_RuseSkill" + std::to_string(cell)).c_str());
        EXPECT_EQ(seal->isVisible(), cell >= 4);
        if (cell < 4) continue;
        // The tag carries the ruse as 2000 plus its id: cells 4, 5 and 6 hold 2005, 2007 and 2012.
        EXPECT_EQ(seal->tag() - 2000, (std::array{5, 7, 12})[static_cast<size_t>(cell - 4)]);
    }
    start(BATTLE_ARENA);
    // The ruses are still set, so the cell that is filled even by a single ruse proves that the
    // arena shows none.
    EXPECT_FALSE(find("ImageView_RuseSkill6")->isVisible());
}

TEST_F(Hud, ATapUsesARuseAndHoldingExplainsIt) {
    setRuse(7, 1);
    start(BATTLE_TOWER);
    const char* seal = "ImageView_RuseSkill6";
    tap(seal);
    field.run(0.1);
    EXPECT_FALSE(isOpen("FlightSkillLayer"));  // nobody fights yet

    fight();
    press(seal);
    field.run(1);
    EXPECT_TRUE(find("Label_ruseSkillName"));
    Camera().shoot("battle-ruse-tip");
    release();
    field.run(0.1);
    EXPECT_FALSE(find("Label_ruseSkillName"));
    // The release that ends a long hold must not count as a tap.
    EXPECT_FALSE(isOpen("FlightSkillLayer"));

    press(seal);
    touch::cancelAll();  // a call comes in
    field.run(0.1);
    EXPECT_FALSE(isOpen("FlightSkillLayer"));

    const int left = battle->timeLeft();
    tap(seal);
    EXPECT_TRUE(isOpen("FlightSkillLayer"));
    EXPECT_TRUE(battle->getArmyByPosId(0)->mainFigure()->isPaused());
    while (isOpen("FlightSkillLayer")) field.run(Battlefield::frame);
    EXPECT_EQ(strikes(), 5);
    // The clock stands while the layer of the ruse is open, however long the loop above took.
    EXPECT_EQ(battle->timeLeft(), left);
    EXPECT_FALSE(battle->getArmyByPosId(0)->mainFigure()->isPaused());

    tap(seal);
    field.run(0.1);
    EXPECT_FALSE(isOpen("FlightSkillLayer"));  // it cools
    press(seal);
    field.run(1.4);
    // The runs of 0.1 and 1.4 seconds since the layer closed leave 25 - 1.5 = 23.5, shown without
    // its fraction.
    EXPECT_EQ(textOf("Label_cdTime"), "23s");  // of 25
    release();
}

TEST_F(Hud, ReinforcementsFightForThePlayerForAWhile) {
    setRuse(reinforcementRuse, 1);
    start(BATTLE_TOWER);
    fight();
    for (const auto& army : battle->armies()) {
        // Two billion still fits a 32-bit int and outlasts the fighting below. Slots can be empty,
        // hence the check.
        if (army) army->stats.soldiers = army->stats.maxSoldiers = 2000000000;
    }
    battle->doRuseSkill(reinforcementRuse);
    field.run(2);
    FlightArmy* helper = battle->getArmyByPosId(rescueSlot);
    ASSERT_TRUE(helper);
    helper->stats.soldiers = helper->stats.maxSoldiers = 2000000000;
    EXPECT_LT(helper->place().x, 640);
    int secondsFought = 0;
    for (int i = 0; i < 17; ++i) {
        field.run(1);
        ASSERT_TRUE(helper->isStanding());
        EXPECT_TRUE(helper->target() && !helper->target()->isFriend());
        secondsFought += helper->act() == ACT_ATTACK;
    }
    EXPECT_GT(secondsFought, 8);
    for (int caster = 0; caster < 10; ++caster) {
        const auto nearest = battle->getNearArmyByCount(battle->getArmyByPosId(caster), 9);
        // Slots 0 to 4 are the player's, so the helper is no enemy to them. Slots 5 to 9 must find
        // it exactly once.
        EXPECT_EQ(std::ranges::count(nearest, helper), caster < 5 ? 0 : 1);
    }
    field.run(4);
    // About 23 seconds after the call the helper falls with its huge number of soldiers: its time
    // is up, it was not beaten.
    EXPECT_EQ(helper->act(), ACT_DYING);
}

TEST_F(Hud, AResultThatNeverComesHoldsNobody) {
    start(BATTLE_TOWER);
    fight();
    setup()->battleMode = BATTLE_TOWER;
    GamePlayer::GetPlayer()->m_iSceneKind = SceneKind::battle;
    battle->flightInterrupt();
    // The first cancel brings the question back within a second, the second one ends the waiting.
    for (int i = 0; i < 2; ++i) {
        field.run(1);
        ASSERT_TRUE(isOpen("NewOfflineErrorLayer"));
        tap("Button_Cancel");
    }
    field.run(1);
    EXPECT_FALSE(isOpen("NewOfflineErrorLayer"));
    EXPECT_TRUE(isOpen("GameLoading") || isOpen("FinalMainLayer"));
}

TEST_F(Hud, ABattleThatOthersEndGoesOnFromItsPause) {
    start(BATTLE_TOWER);
    fight();
    tap("Button_Pause");
    battle->flightInterrupt();
    director::runningScene()->addChild(FlightEnd::create(false, VReward()));
    field.run(3);
    EXPECT_TRUE(find("Button_exit")->isVisible());
    EXPECT_FALSE(director::isPaused());
}

// ---- Where numbers stand

class HudOn : public Hud, public testing::WithParamInterface<Size> {
  protected:
    HudOn() {
        Application::surfaceChanged(static_cast<int>(GetParam().width), static_cast<int>(GetParam().height));
    }
};

TEST_P(HudOn, NumbersStandBesideTheirUnits) {
    start(BATTLE_TOWER);
    fight();
    FlightArmy* unit = battle->getArmyByPosId(6);
    findScreen<FlightScene>()->rockScence();
    field.run(0.9);
    hud->playHarmNum(unit, 1234, 0, 0, false, false);
    const Node* number = hud->ui()->children().back();
    const Vec2 feet = battle->toWorld(unit->getArmyCp()), place = hud->ui()->toWorld(number->position());
    // Number and unit hang on different nodes, so they are compared in world coordinates, and
    // while the scene is rocking.
    EXPECT_FLOAT_EQ(place.x, feet.x + 82);
    EXPECT_FLOAT_EQ(place.y, feet.y + 8);
    ASSERT_EQ(number->children().size(), 5u);
    EXPECT_EQ(number->children()[4]->position(), (Vec2{140, 8}));

    // The battle stands on its background again.
    field.run(1);
    EXPECT_EQ(battle->toWorld({640, 360}), director::visibleCentre());
    // The background's left edge lies 800 from the centre on every surface: flush at a width of
    // 1600, 320 beyond the edge at 960.
    EXPECT_EQ(find("ImageView_ScenceBg")->worldBounds().x + 800, director::visibleCentre().x);
}

TEST_F(Hud, NumbersAtTheSamePlaceMakeRoomForEachOther) {
    start(BATTLE_TOWER);
    fight();
    FlightArmy *first = battle->getArmyByPosId(6), *second = battle->getArmyByPosId(7);
    // moveArmyCp takes a distance, so the second unit's own place is subtracted to land it 12 from
    // the first.
    second->moveArmyCp(first->place() + Vec2{0, 12} - second->place());
    const size_t before = hud->ui()->children().size();
    hud->playHarmNum(first, 448, 0, 0, false, false);
    hud->playHarmNum(second, 178, 0, 0, false, false);
    const auto numbers = hud->ui()->children();
    ASSERT_EQ(numbers.size(), before + 2);
    EXPECT_GE(std::abs(numbers[before]->position().y - numbers[before + 1]->position().y), 35);
}

// The width alone names each case, and names must differ, so two sizes of equal width cannot stand
// here.
INSTANTIATE_TEST_SUITE_P(Surface, HudOn, testing::Values(Size{1280, 720}, Size{960, 720}, Size{1600, 720}),
                         [](auto& size) { return std::to_string(static_cast<int>(size.param.width)); });
