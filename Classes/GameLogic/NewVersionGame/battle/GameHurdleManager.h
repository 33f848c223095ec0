#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

class VHurdle;
struct FLIGHTLEVEL_CONF;
struct VItemData;

// What a stage may drop.
struct RewardItemData {
    const VItemData* item = nullptr;
    int count = 0;
    int chance = 0;  // of 10000
};

// A stage that drops what was asked for.
struct RewardSoulData {
    enum Source { CAMPAIGN = 1, ELSEWHERE = 2 };

    int hurdleId = 0;
    int itemId = 0;  // the item, or the general whose soul it is
    int count = 0;
    std::string mapName;
    std::string hurdleName;
    int mapDifficulty = 0;
    Source source = ELSEWHERE;
};

// How far the player got in the campaign, and what its stages drop.
class GameHurdleManager {
  public:
    static GameHurdleManager* GetHurdleManagerIndance();
    GameHurdleManager();
    ~GameHurdleManager();

    int changes() const { return changes_; }  // grows with every record

    void addPassHurdle(const VHurdle& hurdle);
    // Stages that the server has listed, also those not won yet.
    const std::map<int, VHurdle>& getPassVHurdle() const;
    const VHurdle* getPassVHurdle(int hurdleId) const;
    int getStarNum(int first, int last) const;
    int getCurHurdleId() const;  // the furthest; 0 at the start

    std::vector<RewardItemData> getRewardItemData(int hurdleId) const;
    // Stages whose main reward is that item.
    std::vector<RewardSoulData> getRewardEquipHurdlIdByEquipId(int itemId) const;
    // Stages that are sure to drop that general's soul.
    std::vector<RewardSoulData> getRewardSoulData(int generalId) const;

  private:
    struct Records;
    std::unique_ptr<Records> records_;
    int changes_ = 0;
};
