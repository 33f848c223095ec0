// Battles of random armies: each ends, repeats with its seed and leaves nothing behind.
#include <gtest/gtest.h>

#include <random>

#include "battle/FlightManager.h"
#include "battlefield.h"
#include "data/GeneralRows.h"
#include "data/TableFolder.h"
#include "engine/graphics/Offscreen.h"
#include "engine/scene/Scheduler.h"
#include "LogLines.h"

namespace {

// Line-ups and the moments for ruses are drawn from the one generator, choices, so seeding it
// replays a battle. Adding, removing or reordering a draw changes the battles of every seed.
class RandomBattles : public testing::Test {
  protected:
    RandomBattles() {
        Battlefield::giveRuses(18, 5);
        // The draws are indexes into these lists, so a change to the table can also change what a
        // seed stands for.
        for (const auto& [id, row] : CLoadXml::GetXml()->GetGenIDConfigData()) generals.push_back(id);
        for (int id = 1; id < 60000; ++id) {
            // Ids without a row are left out, so a drawn monster can be converted without another
            // check.
            if (FlightManager::getFlightManagerIndance()->getOneBossData(id)) monsters.push_back(id);
        }
    }

    // Both ends are included, which is why draws of an index stop at size() - 1.
    int draw(int low, int high) { return std::uniform_int_distribution(low, high)(choices); }

    void setArmies() {
        google::protobuf::RepeatedPtrField<VGenInfo> own, enemy;
        google::protobuf::RepeatedPtrField<VMonster> enemyMonsters;
        google::protobuf::RepeatedPtrField<VGeneralPos> ownPlaces, enemyPlaces;
        auto addPlace = [](auto& places, int place, int id) {
            places.Add()->set_pos(static_cast<EGeneralBattlePos>(place));
            places[places.size() - 1].set_genid(id);
        };
        auto addGeneral = [&](auto& army, auto& places, int place) {
            VGenInfo* general = army.Add();
            // Generals are not taken out of the list, so the same one may stand at two places.
            general->set_genid(generals[static_cast<size_t>(draw(0, static_cast<int>(generals.size()) - 1))]);
            general->set_attack(draw(500, 5000));
            general->set_defend(draw(0, 3000));
            general->set_soldiernumtotal(draw(1, 12000));
            // Drawn after the total, which is its upper limit: at least 1 and never more than the
            // full number.
            general->set_soldiernum(draw(1, general->soldiernumtotal()));
            general->set_crit(draw(0, 500));
            general->set_miss(draw(0, 3000));
            general->set_hit(draw(500, 2000));
            // Nine generals in ten get a skill; the tenth fights without one.
            if (draw(0, 9) > 0) general->add_skilllist()->set_skilllevel(draw(1, 40));
            addPlace(places, place, general->genid());
        };
        const bool againstMonsters = draw(0, 1) == 1;
        // The draw is the number of units, and the places run down from it to 1: a draw of 3 fills
        // 3, 2 and 1, without gaps.
        for (int place = draw(1, 5); place > 0; --place) addGeneral(own, ownPlaces, place);
        for (int place = draw(1, 5); place > 0; --place) {
            if (!againstMonsters) {
                addGeneral(enemy, enemyPlaces, place);
                continue;
            }
            const int id = monsters[static_cast<size_t>(draw(0, static_cast<int>(monsters.size()) - 1))];
            VMonster& monster = *enemyMonsters.Add();
            monster = convertToVMonster(*FlightManager::getFlightManagerIndance()->getOneBossData(id));
            monster.set_soldiernum(draw(1, 12000));
            monster.set_soldiertotalnum(monster.soldiernum());
            addPlace(enemyPlaces, place, id);
        }
        FlightMSG* setup = FlightMSG::getFlightMSGIndance();
        // The mode has to agree with the kind of enemy handed over in the next statement, generals
        // or monsters.
        setup->battleMode = againstMonsters ? BATTLE_HURDLE_VARIANT : BATTLE_DUEL;
        againstMonsters ? setup->setFlightUnit(own, enemyMonsters, ownPlaces, enemyPlaces)
                        : setup->setFlightUnit(own, enemy, ownPlaces, enemyPlaces);
    }

