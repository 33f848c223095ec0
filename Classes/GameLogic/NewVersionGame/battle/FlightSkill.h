#pragma once
#include <vector>

#include "battle/SkillEffects.h"

struct _FlightSkill_;

enum _FlightSkillState_ { SKILL_INITIAL = 0, SKILL_ACTIVE = 2, SKILL_ENDED = 3 };
enum SkillType { SKILL_DAMAGE = 1, SKILL_DRAIN = 2 };
enum SkillSide { OWN_SIDE = 1, OPPOSING_SIDE = 2 };  // that it is for

// The skill of a unit in a battle: once activated, it strengthens the unit's next hits.
class FlightSkill {
  public:
    void setSkillId(int id) { skillId_ = id; }
    int skillId() const { return skillId_; }
    _FlightSkillState_ state() const { return state_; }

    void changeSkillState(_FlightSkillState_ state);
    void update(float step);

    bool isRealseSkillAdition(SkillType type) const;
    float getSkillCoefficient(SkillType type) const;      // 0 when the skill has no part in the hit
    float getSkillAdditional(SkillType type, int value);  // uses up one of its hits
    bool isRealseBuffAdition(int buffId) const;
    // What the skill's buff or debuff changes at a level.
    std::vector<float> getBuffAddition(int level, bool debuff) const;

  private:
    int skillId_ = -1;
    _FlightSkillState_ state_ = SKILL_INITIAL;
    int charges_ = 0;
    int counter_ = 0;
    float timeLeft_ = 0;
};
