#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "KeptRows.h"

// The filter buttons of the generals screen.
enum FilterGenType {
    FILTER_ALL = 0,
    FILTER_RECRUITABLE = 1,
    FILTER_CAMP_2 = 2,
    FILTER_CAMP_3 = 3,
    FILTER_CAMP_4 = 4,
    FILTER_CAMP_1 = 5,
};

// The static tables of the game: read at login, kept for the rest of the run. A row that was handed out stays
// where it is, also when a second login reads the tables again. Keys without a row give nullptr.
class CLoadXml {
  public:
    static CLoadXml* GetXml();

    // Ends the process when the index itself can't be read: without it nothing of the game can be shown. Any
    // other damage costs a line in the log and what is damaged.
    void LoadTablesXml();

    // ---- Rows that belong to stores of their own: Monster, FlightSceneResData, _FlightSkill_, GenStation,
    // SooildStation, ReinforcementData, ArmyRageData (battle), VItemData (bag), GuideData, GuideBossData
    // (guide). The store gets all rows read so far at once and later ones, as at a second login, when they
    // are read.
    template <class Row>
    void sendRowsTo(std::function<void(const Row&)> store) {
        Handover<Row>& handover = tables_.all<Row>();
        handover.store = std::move(store);
        for (const Row& row : std::exchange(handover.waiting, {})) handover.store(row);
    }
    void sendPropertyRowsTo(std::function<void(const AddPropertyData&, int genType)> store);

    // ---- Texts, commands, settings, notices
    const TEXT_DATA* GetTextData(int id) const;
    const MSG_CMD* GetMsgCmdById(int id) const;
    const MSG_CMD* GetMsgCmdByReq(const std::string& request) const;
    const DIRTY_WORD* GetDirtyWord(int number) const;
    // Empty for a name without a value; the reference stays valid.
    const std::string& GetGlobalVariablesConfigt(const std::string& name);
    const std::map<std::string, TEXT_REPLACE_DATA>& GetReplaceTextData() const {
        return all<TEXT_REPLACE_DATA>();
    }
    const BROADCAST* GetBroadcast(int id) const;
    const std::vector<GAMEPLACARD_DATA>& getGamePlacardData() const { return notices_; }
    void Load_187();
    // False when the text is no table; the list then stays as it is.
    bool Load_GameNotice(const std::string& text);

    // ---- Generals and skills
    const S_GEN_EXP* GetGenExp(int level) const;
    const Gen_Quality* getGenQuality(int quality) const { return find<Gen_Quality>(quality); }
    const GEN_ID_CONFIG* GetGenIDConfig(int id) const { return find<GEN_ID_CONFIG>(id); }
    const std::map<int, GEN_ID_CONFIG>& GetGenIDConfigData() const { return all<GEN_ID_CONFIG>(); }
    std::map<int, GEN_ID_CONFIG> GetGenIDConfigDataSort(FilterGenType filter) const;
    // Who knows how many souls of a general the player owns.
    void setSoulCount(std::function<int(int generalId)> soulCount) { soulCount_ = std::move(soulCount); }
    const BUILDING_ID* GetBuildingID(int trainingType) const { return find<BUILDING_ID>(trainingType); }
    std::vector<int> getCurBuildingVec() const;
    int getGenTrainMinLv() const;
    const TRAINING_HALL* GetTrainingHall(int id) const { return find<TRAINING_HALL>(id); }
    const Smriti_Quality_Config* getSmritiQualityConfig(int grade) const {
        return find<Smriti_Quality_Config>(grade);
    }
    const GenAdvanced* getGenAdvancedById(int rank) const { return find<GenAdvanced>(rank); }
    const SkillLevelUp* getSkillUseMoneyByLevel(int level) const { return find<SkillLevelUp>(level); }
    const GenLuck* getGenLuckInfoById(int generalId) const { return find<GenLuck>(generalId); }
    const GenLuckAtt* getGenLuckAttById(int bonusId) const { return find<GenLuckAtt>(bonusId); }
    int getRuseSkillLevelExpById(int level) const;  // -1 when there is no such level
    int getRuseSkillAddToLevel(int exp) const;      // the first level that needs more; -1 above the top
    RuseSkillOpenLevel getRuseSkillOpenInfoById(int id) const;
    const RuseSkillNew* getRuseSkillBySkillId(int id) const { return find<RuseSkillNew>(id); }