    // The outcome, and what is left of everybody. Now and then the player uses a ruse.
    std::string fight(unsigned seed) {
        // Seeded before the armies are drawn, so the whole battle follows from the seed; show()
        // gets the same seed for the battle itself.
        choices.seed(seed);
        setArmies();
        FlightLogic* battle = Battlefield::show(seed, false);
        int frames = 0;
        // The limit of 3600 frames turns a battle that never ends into a failure instead of a
        // hang.
        for (; !battle->isOver() && frames < 120 * 30; ++frames) {
            engine::director::step(Battlefield::frame);
            // A chance of 1 in 301 for each frame. Nothing is drawn before the fight has begun,
            // because the left side is tested first.
            if (battle->hasFightBegun() && draw(0, 300) == 0) battle->doRuseSkill(draw(1, 18));
        }
        EXPECT_TRUE(battle->isOver()) << "seed " << seed;
        // The number of frames is part of the outcome, so a replay must also take equally long.
        return recordOf(*battle) + " " + std::to_string(frames);
    }
    static std::string recordOf(const FlightLogic& battle) {
        std::string record = battle.doCountFMsg().SerializeAsString();
        for (const auto& army : battle.armies()) {
            if (army)
                record += " " + std::to_string(army->stats.soldiers) + "," + std::to_string(army->stats.rage);
        }
        return record;
    }

    void fightAll(unsigned first, unsigned count) {
        // An empty scene takes the place of the battle, and a step of no length lets the change
        // happen without time passing.
        const auto leave = [] {
            engine::director::replaceScene(engine::Scene::create());
            engine::director::step(0);
        };
        leave();
        LogLines log;
        // Counted after leave(), so that timers of an earlier scene are not part of the number to
        // return to.
        const size_t timers = engine::scheduler::count();
        std::set<std::string> outcomes;
        for (unsigned seed = first; seed < first + count; ++seed) {
            const std::string outcome = fight(seed);
            leave();
            // Stops at the first seed that leaves a timer, since the counts of later seeds would
            // be wrong too.
            ASSERT_EQ(engine::scheduler::count(), timers) << "seed " << seed;
            ASSERT_EQ(fight(seed), outcome) << "seed " << seed;
            leave();
            outcomes.insert(outcome);
        }
        EXPECT_EQ(log.lines, std::vector<std::string>{});
        // Fights that ignored their seed would pass the comparison above, so most outcomes must
        // differ: at least 46 of 50.
        EXPECT_GT(outcomes.size(), count * 9 / 10);
    }

    Battlefield field;
    std::vector<int> generals, monsters;
    std::mt19937 choices;
};

}  // namespace

TEST_F(RandomBattles, AreTheSameOnEveryDisplay) {
    const engine::OffscreenSurface surface(320, 180);
    Application::surfaceChanged(320, 180);
    constexpr unsigned seed = 14;  // 21 seconds, with skills
    std::string outcome;
    double duration = 0, clock = 1000;
    // 30 has to come first: its round sets the outcome and duration that the others are compared
    // with.
    for (const int refreshes : {30, 60, 120}) {
        choices.seed(seed);
        setArmies();
        engine::director::frame(++clock);
        const FlightLogic* battle = Battlefield::show(seed, false);
        int shown = 0;
        while (!battle->isOver() && shown < 120 * refreshes) {
            // Each time is worked out from the start and not added up, so rounding errors do not
            // grow with the number of frames.
            engine::director::frame(clock + static_cast<double>(++shown) / refreshes);
        }
        ASSERT_TRUE(battle->isOver());
        const double seconds = static_cast<double>(shown) / refreshes;
        if (refreshes == 30) outcome = recordOf(*battle), duration = seconds;
        EXPECT_EQ(recordOf(*battle), outcome) << refreshes;
        // Displays notice the end at different moments, so one battle frame of difference is
        // allowed.
        EXPECT_NEAR(seconds, duration, Battlefield::frame) << refreshes;
        // The next round starts from a later whole second, so the clock never runs backwards.
        clock = std::ceil(clock + seconds);
    }
}

TEST_F(RandomBattles, Fifty) { fightAll(1, 50); }

// Seeds 51 to 1000, which follow those of Fifty, so no seed is fought in both.
TEST_F(RandomBattles, Thousand) { fightAll(51, 950); }
