/*
 * Keeps the generals, formation positions and souls in three maps and answers questions about
 * them, combining them with the configuration tables and the bag. The setters store what they are
 * given and raise changes_; shouldGenTipShow compares that counter with the bag's to decide
 * whether its stored answer still holds. Recruiting and raising both rest on isSoulEnough, which
 * picks the price by whether the general is owned. Lists are built anew at each call, either as
 * ids or as pointers into the maps.
 */
#include "generals/GeneralManager.h"

#include <algorithm>
#include <array>

#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/base/Log.h"
#include "generals/WornEquipment.h"
#include "items/GameBagManager.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenPos.pb.h"
#include "vo/KqVGenSoul.pb.h"
#include "vo/KqVSimpleGen.pb.h"

// Defined here so that the header needs only forward declarations of the messages. A std::map does
// not move its entries when others are added, so pointers into it stay good; a soul's pointer ends
// when SetGenSoul erases the entry.
struct GeneralManager::Records {
    std::map<int, VSimpleGen> generals;
    std::map<int, VGeneralPos> positions;
    std::map<int, VGenSoul> souls;
};

namespace {

// Looks up quietly. The public getters log a miss, so code for which a miss is normal calls this
// instead.
template <class Value>
const Value* find(const std::map<int, Value>& values, int key) {
    auto found = values.find(key);
    return found == values.end() ? nullptr : &found->second;
}

}  // namespace

GeneralManager::GeneralManager() : records_(std::make_unique<Records>()) {}
// Has to stand after Records is defined, because unique_ptr needs the complete type to delete it.
GeneralManager::~GeneralManager() = default;

GeneralManager* GeneralManager::getInstance() {
    static GeneralManager* store = [] {
        auto created = new GeneralManager;  // outlives every static
        // The callback holds the pointer itself: calling getInstance() here would enter the
        // static's initialisation again.
        CLoadXml::GetXml()->setSoulCount([=](int generalId) { return created->soulCount(generalId); });
        return created;
    }();
    return store;
}

// ---- Owned generals

const std::map<int, VSimpleGen>& GeneralManager::GetSimpleGenMap() const { return records_->generals; }
int GeneralManager::GetSimpleGenMapSize() const { return static_cast<int>(records_->generals.size()); }

const VSimpleGen* GeneralManager::GetSimpleGen(int generalId) const {
    const VSimpleGen* general = find(records_->generals, generalId);
    if (!general)
        LOG_DEBUG("<----- GeneralManager::GetSimpleGen(int iGenID = %d) return NULL ----->", generalId);
    return general;
}

void GeneralManager::SetSimpleGen(const VSimpleGen& general) {
    // Ids therefore start at 1, which lets an id of 0 stand for no general in the formation.
    if (general.genid() < 1) return;
    records_->generals[general.genid()] = general;
    ++changes_;
}

// Converts only and stores nothing; the result reaches the map when it is passed to SetSimpleGen.
VSimpleGen GeneralManager::genInforToSimpleGen(const VGenInfo& info) {
    VSimpleGen general;
    general.set_genid(info.genid());
    general.set_level(info.level());
    general.set_exp(info.exp());
    general.set_nextlevelupexp(info.nextlevelneedexp());
    general.set_quality(info.quality());
    general.set_generaladvance(info.generaladvance());
    *general.mutable_wearitemlist() = info.wearitemlist();
    *general.mutable_vtraininglist() = info.vtraininglist();
    return general;
}

void GeneralManager::updateSimpleGenTraining(int generalId, const VTraining& training) {
    auto general = records_->generals.find(generalId);
    if (general == records_->generals.end()) return;
    auto& trainings = *general->second.mutable_vtraininglist();
    // Entries are matched by trainingtype. When none matches, nothing is added and changes_ stays
    // as it is.
    auto same = std::ranges::find(trainings, training.trainingtype(), &VTraining::trainingtype);
    if (same == trainings.end()) return;
    *same = training;
    ++changes_;
}

// ---- Formation

