#pragma once

// The player's standing in a period of the world boss.
struct SpiritData {
    int soulId = 0;  // the period
    int inspireAttAdd = 0, inspireDefAdd = 0;
    int soulCurSoldier = 0, soulTotalSoldier = 0;
    int prepareBattleTime = 0;  // until when the player has to wait, on the server's clock
};

// The world boss, and marks by which screens tell each other what happened.
class SpiritManager {
  public:
    static SpiritManager* getSpiritManager();

    void saveCurData(const SpiritData& data) { data_ = data; }
    SpiritData& getStoredData() { return data_; }
    void recordLastTime(long time) { lastBattleTime_ = time; }
    long getLastTime() const { return lastBattleTime_; }  // of the last battle, 0 for none

    // A period of the boss is running. Shortly before one the boss counts as alive again.
    bool isOpenTime();
    bool isBossAlive() const { return bossAlive_; }
    void setBossAlive(bool alive) { bossAlive_ = alive; }

    bool getActivityReward() const { return activityReward_; }  // some activity has a reward to claim
    void setActivityReward(bool waiting) { activityReward_ = waiting; }

    int m_iSpiritBossSide = 0;        // which of the two bosses was entered last, 1 or 2
    int m_iTownCampaignMark = 0;      // 8: the campaign was opened from the town
    int m_iRecruitHintFlag = 0;       // 1: recruited for gold
    int m_iFourBeastReturnState = 0;  // 1 a four-beast result came, 2 back without one, 3 the stage shows
    int m_iKomingTipState = 0;        // the KongMing marker: 5 on, 7 off, else by time
    int m_iBillboardReturnState = 0;  // 66: the rankings open on the battle tab
    int m_iForgeTipState = 0;         // 5: the prompt for smelting is due
    int m_iFeastEnergyState = 79;     // 79: the energy of this feast is taken; 0: a feast has begun
    int m_iBillboardTabMark = 0;      // 8 a tab of the rankings was opened, 10 they were closed

  private:
    bool findOpenPeriod(long now);

    SpiritData data_;
    long lastBattleTime_ = 0;
    long checkedAt_ = -1;
    bool open_ = false;
    bool bossAlive_ = false;
    bool activityReward_ = false;
};
