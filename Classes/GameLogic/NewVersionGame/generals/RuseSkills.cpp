/*
 * Keeps the role's ruse skills in one store for the whole program, created on first use. A counter
 * rises with each write, so a caller that remembers it can tell whether to read again.
 */
#include "generals/RuseSkills.h"

#include "vo/KqVRoleSkill.pb.h"

namespace {

struct Owned {
    std::map<int, VRoleSkill> skills;
    int changes = 0;
};

Owned& owned() {
    static auto store = new Owned;  // outlives every static
    return *store;
}

}  // namespace

const std::map<int, VRoleSkill>& RuseSkills::ruseSkillList() { return owned().skills; }
int RuseSkills::ruseSkillChanges() { return owned().changes; }

void RuseSkills::setRuseSkill(const VRoleSkill& skill) {
    // Replaces the skill as a whole; another skill that claims the same slot is left as it is.
    owned().skills[skill.skillid()] = skill;
    ++owned().changes;
}

VRoleSkill RuseSkills::getRuseSkillInfoById(int skillId) {
    auto found = owned().skills.find(skillId);
    return found == owned().skills.end() ? VRoleSkill() : found->second;
}

VRoleSkill RuseSkills::getCurrGridSkillId(int slot) {
    // When two skills claim a slot, the one with the higher id has it.
    VRoleSkill inSlot;
    // The map runs by ascending id, so the last match stays.
    for (const auto& [id, skill] : owned().skills) {
        if (skill.skillgirdindex() == slot) inSlot = skill;
    }
    return inSlot;
}

int RuseSkills::getSkillGrid(int skillId) { return getRuseSkillInfoById(skillId).skillgirdindex(); }
