#pragma once
#include "engine/graphics/Sprite.h"
#include "FlightArmy.h"

struct _FlightSkill_;

// The icon of a lasting effect above a unit. The effect lives exactly as long as the icon: laying it changes
// the unit, its end changes it back.
class SkillBuff : public engine::Sprite {
  public:
    // None when the battle has no such unit or the skill no such row.
    static engine::Ref<SkillBuff> create(int casterSlot, int unitId, int targetSlot, bool isBuff);

    SkillBuff(const _FlightSkill_* row, int casterSlot, int unitId, int targetSlot, bool isBuff);

  private:
    void skillOneSecondUpdate();
    void removeSkillBuff();

    const _FlightSkill_* row_;
    int casterSlot_, unitId_, targetSlot_;
    bool isBuff_;
    ArmyChange change_;
};
