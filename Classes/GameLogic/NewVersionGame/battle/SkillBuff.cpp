/*
 * Lays a lasting effect on a unit and takes it off again, with timers on the icon as the clock.
 * For a skill, create() has the battle change the unit's figures and keeps that change in the
 * icon; each tick goes to the battle's buffHandler, and the end hands the change back to be
 * undone. A ruse has no skill row, so its icon merely waits and disappears. Units are looked up by
 * slot each time, because battle or unit may be gone when a timer fires.
 */
#include "battle/SkillBuff.h"

#include <string>

#include "battle/FlightLogic.h"
#include "battle/FlightSkillManager.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"

using namespace engine;

namespace {

std::string iconOf(int number, bool isBuff) {
    return (isBuff ? "Ani/Skill/buff/" : "Ani/Skill/debuff/") + std::to_string(number) + ".png";
}

}  // namespace

Ref<SkillBuff> SkillBuff::create(int casterSlot, int unitId, int targetSlot, bool isBuff, bool isRuse,
                                 int ruseSkillId) {
    FlightLogic* logic = runningBattle();
    FlightArmy* carrier = logic ? logic->getArmyByPosId(targetSlot) : nullptr;
    if (!carrier) return nullptr;
    Ref<SkillBuff> icon;
    if (isRuse) {
        const RuseSkillNew* ruse = CLoadXml::GetXml()->getRuseSkillBySkillId(ruseSkillId);
        if (!ruse) return nullptr;
        icon = make<SkillBuff>(ruse, targetSlot, isBuff);
    } else {
        const _FlightSkill_* row = FlightSkillManager::getFlightSkillManager()->getFlightSkillData(unitId);
        if (!row || unitId < 1) return nullptr;
        icon = make<SkillBuff>(row, casterSlot, unitId, targetSlot, isBuff);
        // Kept because removeSkillBuff needs exactly this change to undo it.
        icon->change_ = isBuff ? logic->addBuffAttrib(casterSlot, targetSlot, row)
                               : logic->addDeBuffAttrib(casterSlot, targetSlot, row);
    }
    carrier->buffIcons()->addChild(icon);
    return icon;
}

// Buffs and debuffs read different columns of the same row, for the icon as well as for the
// duration.
SkillBuff::SkillBuff(const _FlightSkill_* row, int casterSlot, int unitId, int targetSlot, bool isBuff)
    : Sprite(iconOf(isBuff ? row->data21 : row->data22, isBuff)),
      row_(row),
      casterSlot_(casterSlot),
      unitId_(unitId),
      targetSlot_(targetSlot),
      isBuff_(isBuff),
      seconds_(static_cast<float>(isBuff ? row->data10 : row->data15)) {
    updateBuff();
}

// Leaves row_ null, by which updateBuff tells a ruse from a skill.
SkillBuff::SkillBuff(const RuseSkillNew* ruse, int targetSlot, bool isBuff)
    : Sprite(iconOf(ruse->data20, isBuff)),
      targetSlot_(targetSlot),
      isBuff_(isBuff),
      seconds_(FlightLogic::getRuseSkillTime(ruse->data1)) {
    updateBuff();
}

// An effect of 3 s ticks at 0.8, 1.6 and 2.4 s and then ends. The timers have the same names at
// every call, for a renewed effect too.
void SkillBuff::updateBuff() {
    if (!row_) return after("end", seconds_, [this] { removeRuseSkill(); });
    every("tick", 0.8f, [this] { skillOneSecondUpdate(); });
    after("end", seconds_, [this] { removeSkillBuff(); });
}

void SkillBuff::removeRuseSkill() {
    removeFromParent();
    FlightLogic* logic = runningBattle();
    if (FlightArmy* carrier = logic ? logic->getArmyByPosId(targetSlot_) : nullptr)
        carrier->sortBuffBoxItem();
}

void SkillBuff::skillOneSecondUpdate() {
    if (FlightLogic* logic = runningBattle()) logic->buffHandler(unitId_, targetSlot_, casterSlot_);
}

// Runs only for skills, so row_ is set. Without battle or carrier there is nothing left to change
// back.
void SkillBuff::removeSkillBuff() {
    removeFromParent();
    FlightLogic* logic = runningBattle();
    FlightArmy* carrier = logic ? logic->getArmyByPosId(targetSlot_) : nullptr;
    if (!carrier) return;
    // Looked up before this effect is deleted below. The loss is 15 % of the full strength, not of
    // the soldiers left, and is cut: 1010 give 151. The end of a ruse does not come through here
    // and costs nothing.
    if (carrier->hasDeBuff(DEBUFF_CURSED)) {
        const int loss = static_cast<int>(static_cast<float>(carrier->stats.maxSoldiers) * 0.15f);
        carrier->hurt(loss);
        FlightLogic::showNumber(carrier, loss, 0, 0, false, false);
        carrier->progressBloorAction();
    }
    if (row_->data8 == BUFF_GUARD) carrier->skillMark = false;
    if (isBuff_) {
        carrier->deleteSkillBuff(casterSlot_);
        logic->endBuffAttrib(casterSlot_, targetSlot_, row_, change_);
    } else {
        carrier->deleteSkillDeBuff(casterSlot_);
        logic->endDeBuffAttrib(targetSlot_, change_);
    }
    carrier->sortBuffBoxItem();
}
