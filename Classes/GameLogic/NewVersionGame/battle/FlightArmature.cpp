/*
 * Registers the animation files that units and ruse skills need and removes them when the object
 * is destroyed. The loaders for units and ruse skills only build paths; each path ends in
 * loadArmature(path), which keeps the list that the destructor works through.
 */
#include "battle/FlightArmature.h"

#include <algorithm>

#include "battle/FlightSkillManager.h"
#include "engine/base/Log.h"
#include "generals/RuseSkills.h"
#include "vo/KqVRoleSkill.pb.h"

FlightArmature::~FlightArmature() {
    for (const std::string& path : paths_) engine::animations::remove(path);
}

bool FlightArmature::isExitArmatureRes(const std::string& path) const {
    return std::ranges::find(paths_, path) != paths_.end();
}

void FlightArmature::loadArmature(const std::string& path) {
    // Units of one soldier type ask for the same files. Stopping here keeps one add for one
    // remove.
    if (isExitArmatureRes(path)) return;
    paths_.push_back(path);
    LOG_DEBUG("--------LoadArmatrue path = %s----------", path.c_str());
    engine::animations::add(path);
    LOG_DEBUG("--------LoadArmatrueEnd----------");
}

void FlightArmature::loadArmature(int id, _FlightArmy_Type_ kind) {
    // In a folder of its own, named like the file.
    auto load = [&](const std::string& folder, const std::string& name) {
        // "Ani/Amy2/" and "soldier3" become "Ani/Amy2/soldier3/soldier3.ExportJson".
        loadArmature(folder + name + "/" + name + ".ExportJson");
    };
    const ArmyRow row = ArmyRow::of(id, kind);
    const std::string type = std::to_string(row.soldierType);
    if (row.armature != "0") load("Ani/Amy2/", row.armature);
    load("Ani/Amy2/", "soldier" + type);
    load("Ani/Effect2/", "HitEffect_" + type);
    if (row.soldierType == 5) {
        loadArmature("Ani/Effect2/attackEffect_5/attack_pao_big.ExportJson");
        loadArmature("Ani/Effect2/attackEffect_5/attack_pao_small.ExportJson");
    }
    load("Ani/Amy2/", "shadow");

    const _FlightSkill_* skill = FlightSkillManager::getFlightSkillManager()->getFlightSkillData(row.skillId);
    // A unit whose skill has no data needs no skill files. A "0" in either field skips that
    // animation; otherwise skill 12 loads Skill_12_Before and Skill_12_Over from the folder
    // Skill_12.
    if (skill) {
        const std::string name = "Skill_" + std::to_string(row.skillId);
        if (skill->data18 != "0") load("Ani/Skill/" + name + "/", name + "_Before");
        if (skill->data19 != "0") load("Ani/Skill/" + name + "/", name + "_Over");
    }
}

void FlightArmature::loadRuseSkills() {
    for (const auto& [id, skill] : RuseSkills::ruseSkillList()) {
        // Skills with index 0 are left out.
        if (skill.skillgirdindex() == 0) continue;
        const std::string name = "RuseSkill_" + std::to_string(id);
        loadArmature("Ani/RuseSkill/" + name + "/" + name + ".ExportJson");
    }
    loadArmature("Ani/RuseSkill/RuseSkillName/ruseSkillBg.ExportJson");
}
