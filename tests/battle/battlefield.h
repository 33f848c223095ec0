#pragma once
#include <cmath>

#include "battle/FlightLogic.h"
#include "battle/FlightMSG.h"
#include "battle/FlightScene.h"
#include "core/GamePlayer.h"
#include "core/start/Application.h"
#include "data/CLoadXml.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "generals/RuseSkills.h"
#include "Hands.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenPos.pb.h"
#include "vo/KqVMonster.pb.h"
#include "vo/KqVRoleSkill.pb.h"

// Armies of generals that meet, with the tables and figures of the pack. Nobody is told of the outcome.
class Battlefield : public Hands {
  public:
    static constexpr float frame = 1 / 30.f;

    Battlefield() {
        engine::files::setSearchPaths({SOURCE_DIR "/sample/layouts/", PACK_DIR "/"});
        static bool read = (CLoadXml::GetXml()->LoadTablesXml(), true);
        static_cast<void>(read);
        Application::surfaceChanged(1280, 720);
    }
    ~Battlefield() { engine::director::reset(); }

    // On a place from 1 to 5. Returns it to be changed.
    VGenInfo& add(bool ownSide, int place, int generalId, int soldiers = 20000) {
        Side& side = ownSide ? own_ : enemy_;
        VGeneralPos* position = side.places.Add();
        position->set_pos(static_cast<EGeneralBattlePos>(place));
        position->set_genid(generalId);
        VGenInfo* general = side.generals.Add();
        general->set_genid(generalId);
        general->set_attack(1200);
        general->set_defend(1200);
        general->set_soldiernum(soldiers);
        general->set_soldiernumtotal(soldiers);
        general->set_hit(1000);
        general->add_skilllist()->set_skilllevel(10);
        return *general;
    }

    // Both armies are on the field and begin to march. Alone: the battle without the screens that lie over
    // it.
    FlightLogic* start(uint32_t seed = 1, bool alone = false) {
        FlightMSG* setup = FlightMSG::getFlightMSGIndance();
        setup->battleMode = BATTLE_DUEL;
        setup->setFlightUnit(own_.generals, enemy_.generals, own_.places, enemy_.places);
        return show(seed, alone);
    }
    // What FlightMSG holds.
    static FlightLogic* show(uint32_t seed, bool alone) {
        // At a full second, since the limit of a battle is counted in those.
        const double now = engine::director::now();
        engine::director::step(static_cast<float>(std::ceil(now) - now));
        engine::seedRandom(seed);
        auto scene = alone ? engine::Scene::create() : FlightScene::scene(true);
        if (alone) scene->addChild(FlightLogic::create());
        engine::director::replaceScene(scene);
        engine::director::step(0);
        if (FlightMSG::getFlightMSGIndance()->battleMode == BATTLE_DUEL) {
            FlightMSG::getFlightMSGIndance()->battleMode = BATTLE_HURDLE_VARIANT;
        }
        return findScreen<FlightLogic>();
    }

    // The player has learnt these and may use them.
    static void giveRuses(int count, int level) {
        for (int id = 1; id <= count; ++id) {
            VRoleSkill skill;
            skill.set_skillid(id);
            skill.set_skilllv(level);
            skill.set_skillgirdindex(id);
            RuseSkills::setRuseSkill(skill);
        }
    }

  private:
    struct Side {
        google::protobuf::RepeatedPtrField<VGenInfo> generals;
        google::protobuf::RepeatedPtrField<VGeneralPos> places;
    };
    Side own_, enemy_;
};
