// Who aims at whom.
#include <algorithm>
#include <map>

#include "battle/FlightLogic.h"
#include "battle/FlightSkillManager.h"
#include "engine/base/Random.h"

namespace {

// Values of data7 in a skill row, matched by the switch in getSkillDirectToTarget. They count up
// from CURRENT = 1 to MEN = 12, so a new kind inserted in the middle would shift the meaning of
// the rows after it.
enum TargetKind {
    CURRENT = 1,
    WHOLE_SIDE,
    NEAREST_FOUR,
    WEAKEST,
    ANYONE,
    FARTHEST,
    SELF,
    SAME_TYPE,
    BLADES,
    HEALTHY,
    ANY_THREE,
    MEN,
};

// Skills are aimed only at units that came with an army and still stand.
bool isCandidate(const FlightArmy* army) {
    // The null test comes first, so empty places of armies_ can be passed in as they are.
    return army && army->isStanding() && army->kind() != ARMY_REINFORCEMENT && army->kind() != ARMY_PHANTOM;
}

bool isHealthy(const FlightArmy* army) { return army->stats.soldiers >= army->stats.maxSoldiers / 2; }

// Units of the other side from phantomSlot on are not counted here.
bool isEnemySlot(const FlightArmy* army) { return !army->isOwnSide() && army->slot() < phantomSlot; }

bool isMaleTarget(const FlightArmy* army) {
    return army->isMale() || army->unitId() > 99 || !army->hasOwnArt();
}

// Turns "nobody" into an empty list, so that no caller finds a null entry in a list of targets.
std::vector<FlightArmy*> listOf(FlightArmy* army) {
    return army ? std::vector<FlightArmy*>{army} : std::vector<FlightArmy*>{};
}

// Drops random units until three are left; five units lose two. The rest keep their order, and a
// line of three or fewer comes back whole.
std::vector<FlightArmy*> anyThree(std::vector<FlightArmy*> line) {
    while (line.size() > 3) line.erase(line.begin() + engine::randomOn(0, static_cast<int>(line.size()) - 1));
    return line;
}

}  // namespace

// Picks the nearest unit the army may strike and stores it as the army's target. When none is
// found the result is null and the stored target stays as it was.
FlightArmy* FlightLogic::searchTarget(FlightArmy* army) {
    const bool confused = army->hasDeBuff(DEBUFF_CONFUSED);
    // A confused unit looks among its own side, so it needs somebody there besides itself.
    if (confused && getOneLineArmy(army->isFriend()).size() < 2) return nullptr;

    FlightArmy* best = nullptr;
    // 0 means that no distance has been taken yet, which lets the first eligible unit through the
    // comparison below.
    float shortest = 0;
    for (const auto& other : armies_) {
        if (!other) continue;
        const bool isPhantom = other->kind() == ARMY_PHANTOM;
        if (confused) {
            if (!army->isFriend() && !isEnemySlot(other)) continue;
        } else {
            if (!other->isAlive() || (army->isFriend() && other->isFriend())) continue;
            // Two units of the enemy's slots do not fight each other unless the attacker is
            // confused.
            if (isEnemySlot(army) && isEnemySlot(other)) continue;
        }
        const float distance = army->getArmyAistance(other);
        if (isPhantom && isEnemySlot(army)) best = other;  // it draws the enemy's blows
        // Phantoms leave before their distance is recorded, so they do not compete by distance. Of
        // two units equally far away the earlier one stays.
        if (isPhantom || other == army || (shortest != 0 && shortest <= distance)) continue;
        if (other->kind() == ARMY_REINFORCEMENT && confused) continue;
        best = other;
        shortest = distance;
    }
    if (best) army->setTarget(best);
    return best;
}