    // ---- Campaign
    const MAP_DATA* GetMapData(int id) const;
    const CHECKPOINT_CONF* GetCheckpointConf(int stageId) const;
    const INDEX_BATSCENE* GetIndexBatScene(int sceneId) const { return find<INDEX_BATSCENE>(sceneId); }
    const NEWMAP_DATA* GetNewMapData(int id) const { return find<NEWMAP_DATA>(id); }
    const std::map<int, NEWMAP_DATA>& GetNewMapData() const { return all<NEWMAP_DATA>(); }
    int GetNewMapBuildId(int stageId) const;  // -1 when no chapter holds the stage
    const NEWMAP_DATA* GetNewMapDataForBuildId(int buildId, int difficulty) const;
    int GetMaxHardLv(int buildId) const;
    const FLIGHTLEVEL_CONF* GetFlightLevelData(int stageId) const { return find<FLIGHTLEVEL_CONF>(stageId); }
    const std::map<int, FLIGHTLEVEL_CONF>& GetFlightLevelData() const { return all<FLIGHTLEVEL_CONF>(); }
    const BuildEndText* getBuildEndTextById(int chapter) const { return find<BuildEndText>(chapter); }
    const LevelOpen* getLevelOpenByLevel(int level) const { return find<LevelOpen>(level); }
    const std::map<int, LevelOpen>& getLevelOpenMap() const { return all<LevelOpen>(); }

    // ---- Items and the forge
    const GEM_REMOVE_COST* GetGemRemoveCost(int level) const { return find<GEM_REMOVE_COST>(level); }
    const GEM_ATTR* GetGemAttr(int level) const;
    int GetEquipStrongMoney(int level) const;         // 0 when the level can't be reached
    int getEquipPrice(int quality, int level) const;  // both from 1; 0 outside the table
    const COMBIND_GEM_TOOL* GetCombindGemToolInfo(int itemId) const { return find<COMBIND_GEM_TOOL>(itemId); }
    std::vector<int> GetCombindGemToolList(bool gems) const;
    const COMBIND_EQUIP* GetCombindEquipInfo(int itemId) const { return find<COMBIND_EQUIP>(itemId); }
    std::vector<int> GetCombindEquipList() const;
    const Money* getMoneyInfoById(int kind) const { return find<Money>(kind); }

    // ---- Shops, VIP and lotteries
    const std::map<int, GENERAL_LUCKY_LOTTERY>& GetLuckyLottery() const {
        return all<GENERAL_LUCKY_LOTTERY>();
    }
    const std::map<int, DisStone>& GetDisStone() const { return all<DisStone>(); }
    const std::map<int, GENERAL_LUCKY>& GetLucky() const { return all<GENERAL_LUCKY>(); }
    const std::map<int, CONTINUE_AWARD>& GetContinue() const { return all<CONTINUE_AWARD>(); }
    const Recharge_Type* GetRechargeType(int id) const { return find<Recharge_Type>(id); }
    int GetRechargeTypeSize() const { return size<Recharge_Type>(); }
    const VIP_Package* GetPackageVip(int id) const { return find<VIP_Package>(id); }
    int GetPackageVipSize() const { return size<VIP_Package>(); }
    const VIP_Level* GetVipLevel(int level) const { return find<VIP_Level>(level); }
    int GetVipLevelSize() const { return size<VIP_Level>(); }
    const First_Reward* GetFirstReward(int slot) const { return find<First_Reward>(slot); }
    int GetFirstRewardSize() const { return size<First_Reward>(); }
    const MysteryStoreTable* GetMysteryItemById(int id) const { return find<MysteryStoreTable>(id); }
    const std::map<int, MysteryStoreTable>& GetMysteryStoreTable() const { return all<MysteryStoreTable>(); }
    const MarketTable* getMarketItemById(int id) const { return find<MarketTable>(id); }
    const std::map<int, MarketTable>& getMarketTable() const { return all<MarketTable>(); }
    const ArenaShop* getArenaShopById(int id) const { return find<ArenaShop>(id); }
    const TowerShop* getTowerShopById(int id) const { return find<TowerShop>(id); }
    const std::map<int, StoreRefreshTime>& GetStoreRefreshTime() const { return all<StoreRefreshTime>(); }
    const std::map<int, MarketRefreshTime>& getMarketRefreshTime() const { return all<MarketRefreshTime>(); }
    const std::multimap<int, TownBox>& getTownBoxMap() const { return all<TownBox>(); }
    const TownBox* getTownBoxById(int id) const;
    const std::map<int, KeyWaste>& getKeyWasteMap() const { return all<KeyWaste>(); }
    int getKeyWasteByTime(int opening) const;  // -1 when the table ends before

