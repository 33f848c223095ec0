#pragma once
#include "battle/FlightArmy.h"
#include "engine/graphics/Sprite.h"

struct RuseSkillNew;
struct _FlightSkill_;

// The icon of a lasting effect above a unit. The effect lives exactly as long as the icon: laying it changes
// the unit, its end changes it back. That of a ruse only shows that the ruse lasts.
class SkillBuff : public engine::Sprite {
  public:
    // None when the battle has no such unit or the tables no such skill or ruse.
    static engine::Ref<SkillBuff> create(int casterSlot, int unitId, int targetSlot, bool isBuff,
                                         bool isRuse = false, int ruseSkillId = 0);

    SkillBuff(const _FlightSkill_* row, int casterSlot, int unitId, int targetSlot, bool isBuff);
    SkillBuff(const RuseSkillNew* ruse, int targetSlot, bool isBuff);

    void updateBuff();  // its time begins anew

  private:
    void skillOneSecondUpdate();
    void removeSkillBuff();
    void removeRuseSkill();

    const _FlightSkill_* row_ = nullptr;  // none for a ruse
    int casterSlot_ = -1, unitId_ = 0, targetSlot_;
    bool isBuff_;
    float seconds_;
    ArmyChange change_;
};