const std::map<int, VGeneralPos>& GeneralManager::GetGenPosMap() const { return records_->positions; }
int GeneralManager::GetGenPosMapSize() const { return static_cast<int>(records_->positions.size()); }

// A position with general id 0 is empty but still has an entry, so this can be less than
// GetGenPosMapSize.
int GeneralManager::GetGenPosMapExistSize() const {
    return static_cast<int>(std::ranges::count_if(
        records_->positions, [](const auto& entry) { return entry.second.genid() != 0; }));
}

const VGeneralPos* GeneralManager::GetGenPos(int position) const {
    const VGeneralPos* taken = find(records_->positions, position);
    if (!taken) LOG_DEBUG("<----- GeneralManager::GetGenPos(int iPos = %d) return NULL ----->", position);
    return taken;
}

void GeneralManager::SetGenPos(const VGeneralPos& position) {
    records_->positions[position.pos()] = position;
    ++changes_;
}

// Adds to the caller's map without clearing it. Empty positions, and those whose general is not
// among the owned ones, are passed over.
void GeneralManager::getRecruitGenOnPos(std::map<int, VSimpleGen>& generals) const {
    for (int position = 1; position <= 5; ++position) {
        const VGeneralPos* taken = find(records_->positions, position);
        const VSimpleGen* general = taken ? find(records_->generals, taken->genid()) : nullptr;
        if (general) generals[taken->genid()] = *general;
    }
}

// ---- Souls

const std::map<int, VGenSoul>& GeneralManager::GetGenSoulMap() const { return records_->souls; }
int GeneralManager::GetGenSoulMapSize() const { return static_cast<int>(records_->souls.size()); }

const VGenSoul* GeneralManager::GetGenSoul(int generalId) const {
    const VGenSoul* soul = find(records_->souls, generalId);
    if (!soul) LOG_DEBUG("<----- GeneralManager::GetGenSoul(int iGenID = %d) return NULL ----->", generalId);
    return soul;
}

int GeneralManager::soulCount(int generalId) const {
    const VGenSoul* soul = find(records_->souls, generalId);
    return soul ? soul->num() : 0;
}

void GeneralManager::SetGenSoul(const VGenSoul& soul) {
    // A total below 1 removes the entry, so the map holds no empty soul records and soulCount
    // gives 0 for an absent one.
    if (soul.num() < 1) {
        records_->souls.erase(soul.genid());
    } else {
        records_->souls[soul.genid()] = soul;
    }
    ++changes_;
}

void GeneralManager::SetGenSoulEx(const VGenSoul& soul) {
    auto held = records_->souls.find(soul.genid());
    if (soul.num() < 1 || held == records_->souls.end()) return SetGenSoul(soul);
    // Holding 7 and gaining 3 makes 10. For a general without an entry the gain is the whole
    // total, which SetGenSoul stores above.
    held->second.set_num(held->second.num() + soul.num());
    ++changes_;
}

int GeneralManager::soulsToNextGrade(int generalId) const {
    const VSimpleGen* general = find(records_->generals, generalId);
    const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    // data23 is the quality at which raising ends, so a general that has reached it needs no more
    // souls.
    if (!general || !config || general->quality() == config->data23) return 0;
    const Smriti_Quality_Config* grade = CLoadXml::GetXml()->getSmritiQualityConfig(general->quality());
    // The product is taken before the whole-number division, which drops the remainder: data14 of
    // 5 and data3 of 15 give 75 / 10 = 7. Dividing first would lose more.
    return grade ? std::max(0, config->data14 * grade->data3 / 10) : 0;
}

bool GeneralManager::isSoulEnough(int generalId) const {
    if (records_->generals.contains(generalId)) {
        int need = soulsToNextGrade(generalId);
        // A need of 0 means that there is nothing to raise; without the first test, any number of
        // souls would count as enough.
        return need > 0 && soulCount(generalId) >= need;
    }
    const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return config && soulCount(generalId) >= config->data10;
}

// ---- Lists

