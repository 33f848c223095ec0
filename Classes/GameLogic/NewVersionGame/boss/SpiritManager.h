#pragma once
#include <array>

struct SpiritInfo;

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
    static std::array<const SpiritInfo*, 2> periodsOfToday();  // none where the table has none
    bool isBossAlive() const { return bossAlive_; }
    void setBossAlive(bool alive) { bossAlive_ = alive; }
    // Whether the boss of this period is dead, as the player's last battle or the news of others said. The
    // device remembers it; the next boss is another one.
    void setBossKilled(bool killed);
    bool isBossKilled();

    bool getActivityReward() const { return activityReward_; }  // some activity has a reward to claim
    void setActivityReward(bool waiting) { activityReward_ = waiting; }

    // ---- The marks, each with its values; 0 says nothing yet.
    enum BossSide { BOSS_SIDE_FIRST = 1, BOSS_SIDE_SECOND = 2 };
    int m_iSpiritBossSide = 0;  // which of the two bosses was entered last

    enum TownCampaign { CAMPAIGN_FROM_TOWN = 8 };
    int m_iTownCampaignMark = 0;

    enum RecruitHint { RECRUITED_FOR_GOLD = 1 };
    int m_iRecruitHintFlag = 0;

    enum FourBeastReturn { BEAST_RESULT_CAME = 1, BEAST_WITHOUT_RESULT = 2, BEAST_STAGE_SHOWS = 3 };
    int m_iFourBeastReturnState = 0;

    enum KomingTip { KOMING_TIP_ON = 5, KOMING_TIP_OFF = 7, KOMING_TIP_BY_TIME = 10 };
    int m_iKomingTipState = 0;

    enum BillboardReturn { BILLBOARD_AFTER_DUEL = 66, BILLBOARD_SHOWN_AGAIN = 77 };
    int m_iBillboardReturnState = 0;  // after a duel the rankings open on the battle tab

    enum ForgeTip { SMELTING_PROMPT_DUE = 5, SMELTING_PROMPT_DONE = 10 };
    int m_iForgeTipState = 0;

    enum FeastEnergy { FEAST_ENERGY_WAITS = 0, FEAST_ENERGY_TAKEN = 79 };
    int m_iFeastEnergyState = FEAST_ENERGY_TAKEN;

    enum BillboardTab { BILLBOARD_TAB_OPENED = 8, BILLBOARD_CLOSED = 10 };
    int m_iBillboardTabMark = 0;

  private:
    enum BossValue { BOSS_KILLED = 8, BOSS_SURVIVED = 9 };
    bool findOpenPeriod(long now);

    SpiritData data_;
    long lastBattleTime_ = 0;
    long checkedAt_ = -1;
    long openedAt_ = 0;  // the period that runs
    bool open_ = false;
    bool isRising_ = false;  // a period is about to open
    bool bossAlive_ = false;
    bool activityReward_ = false;
};
