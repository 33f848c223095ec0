#include "SkillBuff.h"

#include <string>

#include "core/GamePlayer.h"
#include "FlightLogic.h"
#include "FlightSkillManager.h"

using namespace engine;

namespace {

FlightLogic* battle() { return findScreen<FlightLogic>("FlightLogic"); }

std::string iconOf(const _FlightSkill_& row, bool isBuff) {
    return (isBuff ? "Ani/Skill/buff/" + std::to_string(row.data21)
                   : "Ani/Skill/debuff/" + std::to_string(row.data22)) +
           ".png";
}

}  // namespace

Ref<SkillBuff> SkillBuff::create(int casterSlot, int unitId, int targetSlot, bool isBuff) {
    FlightLogic* logic = battle();
    FlightArmy* carrier = logic ? logic->getArmyByPosId(targetSlot) : nullptr;
    const _FlightSkill_* row = FlightSkillManager::getFlightSkillManager()->getFlightSkillData(unitId);
    if (!carrier || !row || unitId < 1) return nullptr;
    auto icon = make<SkillBuff>(row, casterSlot, unitId, targetSlot, isBuff);
    icon->change_ = isBuff ? logic->addBuffAttrib(casterSlot, targetSlot, row)
                           : logic->addDeBuffAttrib(casterSlot, targetSlot, row);
    carrier->buffIcons()->addChild(icon);
    return icon;
}

SkillBuff::SkillBuff(const _FlightSkill_* row, int casterSlot, int unitId, int targetSlot, bool isBuff)
    : Sprite(iconOf(*row, isBuff)),
      row_(row),
      casterSlot_(casterSlot),
      unitId_(unitId),
      targetSlot_(targetSlot),
      isBuff_(isBuff) {
    every("tick", 0.8f, [this] { skillOneSecondUpdate(); });
    after("end", static_cast<float>(isBuff ? row->data10 : row->data15), [this] { removeSkillBuff(); });
}

void SkillBuff::skillOneSecondUpdate() {
    if (FlightLogic* logic = battle()) logic->buffHandler(unitId_, targetSlot_, casterSlot_);
}

void SkillBuff::removeSkillBuff() {
    removeFromParent();
    FlightLogic* logic = battle();
    FlightArmy* carrier = logic ? logic->getArmyByPosId(targetSlot_) : nullptr;
    if (!carrier) return;
    if (carrier->hasDeBuff(17)) {
        const int loss = static_cast<int>(static_cast<float>(carrier->stats.maxSoldiers) * 0.15f);
        carrier->hurt(loss);
        FlightLogic::showNumber(carrier, loss, 0, 0, false, false);
        carrier->progressBloorAction();
    }
    if (row_->data8 == 12) carrier->skillMark = false;
    if (isBuff_) {
        carrier->deleteSkillBuff(casterSlot_);
        logic->endBuffAttrib(casterSlot_, targetSlot_, row_, change_);
    } else {
        carrier->deleteSkillDeBuff(casterSlot_);
        logic->endDeBuffAttrib(targetSlot_, change_);
    }
    carrier->sortBuffBoxItem();
}
