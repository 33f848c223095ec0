/*
 * Shows the portraits of both armies in one animated figure before the fight. The stages follow
 * the figure's movements: "start" plays once, "ing" loops until a tap, and "end" plays while the
 * screen fades. When "end" is completed the screen removes itself.
 */
#include "battle/Flight_Pk.h"

#include "battle/FlightManager.h"
#include "battle/FlightMSG.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/scene/Action.h"
#include "vo/KqVMonster.pb.h"

using namespace engine;

namespace {

// Path of a unit's portrait, or an empty string for an empty place, another kind of unit or a
// missing row. Generals are looked up by unit id, monsters by their slot and then by the monster's
// id.
std::string portraitOf(const FlightArmy* army) {
    std::string picture;
    if (army && army->kind() == ARMY_GENERAL) {
        if (auto row = CLoadXml::GetXml()->GetGenIDConfig(army->unitId())) picture = row->data6;
    } else if (army && army->kind() == ARMY_MONSTER) {
        // A unit only knows whom it is drawn as.
        const auto& monsters = FlightMSG::getFlightMSGIndance()->monsters();
        const auto monster = monsters.find(army->slot());
        if (monster == monsters.end()) return "";
        const Monster* row = FlightManager::getFlightManagerIndance()->getOneBossData(monster->second.id());
        if (row) picture = std::to_string(row->data6);
    }
    return picture.empty() ? "" : "ui/NewVersionUI/general/image/" + picture + ".png";
}

}  // namespace

Flight_Pk::Flight_Pk(const Armies& armies) : Screen("Flight_Pk") {
    load("ui/NewVersionUI/FlightScene/FlightScence_7.json");
    useAnimations("Ani/Effect2/Flight_PK/Flight_PK.ExportJson");
    root()->onClick(this, &Flight_Pk::OnStartFlight);

    auto show = Figure::create("Flight_PK");
    // Set before the loop because showArmy works on show_. The local variable keeps hold of the
    // figure until addChild hands it to the root.
    show_ = show;
    for (int place = 0; place < firstEnemySlot; ++place) {
        showArmy(place + 1, armies[static_cast<size_t>(place)], {"wj_", "zf_", "zg_"});
        // Both sides use the same place numbers and differ by bone prefix: place 0 fills "wj_1"
        // for the first army and "wjy_1" for the other.
        showArmy(place + 1, armies[static_cast<size_t>(place + firstEnemySlot)], {"wjy_", "zfy_", "gy_"});
    }
    show->setPosition(640, 360);
    show->onMovement({this, [this](Figure*, MovementEvent event, const std::string&) {
                          if (event != MovementEvent::completed) return;
                          // Completion of "end" comes here too; the stage tells it from that of
                          // "start".
                          if (stage_ == LEAVING) return removeFromParent();
                          stage_ = WAITING;
                          show_->play("ing", Loop::forever);
                      }});
    show->play("start", Loop::once);
    root()->addChild(show);
}

// The first bone carries the portrait; an empty place shows none of them.
void Flight_Pk::showArmy(int place, const FlightArmy* army, std::initializer_list<const char*> bones) {
    const std::string portrait = portraitOf(army), number = std::to_string(place);
    // The other bones keep the pictures they have in the animation.
    if (!portrait.empty()) return show_->setBonePicture(*bones.begin() + number, portrait);
    for (const char* bone : bones) show_->setBonePicture(bone + number, "");
}

void Flight_Pk::OnStartFlight() {
    // Taps during "start" are ignored, and so is a second tap while leaving, which would begin
    // "end" again.
    if (stage_ != WAITING) return;
    stage_ = LEAVING;
    playBattleSound("sounds/KnifeSound.mp3");
    show_->play("end", Loop::once);
    // The screen waits for half of the movement and fades during the other half, so that both
    // finish together.
    const float half = show_->duration() / 2;
    root()->run(sequence({delay(half), fadeOut(half)}));
}
