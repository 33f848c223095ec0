// The first battle of a new role, and the talk around it.
#include "battle/Flight_GuildBoss.h"
#include "Camera.h"
#include "faces_stage.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "stores/requests.h"

using namespace engine;

// The opening battle is played from its first talk to the entry into the game. The constructor
// sets the chosen general, the name, the mode and the units before show() builds the battle from
// them, and the tests then tap through the lines in their order.
class Opening : public Faces {
  protected:
    Opening() {
        GamePlayer::GetPlayer()->pendingInitGeneral()->set_generalid(2);
        GamePlayer::GetPlayer()->pendingInitGeneral()->set_name("漢中王");
        setup()->battleMode = BATTLE_OPENING;
        setup()->setGuildBossFlightUnit();
        battle = Battlefield::show(1, false);
        GamePlayer::GetPlayer()->m_iSceneKind = SceneKind::battle;
    }
    bool talks() const { return battle->isFlightDialogue(); }
};

TEST_F(Opening, ItsTalkLeadsThroughItHoweverItEnds) {
    EXPECT_FALSE(find("Button_Pause")->isEnabled());
    while (!talks()) field.run(Battlefield::frame);
    for (const char* line : {"NewGuideBoss_0", "NewGuideBoss_1", "NewGuideBoss_2"}) {
        field.run(1);
        // The fight has to wait for all three lines; only after the last tap does the state
        // change.
        EXPECT_EQ(battle->state(), FLIGHT_READY);
        Camera().shoot(line);
        tap(line);
    }
    field.run(1);
    EXPECT_EQ(battle->state(), FLIGHT_FIGHTING);

    // Nobody can win: the time ends it.
    for (const auto& army : battle->armies()) {
        if (army) army->stats.soldiers = army->stats.maxSoldiers = 2000000000;
    }
    field.run(85);
    EXPECT_FALSE(talks());
    // The closing talk starts between 85 and 95 seconds after the soldiers were raised.
    field.run(10);
    for (const char* line : {"NewGuideBoss_3", "NewGuideBoss_4", "NewGuideBoss_5"}) tap(line);
    EXPECT_EQ(textOf("Label_name"), "漢中王");
    field.run(3);
    tap("NewGuideBoss_6");
    // Three seconds are too few for this line, so the tap is ignored; two more let the next one
    // through.
    EXPECT_TRUE(talks());  // it wants to be read

    Requests requests;
    field.run(2);
    Camera().shoot("NewGuideBoss_6");
    tap("NewGuideBoss_6");
    field.run(1);
    EXPECT_TRUE(isOpen("GameLoading"));
    EXPECT_FALSE(requests.nothingMore());  // the role enters the game
}
