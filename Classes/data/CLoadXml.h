#pragma once
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/GlobalVariablesKeys.h"
#include "data/RowNames.h"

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
    CLoadXml();
    ~CLoadXml();
    static CLoadXml* GetXml();

    // Ends the process when the index itself can't be read: without it nothing of the game can be shown. Any
    // other damage costs a line in the log and what is damaged.
    void LoadTablesXml();

    // ---- Rows that belong to stores of their own: Monster, FlightSceneResData, _FlightSkill_, GenStation,
    // SooildStation, ReinforcementData, ArmyRageData (battle), VItemData (bag), GuideData, GuideBossData
    // (guide). The store gets all rows read so far at once and later ones, as at a second login, when they
    // are read.
    template <class Row>
    void sendRowsTo(std::function<void(const Row&)> store);
    void sendPropertyRowsTo(std::function<void(const AddPropertyData&, int genType)> store);

    // ---- Texts, commands, settings, notices
    const TEXT_DATA* GetTextData(int id) const;
    const MSG_CMD* GetMsgCmdById(int id) const;
    const MSG_CMD* GetMsgCmdByReq(const std::string& request) const;
    const DIRTY_WORD* GetDirtyWord(int number) const;
    // Empty for a name without a value; the reference stays valid.
    const std::string& GetGlobalVariablesConfigt(SettingName name);
    const std::map<std::string, TEXT_REPLACE_DATA>& GetReplaceTextData() const;
    const BROADCAST* GetBroadcast(int id) const;
    const std::vector<GAMEPLACARD_DATA>& getGamePlacardData() const;
    void Load_187();
    // False when the text is no table; the list then stays as it is.
    bool Load_GameNotice(const std::string& text);

    // ---- Generals and skills
    const S_GEN_EXP* GetGenExp(int level) const;
    const Gen_Quality* getGenQuality(int quality) const;
    const GEN_ID_CONFIG* GetGenIDConfig(int id) const;
    const std::map<int, GEN_ID_CONFIG>& GetGenIDConfigData() const;
    std::map<int, GEN_ID_CONFIG> GetGenIDConfigDataSort(FilterGenType filter) const;
    // Who knows how many souls of a general the player owns.
    void setSoulCount(std::function<int(int generalId)> soulCount) { soulCount_ = std::move(soulCount); }
    const BUILDING_ID* GetBuildingID(int trainingType) const;
    std::vector<int> getCurBuildingVec() const;
    int getGenTrainMinLv() const;
    const TRAINING_HALL* GetTrainingHall(int id) const;
    const Smriti_Quality_Config* getSmritiQualityConfig(int grade) const;
    const GenAdvanced* getGenAdvancedById(int rank) const;
    const SkillLevelUp* getSkillUseMoneyByLevel(int level) const;
    const GenLuck* getGenLuckInfoById(int generalId) const;
    const GenLuckAtt* getGenLuckAttById(int bonusId) const;
    int getRuseSkillLevelExpById(int level) const;  // -1 when there is no such level
    int getRuseSkillAddToLevel(int exp) const;      // the first level that needs more; -1 above the top
    RuseSkillOpenLevel getRuseSkillOpenInfoById(int id) const;
    const RuseSkillNew* getRuseSkillBySkillId(int id) const;

    // ---- Campaign
    const MAP_DATA* GetMapData(int id) const;
    const CHECKPOINT_CONF* GetCheckpointConf(int stageId) const;
    const INDEX_BATSCENE* GetIndexBatScene(int sceneId) const;
    const NEWMAP_DATA* GetNewMapData(int id) const;
    const std::map<int, NEWMAP_DATA>& GetNewMapData() const;
    int GetNewMapBuildId(int stageId) const;  // -1 when no chapter holds the stage
    const NEWMAP_DATA* GetNewMapDataForBuildId(int buildId, int difficulty) const;
    int GetMaxHardLv(int buildId) const;
    const FLIGHTLEVEL_CONF* GetFlightLevelData(int stageId) const;
    const std::map<int, FLIGHTLEVEL_CONF>& GetFlightLevelData() const;
    const BuildEndText* getBuildEndTextById(int chapter) const;
    const LevelOpen* getLevelOpenByLevel(int level) const;
    const std::map<int, LevelOpen>& getLevelOpenMap() const;

    // ---- Items and the forge
    const GEM_REMOVE_COST* GetGemRemoveCost(int level) const;
    const GEM_ATTR* GetGemAttr(int level) const;
    int GetEquipStrongMoney(int level) const;         // 0 when the level can't be reached
    int getEquipPrice(int quality, int level) const;  // both from 1; 0 outside the table
    const COMBIND_GEM_TOOL* GetCombindGemToolInfo(int itemId) const;
    std::vector<int> GetCombindGemToolList(bool gems) const;
    const COMBIND_EQUIP* GetCombindEquipInfo(int itemId) const;
    std::vector<int> GetCombindEquipList() const;
    const Money* getMoneyInfoById(int kind) const;

    // ---- Shops, VIP and lotteries
    const std::map<int, GENERAL_LUCKY_LOTTERY>& GetLuckyLottery() const;
    const std::map<int, DisStone>& GetDisStone() const;
    const std::map<int, GENERAL_LUCKY>& GetLucky() const;
    const std::map<int, CONTINUE_AWARD>& GetContinue() const;
    const Recharge_Type* GetRechargeType(int id) const;
    int GetRechargeTypeSize() const;
    const VIP_Package* GetPackageVip(int id) const;
    int GetPackageVipSize() const;
    const VIP_Level* GetVipLevel(int level) const;
    int GetVipLevelSize() const;
    const First_Reward* GetFirstReward(int slot) const;
    int GetFirstRewardSize() const;
    const MysteryStoreTable* GetMysteryItemById(int id) const;
    const std::map<int, MysteryStoreTable>& GetMysteryStoreTable() const;
    const MarketTable* getMarketItemById(int id) const;
    const std::map<int, MarketTable>& getMarketTable() const;
    const ArenaShop* getArenaShopById(int id) const;
    const TowerShop* getTowerShopById(int id) const;
    const std::map<int, StoreRefreshTime>& GetStoreRefreshTime() const;
    const std::map<int, MarketRefreshTime>& getMarketRefreshTime() const;
    const std::multimap<int, TownBox>& getTownBoxMap() const;
    const TownBox* getTownBoxById(int id) const;
    const std::map<int, KeyWaste>& getKeyWasteMap() const;
    int getKeyWasteByTime(int opening) const;  // -1 when the table ends before

    // ---- Activities and tasks
    const GENERAL_ACTIVE_AWARD* GetActiveRewardById(int id) const;
    const std::map<int, GENERAL_ACTIVE_AWARD>& GetActiveReward() const;
    const GENERAL_ACTIVE_TASK* GetActiveTaskById(int id) const;
    const std::map<int, GENERAL_ACTIVE_TASK>& GetActiveTask() const;
    const SIGNIN_DATE* GetSignInDate(int day) const;
    int GetSignInSize() const;
    const MENTORING_DATE* GetMentoring(int level) const;
    const ACHIEVENMENT* GetAchieveMent(int id) const;
    const CHICKEN_DATE* GetChicken(int feast) const;
    const std::map<int, SacrificeTable>& GetSacTable() const;
    const RoleTaskDetail* getRoleTaskById(int id) const;
    const AthleticAward* getAthleticAwardById(int rank) const;
    const ContinuousLogin* getContinuousLogin(int day) const;

    // ---- Guild, world boss, tower, four beasts
    const std::map<int, GuildConfig>& GetGuildConfig() const;
    const SpiritInfo* getSpiritInfoById(int period) const;
    const std::map<int, SpiritInfo>& getSpiritInfo() const;
    const GuildBattle* getGuildBattleById(int stage) const;
    const std::map<int, GuildBattle>& getGuildBattleTable() const;
    const std::map<int, GuildBattleRegulation>& getGuildBattleRegulation() const;
    const FourMatrixInfo* getFourMatrixInfoById(int id) const;
    // For beast and difficulty, both from 0: reward item, total count, strength advised, count of stage 1.
    const std::array<int, 4>* getFourBeastsData(int beast, int difficulty) const;
    const FourBigMatrixInfo* getFourBigMatrixInfoById(int beast) const;
    const FourMatrixResetInfo* getFourMatrixResetInfoById(int id) const;
    // Battle times that each VIP level may buy.
    const std::vector<int>& getFourBeastBuyTime() const;
    const std::array<int, 3>* getFourBeastsConversion(int index) const;  // item received, item given, number
    const KongMingISO* GetKongMingData(int wave) const;
    int getKongMingISOMapSize() const;
    const TowerBoxReview* GetTowerBoxReview(int box) const;

    // ---- Tables that nothing asks for
    const NPC_DATA* GetNpcData(int id) const;
    const BUILD_ID* GetBuildID(int id) const;
    int GetBuildType(int id) const;
    int GetBuildTypeCount(int type) const;
    std::string GetResPath(int id) const;
    const BUY_GEN_BATTLE* GetBuyGenBattle(int id) const;
    const std::map<int, STORE_TYPE_DATA>& GetStoreTypeData() const;
    const BATTLE_TIME* GetBattleTime(int type) const;
    const POZHEN_DATA* GetPozhenData(int number) const;
    std::string GetBattleHeadPath(int id) const;
    const PZ_BUYCOUNT_COST* GetPzBuyCountCost(int purchase) const;
    const INDEX_MONSTER* GetIndexMonster(int id) const;

    // ---- Lists in texts: the result replaces what `out` held.
    static void ParseCommaInt(const std::string& text, std::vector<int>& out);
    static void intParseUnderlineInt(const std::string& text, std::vector<int>& out);
    static void ParseCommaString(const std::string& text, std::vector<std::string>& out);
    // These are added to what `out` holds and end at the first entry with the number 0.
    static void GetItemFromString(const std::string& text, std::vector<ItemCount>& out);
    static void GetPozhenRewardFromString(const std::string& text, std::vector<int>& out);
    static void GetPozhenBattleFromString(const std::string& text, std::vector<PZ_BATTLE>& out);

  private:
    template <class Row>
    const Row* find(int key) const;
    template <class Row>
    const auto& all() const;
    template <class Row>
    int size() const;

    struct Kept;
    std::unique_ptr<Kept> kept_;
    std::function<int(int generalId)> soulCount_;
};
