// The ruses of the player.
#include "battle/FlightEffect.h"
#include "battle/FlightLogic.h"
#include "battle/FlightScene.h"
#include "battle/FlightSkillManager.h"
#include "battle/WholeNumbers.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "generals/RuseSkills.h"
#include "vo/KqVRoleSkill.pb.h"

namespace {

// Values of data8: whom a ruse is for.
enum Side { FRIENDS = 1, ENEMIES = 2 };

// Level 0 stands for the level recorded for this ruse in RuseSkills; another level is taken as
// given.
int levelOr(int level, int skillId) {
    return level != 0 ? level : RuseSkills::getRuseSkillInfoById(skillId).skilllv();
}

}  // namespace

// Only the first pair of data10 counts, as kind and base, and the base grows by itself with each
// level. For "2_500" at level 3 that is 500 + 500 * 3 = 2000, and kind 2 divides by 10000, giving
// 0.2; kind 1 would give 20. A missing row or another kind gives 0.
float FlightLogic::getRuseSkillNum(int skillId, int level) {
    const RuseSkillNew* row = CLoadXml::GetXml()->getRuseSkillBySkillId(skillId);
    const auto effects = FlightSkillManager::parsePairs(row ? row->data10 : "0");
    if (effects.empty()) return 0;
    const auto [kind, base] = effects.front();
    const auto number = static_cast<float>(base + base * levelOr(level, skillId));
    return kind == 1 ? number / 100 : kind == 2 ? number / 10000 : 0;
}

float FlightLogic::getRuseSkillExtraNum(const RuseSkillNew* row, int level) {
    const auto effects = FlightSkillManager::parsePairs(row ? row->data18 : "0");
    // A null row always leaves here, since "0" parses to no pairs; the use of row further down
    // relies on that.
    if (effects.empty()) return 0;
    const auto [kind, base] = effects.front();
    // Unlike in getRuseSkillNum, every kind but 1 is divided by 10000.
    return static_cast<float>(base + base * levelOr(level, row->data1)) / (kind == 1 ? 100 : 10000);
}

float FlightLogic::getRuseSkillTime(int skillId) {
    const RuseSkillNew* row = CLoadXml::GetXml()->getRuseSkillBySkillId(skillId);
    return row ? static_cast<float>(row->data22) : 0;
}

std::vector<FlightArmy*> FlightLogic::getRuseSkillDirectToTarget(int skillId) const {
    const RuseSkillNew* row = CLoadXml::GetXml()->getRuseSkillBySkillId(skillId);
    if (!row || row->data9 < 1 || row->data9 > 3) return {};
    // For data8 of 1 or 2 both branches agree: 1 passes true and 2 passes false. They differ for
    // other values only, where data9 of 3 passes false and 1 or 2 passes true.
    return getOneLineArmy(row->data9 == 3 ? row->data8 == FRIENDS : row->data8 != ENEMIES);
}

void FlightLogic::doRuseSkill(int skillId) {
    const RuseSkillNew* row = CLoadXml::GetXml()->getRuseSkillBySkillId(skillId);
    if (!row) return;
    // Assigned on every ruse, so using another one withdraws a rescue that is still marked as due.
    rescueDue_ = skillId == reinforcementRuse;
    const float number = getRuseSkillNum(skillId, 0), extra = getRuseSkillExtraNum(row, 0);
    const bool heals = row->data8 == FRIENDS;
    if (auto scene = findScreen<FlightScene>(); scene && !heals) scene->rockScence();
    playBattleSound(heals ? "sounds/SealSound.mp3" : "sounds/ExplosionSound.mp3");
    for (FlightArmy* army : getRuseSkillDirectToTarget(skillId)) {
        // The extra applies only to an army that already carries the debuff named in data17, so
        // the value is worked out for each army anew.
        const float value = number + (row->data17 != 0 && army->hasDeBuff(row->data17) ? extra : 0);
        FlightEffect::create("RuseSkill_" + std::to_string(skillId), army->getArmyCp(), "Animation1", 1,
                             nullptr, 1, 0);
        // A ruse without a number still plays its effect on each target, but changes nothing else.
        if (value <= 0) continue;
        showNumber(army, whole(value), 0, 0, heals, true);
        if (!heals) {
            army->reel(15);
            // Worked out in double, since float cannot hold every large soldier count exactly. The
            // result stops at 0: 300 soldiers hit for 500 leave 0, not -200.
            const double left = static_cast<double>(army->stats.soldiers) - static_cast<double>(value);
            army->stats.soldiers = std::max(whole(left), 0);
        }
        army->progressBloorAction();
    }
}
