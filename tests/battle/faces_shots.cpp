// A battle as a player sees it, from the march-in to the result.
#include "battle/FlightManager.h"
#include "Camera.h"
#include "data/BattleRows.h"
#include "data/CampaignRows.h"
#include "faces_stage.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

template <class Message>
using List = google::protobuf::RepeatedPtrField<Message>;

// One battle is played through and photographed at intervals. setArmies() fills both sides before
// the battle is shown, field.run() moves it on, and shoot() numbers the pictures in the order they
// are taken.
class BattleShots : public testing::Test {
  protected:
    static Monster row(int id) { return *FlightManager::getFlightManagerIndance()->getOneBossData(id); }

    // Five generals as strong as those of the stage.
    static void setArmies(int stage) {
        // All five generals take their values from this one row, so only their ids differ.
        const Monster strength = row(130);
        List<VGenInfo> generals;
        List<VMonster> monsters;
        List<VGeneralPos> places, enemyPlaces;
        for (int id : {1, 2, 4, 3, 13}) {
            VGenInfo& info = *generals.Add();
            info.set_genid(id);
            info.set_attack(strength.data10), info.set_defend(strength.data11);
            info.set_soldiernum(strength.data12), info.set_soldiernumtotal(strength.data12);
            info.set_crit(strength.data14), info.set_hit(strength.data16);
            info.add_skilllist()->set_skilllevel(30);
            addPlace(places, id);
        }
        for (int id : CLoadXml::GetXml()->GetFlightLevelData(stage)->monsters) {
            *monsters.Add() = convertToVMonster(row(id));
            addPlace(enemyPlaces, id);
        }
        FlightMSG::getFlightMSGIndance()->setFlightUnit(generals, monsters, places, enemyPlaces);
    }
    static void addPlace(List<VGeneralPos>& places, int id) {
        VGeneralPos& place = *places.Add();
        // The size already includes the place just added, so positions run from 1 to 5 in the
        // order of the calls.
        place.set_pos(static_cast<EGeneralBattlePos>(places.size()));
        place.set_genid(id);
    }

    // Adding 100 and dropping the first digit pads to two digits: the first picture is 101, so
    // "01". This holds up to 99 pictures.
    void shoot() { camera.shoot("battle-" + std::to_string(100 + ++count).substr(1)); }

    Camera camera;
    Battlefield field;
    int count = 0;
};

}  // namespace

TEST_F(BattleShots, FromTheMarchInToTheResult) {
    Battlefield::giveRuses(6, 10);
    setArmies(3108);
    FlightMSG::getFlightMSGIndance()->battleMode = BATTLE_HURDLE_VARIANT;  // nobody is told of the outcome
    FlightLogic* battle = Battlefield::show(3, false);
    field.run(1.5);
    shoot();
    while (!battle->hasFightBegun()) field.run(Battlefield::frame);
    field.run(1);
    shoot();
    // The seals do not hang on the battle, so the search starts three nodes above it.
    auto ruse = battle->parent()->parent()->parent()->find<Widget>("ImageView_RuseSkill1");
    for (int i = 0; !battle->isOver(); ++i) {
        field.run(2.5);
        shoot();
        // Only rounds 1, 4, 7 and so on use the ruse. Such a round lasts 2.5 + 0.6 + 1.3 = 4.4
        // seconds and gives three pictures, the others one.
        if (i % 3 != 1) continue;
        // The point is given within the seal and converted, so the touch hits it wherever the
        // layout puts it.
        touch::began(0, ruse->toWorld({44, 44}));
        touch::ended(0, ruse->toWorld({44, 44}));
        field.run(0.6);
        shoot();
        field.run(1.3);
        shoot();
    }
    field.run(2);
    shoot();

    VReward reward;
    reward.set_coinreward(1200), reward.set_roleexpreward(60), reward.set_genexpreward(120);
    reward.add_vgensoullist()->set_genid(9);
    reward.mutable_vgensoullist(0)->set_num(2);
    for (int item : {10131, 20011, 20051}) {
        reward.add_itemlist()->set_itemid(item);
        // The last element is the item added just above.
        reward.mutable_itemlist()->rbegin()->set_num(1);
    }
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    role->set_id(3108), role->set_level(30), role->set_exp(70), role->set_nextuplevelexp(200);
    List<VSimpleGen> generals;
    for (int id : {1, 2, 4, 3, 13}) {
        VSimpleGen& general = *generals.Add();
        // The remainders only vary the panels: ids 1, 2, 4, 3, 13 get levels 29, 30, 29, 28, 29
        // and qualities 2, 3, 5, 4, 2.
        general.set_genid(id), general.set_level(28 + id % 3), general.set_quality(id % 6 + 1);
        // Experience comes to 40, 80, 0, 120 and 40, all below the 150 of the next level, with one
        // empty bar among them.
        general.set_exp(40 * (id % 4)), general.set_nextlevelupexp(150);
    }
    director::runningScene()->addChild(FlightEnd::create(true, reward, generals));
    field.run(7);
    shoot();
}
