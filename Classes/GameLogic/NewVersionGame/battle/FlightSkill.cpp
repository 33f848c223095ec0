/*
 * Tracks one skill of a unit through a battle. Activation loads a number of hits from the table
 * row; each hit that asks for the addition uses one up, and update() ends the skill when nothing
 * is left to hold it. Beside the hits, a counter or a time decides whether the skill's buff holds.
 * The values of buffs are worked out from the row and the level alone, whatever the state.
 */
#include "battle/FlightSkill.h"

#include "battle/FlightSkillManager.h"

namespace {

enum Trigger { COUNTED = 1, TIMED = 2 };

const _FlightSkill_* rowOf(int skillId) {
    return FlightSkillManager::getFlightSkillManager()->getFlightSkillData(skillId);
}

// Mode 1 cuts the fraction, mode 2 keeps it.
float grown(int mode, int amount, int level, double divisorOfFractions) {
    // Whole-number division: level 3 and amount 50 give 150 / 100 = 1, where mode 2 with a divisor
    // of 100 gives 1.5. Any other mode gives 0.
    if (mode == 1) return static_cast<float>(level * amount / 100);
    return mode == 2 ? static_cast<float>(level * amount / divisorOfFractions) : 0;
}

}  // namespace

void FlightSkill::changeSkillState(_FlightSkillState_ state) {
    state_ = state;
    if (state == SKILL_ENDED) charges_ = 0;
    const _FlightSkill_* row = rowOf(skillId_);
    if (state != SKILL_ACTIVE || !row) return;
    // Activating a running skill again refills its hits; they do not add up.
    charges_ = row->data5;
    // Exactly one of counter and time is set and the other is cleared, so a leftover from an
    // earlier use cannot keep the skill going.
    if (row->data9 == TIMED) {
        counter_ = 0;
        timeLeft_ = static_cast<float>(row->data10);
    } else if (row->data9 == COUNTED) {
        counter_ = 1;
        timeLeft_ = 0;
    }
}

void FlightSkill::update(float) {
    // Its time does not run: a skill that lasts at all lasts until it is used again, for as many hits as it
    // has.
    if (state_ == SKILL_ACTIVE && counter_ == 0 && timeLeft_ <= 0 && charges_ <= 0)
        changeSkillState(SKILL_ENDED);
}

bool FlightSkill::isRealseSkillAdition(SkillType type) const {
    if (state_ != SKILL_ACTIVE || charges_ <= 0) return false;
    const _FlightSkill_* row = rowOf(skillId_);
    return row && row->data4 == type;
}

float FlightSkill::getSkillCoefficient(SkillType type) const {
    // The row is known to exist once the check has passed. No hit is used up here, so read this
    // before getSkillAdditional: after the last hit is spent it gives 0.
    return isRealseSkillAdition(type) ? rowOf(skillId_)->data23 : 0;
}

float FlightSkill::getSkillAdditional(SkillType type, int value) {
    if (!isRealseSkillAdition(type)) return 0;
    --charges_;
    return static_cast<float>(rowOf(skillId_)->data25 / 100 * value);
}

// Does not look at the remaining hits, so a buff can hold after they are spent. Id 0 means no buff
// and never matches.
bool FlightSkill::isRealseBuffAdition(int buffId) const {
    const _FlightSkill_* row = state_ == SKILL_ACTIVE && buffId != 0 ? rowOf(skillId_) : nullptr;
    if (!row || row->data8 != buffId) return false;
    return row->data9 == TIMED ? timeLeft_ > 0 : counter_ > 0;
}

std::vector<float> FlightSkill::getBuffAddition(int level, bool debuff) const {
    std::vector<float> values;
    const _FlightSkill_* row = rowOf(skillId_);
    if (!row) return values;
    auto amounts = FlightSkillManager::parsePairs(debuff ? row->data27 : row->data26);
    auto modes = FlightSkillManager::parsePairs(debuff ? row->data16 : row->data11);
    if (debuff && amounts.empty()) {
        // The only value then stands with its mode.
        auto [mode, amount] = modes.empty() ? std::pair(0, 0) : modes.front();
        // Here the second number of the mode pair is the amount, in ten-thousandths for mode 2:
        // "2_500" at level 4 gives 2000 / 10000 = 0.2. With no pair at all the list still holds
        // one value, 0.
        return {grown(mode, amount, level, 10000)};
    }
    for (size_t i = 0; i < amounts.size(); ++i) {
        // Zero amounts are left out of the result, but the index runs on, so each amount keeps the
        // mode at its own place.
        if (amounts[i].second == 0) continue;
        values.push_back(grown(i < modes.size() ? modes[i].first : 0, amounts[i].second, level, 100));
    }
    return values;
}
