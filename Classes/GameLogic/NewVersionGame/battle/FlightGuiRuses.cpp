// The player's ruses: up to six seals. A tap uses one, holding it tells what it does.
#include <ranges>

#include "battle/FlightGui.h"
#include "battle/FlightLogic.h"
#include "battle/FlightMSG.h"
#include "battle/FlightSkillLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/graphics/Progress.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "generals/RuseSkills.h"
#include "vo/KqVRoleSkill.pb.h"

using namespace engine;

namespace {

constexpr int cellCount = 6;
// Ruse 6 has its seal under tag 2006 and its cooling under 3006. The two ranges stay apart as long
// as the ids are below 1000.
constexpr int cellTag = 2000, coolingTag = 3000;  // plus the ruse's id
constexpr float holdSeconds = 0.8f;
constexpr const char* icons = "ui/NewVersionUI/general/ruseSkillIcon/";

const RuseSkillNew* ruse(int id) { return CLoadXml::GetXml()->getRuseSkillBySkillId(id); }
std::string iconOf(int id) { return icons + ruse(id)->data3; }

// Players fight each other without them, and a new role has none yet.
bool areRusesAllowed() {
    const int mode = FlightMSG::getFlightMSGIndance()->battleMode;
    return mode != BATTLE_ARENA && mode != BATTLE_OPENING && mode != BATTLE_DUEL;
}

// The player need not watch the seals: one that is ready says so.
Ref<NodeAction> readyAgain() { return sequence({scaleTo(0.12f, 1.25f), scaleTo(0.25f, 1)}); }

}  // namespace

// Fills the cells from the sixth downwards while walking the list backwards, which keeps the
// list's order on screen. With three usable ruses, cells 4 to 6 show them and cells 1 to 3 are
// hidden.
void FlightGui::updateRuseSkillUI() {
    int cell = cellCount;
    for (const auto& [id, skill] : RuseSkills::ruseSkillList() | std::views::reverse) {
        // Where ruses are not allowed, this leaves before any cell is used up, so the loop below
        // hides all six.
        if (cell == 0 || !areRusesAllowed()) break;
        // A ruse without a grid index or without a row is passed over and takes no cell. This
        // check is why the methods behind a seal can use its row without asking again.
        if (skill.skillgirdindex() == 0 || !ruse(id)) continue;
        setRuseSkill(widget("ImageView_RuseSkill" + itostr(cell--)), skill);
    }
    for (; cell > 0; --cell) setVisible("ImageView_RuseSkill" + itostr(cell), false);
}

void FlightGui::hideRings() {
    for (int i = 1; i <= cellCount; ++i) {
        Widget* cell = widget("ImageView_RuseSkill" + itostr(i));
        if (!cell) continue;
        engine::setVisible(cell, "ImageView_quan", false);
        cell->run(readyAgain());
    }
}

void FlightGui::setRuseSkill(Widget* cell, const VRoleSkill& skill) {
    if (!cell) return;
    cell->setVisible(true);
    // The tag carries the ruse's id: the touch handler reads it back from the cell, and
    // onSkillStart finds the cell by it.
    cell->setTag(cellTag + skill.skillid());
    cell->setTouchEnabled(true);
    cell->onTouch(this, &FlightGui::onClickSkillHandler);
    engine::setPicture(cell, "ImageView_skillImg", iconOf(skill.skillid()));
}