// Turns the skill row of unitId into the units it hits, as seen from the caster. A missing row, an
// empty caster slot or a field without any candidate gives an empty list. For CURRENT the call
// also changes the caster's target, since it goes through searchTarget.
std::vector<FlightArmy*> FlightLogic::getSkillDirectToTarget(int casterSlot, int unitId) {
    const _FlightSkill_* row = FlightSkillManager::getFlightSkillManager()->getFlightSkillData(unitId);
    FlightArmy* caster = getArmyByPosId(casterSlot);
    const auto first = std::ranges::find_if(armies_, [](auto& army) { return isCandidate(army); });
    if (!row || !caster || first == armies_.end()) return {};

    const bool ownSide = caster->isFriend();
    const bool aimedSide = row->data6 == OWN_SIDE ? ownSide : !ownSide;
    // With any other value of data6, the kinds that gather by all() find nobody, and WEAKEST falls
    // back to the first candidate.
    const bool hasSide = row->data6 == OWN_SIDE || row->data6 == OPPOSING_SIDE;
    // Gathers the candidates of the aimed side that pass the test, in the order of armies_.
    auto all = [&](auto test) {
        std::vector<FlightArmy*> found;
        for (const auto& army : armies_) {
            if (hasSide && isCandidate(army) && army->isOwnSide() == aimedSide && test(army.get())) {
                found.push_back(army);
            }
        }
        return found;
    };
    switch (row->data7) {
        case CURRENT:
            // The stored target is just a condition here; whom the skill hits is searched anew.
            return isCandidate(caster) && caster->target() ? listOf(searchTarget(caster))
                                                           : std::vector<FlightArmy*>{};
        case WHOLE_SIDE: return all([](FlightArmy*) { return true; });
        // 3 yields up to four units, because getNearArmyByCount stops once it holds more than
        // count.
        case NEAREST_FOUR: return getNearArmyByCount(caster, 3);
        case WEAKEST: return listOf(hasSide ? getMinSolderArmy(aimedSide) : first->get());
        // ANYONE and ANY_THREE take the side opposite the caster, whatever data6 says.
        case ANYONE: return listOf(getRandomArmy(!ownSide));
        case FARTHEST: return listOf(getLastInTeamArmy(caster));
        case SELF: return {caster};
        case SAME_TYPE:
            return all([&](FlightArmy* army) { return army->soldierType() == caster->soldierType(); });
        case BLADES: return all([](FlightArmy* army) { return army->soldierType() == 3; });
        case HEALTHY: return all(isHealthy);
        case ANY_THREE: return anyThree(getOneLineArmy(!ownSide));
        case MEN: return all(isMaleTarget);
        default: return {};
    }
}

// The candidate with the fewest soldiers on that side, the earliest one among equals, or null when
// the side has no candidate.
FlightArmy* FlightLogic::getMinSolderArmy(bool ownSide) const {
    FlightArmy* weakest = nullptr;
    for (const auto& army : armies_) {
        if (!isCandidate(army) || army->isOwnSide() != ownSide) continue;
        if (!weakest || army->stats.soldiers < weakest->stats.soldiers) weakest = army;
    }
    return weakest;
}

FlightArmy* FlightLogic::getRandomArmy(bool ownSide) const {
    const auto line = getOneLineArmy(ownSide);
    // Without this an empty line would ask for a random index between 0 and -1.
    if (line.empty()) return nullptr;
    return line[static_cast<size_t>(engine::randomOn(0, static_cast<int>(line.size()) - 1))];
}

FlightArmy* FlightLogic::getLastInTeamArmy(const FlightArmy* army) const {
    FlightArmy* farthest = nullptr;
    int longest = 0;
    for (const auto& other : armies_) {
        if (!other || other->isFriend() == army->isFriend()) continue;
        const int distance = static_cast<int>(army->getArmyAistance(other));
        // Distances are compared as whole numbers, and a tie goes to the later unit: 120.9 and
        // 120.2 both count as 120.
        if (farthest && distance < longest) continue;
        farthest = other;
        longest = distance;
    }
    return farthest;
}

std::vector<FlightArmy*> FlightLogic::getNearArmyByCount(const FlightArmy* army, int count) const {
    std::map<int, FlightArmy*> byDistance;
    for (const auto& other : armies_) {
        if (!other || other->isFriend() == army->isFriend() || !other->isAlive()) continue;
        byDistance[static_cast<int>(army->getArmyAistance(other))] = other;
    }
    std::vector<FlightArmy*> nearest;
    for (auto [distance, other] : byDistance) {
        // Tested before the unit is added, so a count of 3 lets a fourth one in.
        if (static_cast<int>(nearest.size()) > count) break;
        nearest.push_back(other);
    }
    // The map gave them by distance; callers get them by slot.
    std::ranges::sort(nearest, {}, &FlightArmy::slot);
    return nearest;
}

// ---- What some skills wait for

template <class Test>
bool FlightLogic::hasStanding(bool ownSide, Test test) const {
    // Null is tested here as well, because the side is asked before isCandidate runs.
    return std::ranges::any_of(armies_, [&](auto& army) {
        return army && army->isOwnSide() == ownSide && isCandidate(army) && test(army.get());
    });
}

bool FlightLogic::hasDaoArmy(bool ownSide) const {
    return hasStanding(ownSide, [](FlightArmy* army) { return army->soldierType() == 3; });
}

// On the enemy's side a unit id over 99 also counts as a man; on the player's own side isMale()
// alone decides.
bool FlightLogic::hasManArmy(bool ownSide) const {
    return hasStanding(ownSide,
                       [&](FlightArmy* army) { return army->isMale() || (!ownSide && army->unitId() > 99); });
}

// True when a standing unit of the asked side still has at least half of its soldiers. The
// parameter is turned round because hasStanding expects true for the player's own side.
bool FlightLogic::hasMaxFiftyBloodArmy(bool enemySide) const { return hasStanding(!enemySide, isHealthy); }
