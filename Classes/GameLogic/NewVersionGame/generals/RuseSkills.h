#pragma once
#include <map>

class VRoleSkill;

// The role's ruse skills, by id: what the battle offers and the ruse-skill screen arranges.
class RuseSkills {
  public:
    static const std::map<int, VRoleSkill>& ruseSkillList();
    static void setRuseSkill(const VRoleSkill& skill);
    static int ruseSkillChanges();  // grows with every change

    // A skill that the role does not have is empty: level 0, in no slot.
    static VRoleSkill getRuseSkillInfoById(int skillId);
    static VRoleSkill getCurrGridSkillId(int slot);  // what the slot holds
    static int getSkillGrid(int skillId);            // the slot it is in, 0 for none
};