// A press shrinks the seal and starts the timer for the tips. The end of the touch then either
// closes the tips that have opened meanwhile or, after a short tap, tries to use the ruse.
void FlightGui::onClickSkillHandler(Widget* cell, TouchEvent event) {
    const int id = cell->tag() - cellTag;
    if (event == TouchEvent::moved) return;
    if (event == TouchEvent::pressed) {
        cell->setScale(0.8f);
        after("tips", holdSeconds, [=, this] { showSkillTips(id); });
        return;
    }
    // Without this, the tips of a short tap would still open after the finger has gone.
    stopTimer("tips");
    // Taken away by the phone, for a call, and not by the player.
    const bool interrupted = event == TouchEvent::cancelled && cell->contains(cell->touchPosition());
    cell->setScale(1);
    // A touch that has opened the tips ends by closing them and doesn't use the ruse. tips_ is
    // emptied in the same step, so showCooldown can't write to a widget that has been removed.
    if (tips_) {
        std::exchange(tips_, nullptr)->parent()->removeFromParent();
        return;
    }
    if (interrupted) return;
    const auto logic = runningBattle();
    if (isSkillShowing() || !logic || logic->isOver() || !logic->hasFightBegun() || coolingOf(id)) return;
    // This opens the cut-in alone. The cooling and the blow begin in onSkillStart.
    director::runningScene()->addChild(FlightSkillLayer::create(id));
}

void FlightGui::showSkillTips(int ruseSkillId) {
    // Has to be set before showCooldown below, which reads it to find the row and the cooling.
    tipsSkill_ = ruseSkillId;
    const RuseSkillNew* row = ruse(ruseSkillId);
    tips_ = load("ui/NewVersionUI/FlightScene/FlightScence_RuseSkillTip.json", Margins::open);
    engine::setText(tips_, "Label_ruseSkillName", row->data2);
    engine::setText(tips_, "Label_level",
                    "Lv." + itostr(RuseSkills::getRuseSkillInfoById(ruseSkillId).skilllv()));
    engine::setText(
        tips_, "Label_desc",
        GameApi::GetString(row->data4, static_cast<int>(FlightLogic::getRuseSkillNum(ruseSkillId, 0)),
                           static_cast<int>(FlightLogic::getRuseSkillExtraNum(row, 0))));
    engine::setPicture(tips_, "ImageView_skillImage", iconOf(ruseSkillId));
    showCooldown();
}

void FlightGui::showCooldown() {
    if (!tips_) return;
    // How long it still cools, else how long it will.
    const auto cooling = dynamic_cast<const Progress*>(coolingOf(tipsSkill_));
    // For a ruse that cools 40 s, a ring at 25 percent gives 10 s, and no ring gives the full 40.
    // Fractions are cut off: 9.8 is shown as 9.
    const float part = cooling ? cooling->percent() / 100 : 1;
    const int seconds = static_cast<int>(static_cast<float>(ruse(tipsSkill_)->data6) * part);
    engine::setText(tips_, "Label_cdTime", itostr(seconds) + "s");
}

Node* FlightGui::coolingOf(int ruseSkillId) { return findTag(coolingTag + ruseSkillId); }

void FlightGui::onSkillStart(int ruseSkillId) {
    const auto logic = runningBattle();
    Node* cell = findTag(cellTag + ruseSkillId);
    // The cooling node is itself the lock: while it hangs on the seal, the ruse can't start again.
    // A ruse without a seal doesn't start either.
    if (!cell || coolingOf(ruseSkillId) || !logic || logic->isOver()) return;
    // All dark at first; the seal comes free as it cools.
    auto cooling =
        Progress::create(std::string(icons) + "new_zhandou_cd_bg.png", Progress::Kind::counterClockwise);
    cooling->setTag(coolingTag + ruseSkillId);
    cooling->setOpacity(180);
    cooling->setPercent(100);
    cooling->setPosition(cell->size().width / 2, cell->size().height / 2);
    // The ring falls from 100 to 0 in data6 seconds, so its percentage is also the share of time
    // left, which showCooldown relies on. Removing the ring at the end is what frees the ruse. The
    // cell can be captured as a bare pointer because the ring is its child.
    cooling->run(sequence({progressTo(static_cast<float>(ruse(ruseSkillId)->data6), 0),
                           call([cell](Node*) { cell->run(readyAgain()); }), removeSelf()}));
    cell->addChild(cooling, 200);
    logic->doRuseSkill(ruseSkillId);
}