    // ---- Activities and tasks
    const GENERAL_ACTIVE_AWARD* GetActiveRewardById(int id) const { return find<GENERAL_ACTIVE_AWARD>(id); }
    const std::map<int, GENERAL_ACTIVE_AWARD>& GetActiveReward() const { return all<GENERAL_ACTIVE_AWARD>(); }
    const GENERAL_ACTIVE_TASK* GetActiveTaskById(int id) const { return find<GENERAL_ACTIVE_TASK>(id); }
    const std::map<int, GENERAL_ACTIVE_TASK>& GetActiveTask() const { return all<GENERAL_ACTIVE_TASK>(); }
    const SIGNIN_DATE* GetSignInDate(int day) const { return find<SIGNIN_DATE>(day); }
    int GetSignInSize() const { return size<SIGNIN_DATE>(); }
    const MENTORING_DATE* GetMentoring(int level) const { return find<MENTORING_DATE>(level); }
    const ACHIEVENMENT* GetAchieveMent(int id) const { return find<ACHIEVENMENT>(id); }
    const CHICKEN_DATE* GetChicken(int feast) const { return find<CHICKEN_DATE>(feast); }
    const std::map<int, SacrificeTable>& GetSacTable() const { return all<SacrificeTable>(); }
    const RoleTaskDetail* getRoleTaskById(int id) const { return find<RoleTaskDetail>(id); }
    const AthleticAward* getAthleticAwardById(int rank) const { return find<AthleticAward>(rank); }
    const ContinuousLogin* getContinuousLogin(int day) const { return find<ContinuousLogin>(day); }

    // ---- Guild, world boss, tower, four beasts
    const std::map<int, GuildConfig>& GetGuildConfig() const { return all<GuildConfig>(); }
    const SpiritInfo* getSpiritInfoById(int period) const { return find<SpiritInfo>(period); }
    const std::map<int, SpiritInfo>& getSpiritInfo() const { return all<SpiritInfo>(); }
    const GuildBattle* getGuildBattleById(int stage) const { return find<GuildBattle>(stage); }
    const std::map<int, GuildBattle>& getGuildBattleTable() const { return all<GuildBattle>(); }
    const std::map<int, GuildBattleRegulation>& getGuildBattleRegulation() const {
        return all<GuildBattleRegulation>();
    }
    const FourMatrixInfo* getFourMatrixInfoById(int id) const { return find<FourMatrixInfo>(id); }
    // For beast and difficulty, both from 0: reward item, total count, strength advised, count of stage 1.
    const std::array<int, 4>* getFourBeastsData(int beast, int difficulty) const;
    const FourBigMatrixInfo* getFourBigMatrixInfoById(int beast) const {
        return find<FourBigMatrixInfo>(beast);
    }
    const FourMatrixResetInfo* getFourMatrixResetInfoById(int id) const {
        return find<FourMatrixResetInfo>(id);
    }
    // Battle times that each VIP level may buy.
    const std::vector<int>& getFourBeastBuyTime() const { return derived_.beastPurchases; }
    const std::array<int, 3>* getFourBeastsConversion(int index) const;  // item received, item given, number
    const KongMingISO* GetKongMingData(int wave) const { return find<KongMingISO>(wave); }
    int getKongMingISOMapSize() const { return size<KongMingISO>(); }
    const TowerBoxReview* GetTowerBoxReview(int box) const { return find<TowerBoxReview>(box); }

    // ---- Tables that nothing asks for
    const NPC_DATA* GetNpcData(int id) const;
    const BUILD_ID* GetBuildID(int id) const;
    int GetBuildType(int id) const;
    int GetBuildTypeCount(int type) const;
    std::string GetResPath(int id) const;
    const BUY_GEN_BATTLE* GetBuyGenBattle(int id) const { return find<BUY_GEN_BATTLE>(id); }
    const std::map<int, STORE_TYPE_DATA>& GetStoreTypeData() const { return all<STORE_TYPE_DATA>(); }
    const BATTLE_TIME* GetBattleTime(int type) const;
    const POZHEN_DATA* GetPozhenData(int number) const;
    std::string GetBattleHeadPath(int id) const;
    const PZ_BUYCOUNT_COST* GetPzBuyCountCost(int purchase) const;
    const INDEX_MONSTER* GetIndexMonster(int id) const { return find<INDEX_MONSTER>(id); }

    // ---- Lists in texts: the result replaces what `out` held.
    static void ParseCommaInt(const std::string& text, std::vector<int>& out);
    static void intParseUnderlineInt(const std::string& text, std::vector<int>& out);
    static void ParseCommaString(const std::string& text, std::vector<std::string>& out);

  private:
    template <class Row>
    const Row* find(int key) const {
        return tables_.find<Row>(key);
    }
    template <class Row>
    const Rows<Row>& all() const {
        return tables_.all<Row>();
    }
    template <class Row>
    int size() const {
        return tables_.size<Row>();
    }

    KeptRows tables_;
    DerivedRows derived_;
    std::vector<GAMEPLACARD_DATA> notices_;
    std::function<int(int generalId)> soulCount_;
};