std::map<int, const VSimpleGen*> GeneralManager::GetSimpleGenSort(int filter) const {
    auto passes = [&](int generalId) {
        if (filter == FILTER_ALL || filter == FILTER_RECRUITABLE) return true;
        // The camp filters run from FILTER_CAMP_2 to FILTER_CAMP_1. They equal the camp number
        // except for FILTER_CAMP_1, which comes last and is turned into 1 below.
        if (filter < FILTER_CAMP_2 || filter > FILTER_CAMP_1) return false;
        const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(generalId);
        return config && config->data19 == (filter == FILTER_CAMP_1 ? 1 : filter);
    };
    std::map<int, const VSimpleGen*> generals;
    for (const auto& [id, general] : records_->generals) {
        // The ids come in ascending order, so the hint at the end is right each time and spares a
        // search. The pointers lead into the manager's own records.
        if (passes(id)) generals.emplace_hint(generals.end(), id, &general);
    }
    return generals;
}

std::vector<int> GeneralManager::getGenIdsByCamp(int camp, int minLevel) const {
    std::vector<int> ids;
    for (const auto& [id, general] : records_->generals) {
        const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(id);
        if (general.level() >= minLevel && config && config->data19 == camp) ids.push_back(id);
    }
    std::ranges::sort(ids, [this](int id, int other) { return comesBefore(id, other); });
    return ids;
}

bool GeneralManager::comesBefore(int generalId, int otherId) const {
    const VSimpleGen* general = find(records_->generals, generalId);
    const VSimpleGen* other = find(records_->generals, otherId);
    if (!general || !other) return generalId > otherId;
    // Arrays compare element by element, so a later value counts only when the earlier ones are
    // equal: level 30 with quality 4 comes before level 30 with quality 3, but after level 31 with
    // quality 1. Ids differ, so two owned generals never tie.
    auto rank = [](const VSimpleGen& one) { return std::array{one.level(), one.quality(), one.genid()}; };
    return rank(*general) > rank(*other);
}

bool CompareGetGenById(int generalId, int otherId) {
    return GeneralManager::getInstance()->comesBefore(generalId, otherId);
}

// Both pointers must be valid, as they are read without a test.
bool CompareGetGen(const VSimpleGen* general, const VSimpleGen* other) {
    auto rank = [](const VSimpleGen& one) {
        return std::array{one.level(), one.quality(), one.generaladvance(), one.genid()};
    };
    return rank(*general) > rank(*other);
}

// ---- The marker on the generals button

bool GeneralManager::shouldGenTipShow() const {
    // Both only grow, so that their sum tells when either did.
    int now = changes_ + GameBagManager::getIndance()->changes();
    // tipDecidedAt_ starts at -1, which no sum of the counters equals at first, so the first call
    // decides. If the counters go from 4 and 9 to 4 and 10, the sum moves from 13 to 14 and the
    // answer is worked out once more, however many calls follow.
    if (now != tipDecidedAt_) {
        tipDecidedAt_ = now;
        tip_ = hasReasonForTip();
    }
    return tip_;
}

bool GeneralManager::hasReasonForTip() const {
    // Goes through the configured generals, not just the owned ones, since one that is not owned
    // may be ready to recruit. The bag is searched only for owned generals whose souls do not
    // suffice.
    return std::ranges::any_of(CLoadXml::GetXml()->GetGenIDConfigData(), [this](const auto& entry) {
        if (isSoulEnough(entry.first)) return true;
        const VSimpleGen* general = find(records_->generals, entry.first);
        return general && couldWearMore(*general, entry.second.data4);
    });
}

bool GeneralManager::couldWearMore(const VSimpleGen& general, int generalType) const {
    const GameBagManager& bag = *GameBagManager::getIndance();
    for (int slot = 1; slot <= worn::slots; ++slot) {
        // Only an empty slot counts; a better item for a filled slot gives no reason for the
        // marker.
        if (!worn::inSlot(general, slot) && !bag.getEquiItemFromBag(slot, generalType).empty()) return true;
    }
    return false;
}
