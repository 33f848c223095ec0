// Which lasting effects a unit carries, and how its own skill lays them on others.
#include <algorithm>

#include "battle/FlightArmy.h"
#include "battle/FlightLogic.h"
#include "battle/FlightMSG.h"
#include "battle/FlightSkillManager.h"
#include "battle/SkillBuff.h"
#include "data/BattleRows.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"

namespace {

constexpr int leavesNoDebuff = 28;  // a skill
constexpr int ruseThatSilences = 2;

// The arrays have one place for each army slot. The index is the slot of the caster and the value
// the id of the effect, with 0 for none, so one caster can have one buff and one debuff on a unit
// at a time.
bool has(const std::array<int, std::tuple_size_v<Armies>>& effects, int id) {
    return std::ranges::find(effects, id) != effects.end();
}

}  // namespace

bool FlightArmy::hasBuff(int id) const { return has(buffs_, id); }
bool FlightArmy::hasDeBuff(int id) const { return has(debuffs_, id); }

// Asks for the effect, not for the points left in shield. A unit with no points left still counts
// as shielded until the effect itself ends.
bool FlightArmy::isShielded() const { return hasBuff(BUFF_SHIELD) || hasBuff(BUFF_GUARD); }

bool FlightArmy::isHeld() const {
    return hasDeBuff(DEBUFF_STUNNED) || hasDeBuff(DEBUFF_ASLEEP) || hasDeBuff(DEBUFF_BOUND) ||
           hasDeBuff(DEBUFF_FROZEN);
}

// Whoever is held is silenced too, but not the other way round. Both isSkillWanted and startSkill
// ask, since the effect may arrive between them.
bool FlightArmy::isSilenced() const {
    return isHeld() || hasDeBuff(DEBUFF_TRAPPED) || hasDeBuff(DEBUFF_SILENCED) ||
           hasRuseSkillBuffType(ruseThatSilences);
}

bool FlightArmy::isMale() const {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(unitId_);
    // A unit without a row among the generals counts as not male.
    return general && general->data24 == 1;
}

bool FlightArmy::hasMissDebuff(const std::string& list, int id) {
    std::vector<int> ids;
    // Compares whole numbers, so that 2 isn't found inside 12.
    CLoadXml::ParseCommaInt(list, ids);
    return std::ranges::find(ids, id) != ids.end();
}

// Works on the skillTargets_ of this unit, so it has to be called on the caster after startSkill
// has filled them.
void FlightArmy::addSkillBuff(int casterSlot, int unitId) {
    const _FlightSkill_* row = FlightSkillManager::getFlightSkillManager()->getFlightSkillData(unitId);
    if (!row) return;
    const bool againstBoss = FlightMSG::getFlightMSGIndance()->battleMode == BATTLE_WORLD_BOSS;
    const auto from = static_cast<size_t>(casterSlot);
    for (int slot : skillTargets_) {
        FlightArmy* army = battle_->getArmyByPosId(slot);
        // A unit still carrying this caster's buff is passed over altogether, for the debuff as
        // well. The phantom takes no effects.
        if (!army || slot == phantomSlot || army->buffs_[from] != 0) continue;
        // The id is entered only if the effect could be created. Otherwise the unit would carry an
        // id with no effect behind it to end it.
        if (row->data8 != BUFF_NONE && SkillBuff::create(casterSlot, unitId, slot, true)) {
            army->setSkillBuff(casterSlot, row->data8);
            army->sortBuffBoxItem();
        }
        if (row->data13 == DEBUFF_NONE || army->skillMark) continue;
        if (againstBoss && army->kind_ == ARMY_MONSTER && hasMissDebuff(army->extraText_, unitId)) return;
        if (row->data1 != leavesNoDebuff && SkillBuff::create(casterSlot, unitId, slot, false)) {
            army->setSkillDeBuff(casterSlot, row->data13);
            army->sortBuffBoxItem();
        }
    }
}

// Centres the row of icons on its node. With icons 40 wide, three start at -40 and four at -60.
// The count comes from the ids, so they have to be entered before this is called. A single icon is
// left where it is.
void FlightArmy::sortBuffBoxItem() {
    const auto isLaid = [](int id) { return id != 0; };
    const auto count = std::ranges::count_if(buffs_, isLaid) + std::ranges::count_if(debuffs_, isLaid);
    if (count == 1) return;
    float first = 0;
    int place = 0;
    for (engine::Node* icon : buffIcons_->children()) {
        const float width = icon->size().width;
        if (place == 0) {
            first = count % 2 ? -static_cast<float>((count - 1) / 2) * width
                              : -(static_cast<float>(count / 2) - 0.5f) * width;
            icon->setPosition(first, 0);
        } else {
            icon->setPosition(first + static_cast<float>(place) * width - 1, 0);
        }
        ++place;
    }
}
