/*
 * Stores the stages reported for the player and answers what stages drop. The records change
 * through addPassHurdle, while drops are read afresh from the stage table on each request. The
 * drop columns become Drop entries in readDrops, and describe adds the names of stage and map for
 * the searches that go from a reward back to its stages.
 */
#include "battle/GameHurdleManager.h"

#include "core/GameApi.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "items/GameBagManager.h"
#include "vo/KqVHurdle.pb.h"

struct GameHurdleManager::Records {
    std::map<int, VHurdle> hurdles;
};

namespace {

// The chance of a drop that cannot fail.
constexpr int certain = 10000;

struct Drop {
    int id = 0, count = 0, chance = 0;
};

// "1001_2_10000,1002_1_5000", or "0" for nothing.
std::vector<Drop> readDrops(const std::string& text) {
    std::vector<Drop> drops;
    std::vector<int> numbers;
    for (std::string_view entry : cells::split(text, ',')) {
        CLoadXml::intParseUnderlineInt(std::string(entry), numbers);
        // An id of 0 marks "nothing", so a lone "0" gives an empty list.
        if (numbers[0] == 0) continue;
        // Fills missing numbers with 0: {1001, 2} becomes {1001, 2, 0}, a drop with count 2 and
        // chance 0.
        numbers.resize(3);
        drops.push_back({numbers[0], numbers[1], numbers[2]});
    }
    return drops;
}

// A campaign stage gets the name and difficulty of the map whose range data4 to data5, both ends
// included, holds its id. A stage of another kind, or one that no map covers, stays ELSEWHERE with
// a general name and difficulty 0.
RewardSoulData describe(const FLIGHTLEVEL_CONF& stage, const Drop& drop) {
    constexpr int campaignStage = 1, otherStages = 560;
    RewardSoulData source;
    source.hurdleId = stage.data1;
    source.itemId = drop.id;
    source.count = drop.count;
    source.hurdleName = stageName(stage);
    LOG_DEBUG("---Name:%s", stage.data2.c_str());
    if (stage.data23 == campaignStage) {
        for (const auto& [id, map] : CLoadXml::GetXml()->GetNewMapData()) {
            if (stage.data1 < map.data4 || stage.data1 > map.data5) continue;
            source.mapName = map.data2;
            source.mapDifficulty = map.data3;
            source.source = RewardSoulData::CAMPAIGN;
        }
    }
    if (source.source == RewardSoulData::ELSEWHERE) source.mapName = GameApi::GetString(otherStages);
    return source;
}

}  // namespace

GameHurdleManager::GameHurdleManager() : records_(std::make_unique<Records>()) {}
// Defined here because unique_ptr needs the complete Records to delete it, and the header just
// declares that type.
GameHurdleManager::~GameHurdleManager() = default;

GameHurdleManager* GameHurdleManager::GetHurdleManagerIndance() {
    static auto store = new GameHurdleManager;  // outlives every static
    return store;
}

// A record with a known id replaces the old one, and changes_ grows then as well.
void GameHurdleManager::addPassHurdle(const VHurdle& hurdle) {
    records_->hurdles[hurdle.hurdleid()] = hurdle;
    ++changes_;
}

const std::map<int, VHurdle>& GameHurdleManager::getPassVHurdle() const { return records_->hurdles; }

const VHurdle* GameHurdleManager::getPassVHurdle(int hurdleId) const {
    auto found = records_->hurdles.find(hurdleId);
    return found == records_->hurdles.end() ? nullptr : &found->second;
}

// Both ends of the range count, and stages without a record add nothing.
int GameHurdleManager::getStarNum(int first, int last) const {
    int stars = 0;
    for (const auto& [id, hurdle] : records_->hurdles) {
        if (first <= id && id <= last) stars += hurdle.star();
    }
    return stars;
}

int GameHurdleManager::getCurHurdleId() const {
    // The map is sorted by id, so its last entry has the highest one.
    return records_->hurdles.empty() ? 0 : records_->hurdles.rbegin()->first;
}

std::vector<RewardItemData> GameHurdleManager::getRewardItemData(int hurdleId) const {
    std::vector<RewardItemData> rewards;
    const FLIGHTLEVEL_CONF* stage = CLoadXml::GetXml()->GetFlightLevelData(hurdleId);
    if (!stage) return rewards;
    for (const Drop& drop : readDrops(stage->data14)) {
        const VItemData* item = GameBagManager::getIndance()->getOneVItemData(drop.id);
        // Drops whose item is not known are left out, so the item pointer is set in every entry
        // returned.
        if (item) rewards.push_back({item, drop.count, drop.chance});
    }
    return rewards;
}

std::vector<RewardSoulData> GameHurdleManager::getRewardEquipHurdlIdByEquipId(int itemId) const {
    std::vector<RewardSoulData> sources;
    for (const auto& [id, stage] : CLoadXml::GetXml()->GetFlightLevelData()) {
        std::vector<Drop> drops = readDrops(stage.data14);
        // The first drop listed is the main reward. With "1001_2_10000,1002_1_5000" the stage is
        // found for 1001 but not for 1002.
        if (!drops.empty() && drops[0].id == itemId) sources.push_back(describe(stage, drops[0]));
    }
    return sources;
}

std::vector<RewardSoulData> GameHurdleManager::getRewardSoulData(int generalId) const {
    std::vector<RewardSoulData> sources;
    for (const auto& [id, stage] : CLoadXml::GetXml()->GetFlightLevelData()) {
        for (const Drop& drop : readDrops(stage.data26)) {
            // The chance must be exactly 10000; a stage with 9999 is not listed.
            if (drop.id == generalId && drop.chance == certain) sources.push_back(describe(stage, drop));
        }
    }
    return sources;
}
