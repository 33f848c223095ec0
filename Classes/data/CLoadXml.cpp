/*
 * Answers lookups in the game's configuration tables, held by one shared object until the process
 * ends. LoadTablesXml has a TableLoader fill the kept rows and the lists derived from them, so it
 * has to run before the getters can find anything. The getters then look up by key, by scan or in
 * a derived list, and many hand out pointers or references into that store. Tables whose rows
 * belong to another owner are passed on through sendRowsTo instead. A missing row shows as null,
 * -1, 0, an empty text or a default row, depending on the getter.
 */
#include "data/CLoadXml.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "data/TableLoader.h"
#include "engine/base/Log.h"

namespace {

// The rows whose absence is worth a line in the debug log.
template <class Row>
const Row* orLog(const Row* row, const char* getter, int key) {
    // The getter text stops before the closing bracket, which the format adds after the key:
    // "GetTextData(int iId" with 7 logs "GetTextData(int iId=7)". The row itself passes through
    // unchanged, null included.
    if (!row) LOG_DEBUG("<----- CLoadXml::%s=%d) return NULL ----->", getter, key);
    return row;
}

// Scans a map in the order of its keys, so of several matches the one with the lowest key wins.
// The result points into the map and is null if nothing matches.
template <class Rows, class Test>
auto firstRow(const Rows& rows, Test test) -> const typename Rows::mapped_type* {
    auto found = std::ranges::find_if(rows, [&](const auto& entry) { return test(entry.second); });
    return found == rows.end() ? nullptr : &found->second;
}

}  // namespace

// All state of the object: the rows as read, what was worked out from them, and the notices, which
// can also come from downloaded text.
struct CLoadXml::Kept {
    KeptRows rows;
    DerivedRows derived;
    std::vector<GAMEPLACARD_DATA> notices;
};

template <class Row>
const Row* CLoadXml::find(int key) const {
    return kept_->rows.find<Row>(key);
}

template <class Row>
const auto& CLoadXml::all() const {
    // A unique_ptr does not pass the constness of this method on to what it points to, so as_const
    // is needed to reach the rows read-only.
    return std::as_const(kept_->rows).all<Row>();
}

template <class Row>
int CLoadXml::size() const {
    return kept_->rows.size<Row>();
}

CLoadXml::CLoadXml() : kept_(std::make_unique<Kept>()) {}
// Has to stand below the definition of Kept, since unique_ptr needs the complete type to delete
// it.
CLoadXml::~CLoadXml() = default;

CLoadXml* CLoadXml::GetXml() {
    // The language makes sure that the object is created just once, even if several threads make
    // the first call together.
    static CLoadXml* instance = new CLoadXml;  // never destroyed: rows are in use until the process ends
    return instance;
}

// The loader lives only for this call and writes into the kept rows by reference. The index has to
// be read before the tables; if that fails the process ends, whereas Load_187 merely returns.
void CLoadXml::LoadTablesXml() {
    TableLoader loader(kept_->rows, kept_->derived);
    if (!loader.readIndex()) {
        LOG_ERROR("--Load Xml Failed!");
        std::_Exit(-1);  // no destructors: other threads are running
    }
    loader.readLoginTables();
}

// Names the receiver of a table's rows and hands it those that have waited. A later call replaces
// the receiver, which then gets only what has gathered since, not the rows already delivered.
template <class Row>
void CLoadXml::sendRowsTo(std::function<void(const Row&)> store) {
    Handover<Row>& handover = kept_->rows.all<Row>();
    handover.store = std::move(store);
    // The exchange empties the waiting list before the first row is sent, so no row goes out
    // twice, and the memory is released after the loop.
    for (const Row& row : std::exchange(handover.waiting, {})) handover.store(row);
}
// The template's body is in this file, so each row type that other files pass needs a line here,
// or the program will not link. The property tables need none, as sendPropertyRowsTo uses them
// right below.
template void CLoadXml::sendRowsTo(std::function<void(const Monster&)>);
template void CLoadXml::sendRowsTo(std::function<void(const FlightSceneResData&)>);
template void CLoadXml::sendRowsTo(std::function<void(const _FlightSkill_&)>);
template void CLoadXml::sendRowsTo(std::function<void(const GenStation&)>);
template void CLoadXml::sendRowsTo(std::function<void(const SooildStation&)>);
template void CLoadXml::sendRowsTo(std::function<void(const ReinforcementData&)>);
template void CLoadXml::sendRowsTo(std::function<void(const ArmyRageData&)>);
template void CLoadXml::sendRowsTo(std::function<void(const VItemData&)>);
template void CLoadXml::sendRowsTo(std::function<void(const GuideData&)>);
template void CLoadXml::sendRowsTo(std::function<void(const GuideBossData&)>);

// Five tables share one kind of row and differ only in their number. Each gets a receiver of its
// own that adds this number as genType, so a row of PropertyTable<3> arrives as store(row, 3).
// Each receiver keeps its own copy of `store`.
void CLoadXml::sendPropertyRowsTo(std::function<void(const AddPropertyData&, int genType)> store) {
    auto send = [&]<int type>() {
        sendRowsTo<PropertyTable<type>>([store](const AddPropertyData& row) { store(row, type); });
    };
    // There is no argument to deduce the type from, so the operator is named to pass it.
    send.operator()<1>();
    send.operator()<2>();
    send.operator()<3>();
    send.operator()<4>();
    send.operator()<5>();
}

// ---- Texts, commands, settings, notices

const TEXT_DATA* CLoadXml::GetTextData(int id) const {
    return orLog(find<TEXT_DATA>(id), "GetTextData(int iId", id);
}

const MSG_CMD* CLoadXml::GetMsgCmdById(int id) const {
    return orLog(find<MSG_CMD>(id), "GetMsgCmdById(int iId", id);
}

const MSG_CMD* CLoadXml::GetMsgCmdByReq(const std::string& request) const {
    // Searches a derived map keyed by the request's text, as MSG_CMD rows are otherwise found by
    // number. The miss is logged here because orLog takes only a number as key.
    auto command = kept_->derived.commandsByRequest.find(request);
    if (command != kept_->derived.commandsByRequest.end()) return &command->second;
    LOG_DEBUG("<----- CLoadXml::GetMsgCmdByReq(string& strReq=%s) return NULL ----->", request.c_str());
    return nullptr;
}

const DIRTY_WORD* CLoadXml::GetDirtyWord(int number) const {
    return orLog(find<DIRTY_WORD>(number), "GetDirtyWord(int iId", number);
}

const std::string& CLoadXml::GetGlobalVariablesConfigt(SettingName name) {
    // A map's operator[] adds an empty row for a name it lacks, so an unknown setting reads as an
    // empty text. This is also why the method cannot be const.
    return kept_->rows.all<GLOBAL_VARIABLE>()[name.text()].data2;
}

const BROADCAST* CLoadXml::GetBroadcast(int id) const {
    return orLog(find<BROADCAST>(id), "GetBroadcast(int iID", id);
}

// Adds the notices of the game's own files to those already kept. Without an index the list stays
// as it is and the game goes on.
void CLoadXml::Load_187() {
    TableLoader loader(kept_->rows, kept_->derived);
    if (!loader.readIndex()) return;
    for (GAMEPLACARD_DATA& line : loader.readNotices()) kept_->notices.push_back(std::move(line));
}

bool CLoadXml::Load_GameNotice(const std::string& text) {
    // Cuts the text at its first zero byte. If there is none, find returns npos and substr keeps
    // the whole text.
    return TableLoader::readNotices(text.substr(0, text.find('\0')), "the downloaded notices",
                                    kept_->notices);
}

// ---- Generals and skills

const S_GEN_EXP* CLoadXml::GetGenExp(int level) const {
    return orLog(find<S_GEN_EXP>(level), "GetGenExp(int iLv", level);
}

// Returns a new map with copies of the generals that pass, so the caller may change it without
// touching the table.
std::map<int, GEN_ID_CONFIG> CLoadXml::GetGenIDConfigDataSort(FilterGenType filter) const {
    auto passes = [&](const GEN_ID_CONFIG& general) {
        switch (filter) {
            case FILTER_ALL: return true;
            // Passes a general once the player's souls reach data10: with 30 needed, 30 are enough
            // and 29 are not. As long as no soulCount_ is set, everyone counts as having 0.
            case FILTER_RECRUITABLE: return general.data10 <= (soulCount_ ? soulCount_(general.data1) : 0);
            case FILTER_CAMP_2:
            case FILTER_CAMP_3:
            // The enumerators of camps 2 to 4 are themselves compared with data19, so their values
            // must stay equal to the table's camp numbers. Camp 1 is compared with a plain 1
            // instead.
            case FILTER_CAMP_4: return general.data19 == filter;
            case FILTER_CAMP_1: return general.data19 == 1;
        }
        // A filter value outside the cases lets no general through.
        return false;
    };
    std::map<int, GEN_ID_CONFIG> generals;
    for (const auto& [id, general] : all<GEN_ID_CONFIG>()) {
        // The table is walked in ascending order, so each new entry belongs at the end, and the
        // hint saves the search.
        if (passes(general)) generals.emplace_hint(generals.end(), id, general);
    }
    return generals;
}

// Lists the training types from 1 to 7, ascending, that have a row whose data5 contains a dot. A
// text like "hall.png" counts, "0" does not.
std::vector<int> CLoadXml::getCurBuildingVec() const {
    std::vector<int> open;
    for (int type = 1; type <= 7; ++type) {
        const BUILDING_ID* building = GetBuildingID(type);
        if (building && building->data5.find('.') != std::string::npos) open.push_back(type);
    }
    return open;
}

// Gives the lowest data6 among the open types: 20, 15 and 30 give 15. If none is open, the result
// is 10000. The row needs no null check, because getCurBuildingVec lists only types that have one.
int CLoadXml::getGenTrainMinLv() const {
    int level = 10000;
    for (int type : getCurBuildingVec()) level = std::min(level, GetBuildingID(type)->data6);
    return level;
}

int CLoadXml::getRuseSkillLevelExpById(int level) const {
    const RuseSkillExp* row = find<RuseSkillExp>(level);
    // -1 marks a missing level, so that it differs from a real amount of 0.
    return row ? row->data2 : -1;
}

// Finds the first level whose data2 lies above `exp`, which relies on data2 growing with the
// level. With 100, 300 and 600 for levels 1 to 3, 99 gives 1, exactly 100 gives 2, and 600 or more
// gives -1.
int CLoadXml::getRuseSkillAddToLevel(int exp) const {
    auto* row = firstRow(all<RuseSkillExp>(), [&](const RuseSkillExp& level) { return level.data2 > exp; });
    return row ? row->data1 : -1;
}

// Returns a copy, and a default row for an unknown id, so callers need no null check but cannot
// tell a missing row from a default one.
RuseSkillOpenLevel CLoadXml::getRuseSkillOpenInfoById(int id) const {
    const RuseSkillOpenLevel* slot = find<RuseSkillOpenLevel>(id);
    return slot ? *slot : RuseSkillOpenLevel();
}

// ---- Campaign

const MAP_DATA* CLoadXml::GetMapData(int id) const {
    return orLog(find<MAP_DATA>(id), "GetMapData(int iMapId", id);
}

const CHECKPOINT_CONF* CLoadXml::GetCheckpointConf(int stageId) const {
    return orLog(find<CHECKPOINT_CONF>(stageId), "GetCheckpointConf(int iId", stageId);
}

// Finds the map whose stage range holds the stage, both ends included: for a range of 21 to 30,
// stages 21 and 30 both give that map's data11. A stage outside the ranges gives -1.
int CLoadXml::GetNewMapBuildId(int stageId) const {
    auto* map = firstRow(all<NEWMAP_DATA>(), [&](const NEWMAP_DATA& row) {
        return row.data4 <= stageId && stageId <= row.data5;
    });
    return map ? map->data11 : -1;
}

// Building and difficulty together are not the table's key, hence the scan.
const NEWMAP_DATA* CLoadXml::GetNewMapDataForBuildId(int buildId, int difficulty) const {
    return firstRow(all<NEWMAP_DATA>(),
                    [&](const NEWMAP_DATA& row) { return row.data11 == buildId && row.data3 == difficulty; });
}

// Counts the rows of the building. This equals its highest difficulty as long as difficulties run
// from 1 without gaps: three rows give 3. An unknown building gives 0.
int CLoadXml::GetMaxHardLv(int buildId) const {
    return static_cast<int>(std::ranges::count_if(
        all<NEWMAP_DATA>(), [&](const auto& entry) { return entry.second.data11 == buildId; }));
}

// ---- Items and the forge

const GEM_ATTR* CLoadXml::GetGemAttr(int level) const {
    return orLog(find<GEM_ATTR>(level), "GetGemAttr(int iLv", level);
}

int CLoadXml::GetEquipStrongMoney(int level) const {
    const STRONG_MONEY* row = find<STRONG_MONEY>(level);
    // A level without a row costs 0 here, unlike the getters that answer -1.
    return row ? row->data2 : 0;
}

// Rows stand for levels and columns for qualities, both counted from 1: level 3 with quality 2
// reads levels[2].prices[1]. A level or quality of 0 becomes -1 and, as size_t, a huge number, so
// the one comparison catches values too low as well as too high. Those give 0.
int CLoadXml::getEquipPrice(int quality, int level) const {
    const auto& levels = all<EquipPrice>();
    auto row = static_cast<size_t>(level - 1), column = static_cast<size_t>(quality - 1);
    return row < levels.size() && column < levels[row].prices.size() ? levels[row].prices[column] : 0;
}

// Lists the items that a recipe uses up, split by what the recipe makes: `gems` true keeps those
// whose result has type 2, false all others. Recipes whose item or result has no known type are
// left out either way.
std::vector<int> CLoadXml::GetCombindGemToolList(bool gems) const {
    constexpr int gemType = 2;
    std::vector<int> usedUp;
    for (const auto& [item, recipe] : all<COMBIND_GEM_TOOL>()) {
        auto result = kept_->derived.itemTypes.find(recipe.data3);
        bool isKnown = result != kept_->derived.itemTypes.end() && kept_->derived.itemTypes.contains(item);
        // isKnown has to be tested first, since `result` may be the end iterator.
        if (isKnown && (result->second == gemType) == gems) usedUp.push_back(item);
    }
    return usedUp;
}

std::vector<int> CLoadXml::GetCombindEquipList() const {
    std::vector<int> pieces;
    for (const auto& [piece, recipe] : all<COMBIND_EQUIP>()) {
        // Both the piece and what it becomes must be known items, otherwise the recipe is passed
        // over.
        if (kept_->derived.itemTypes.contains(piece) && kept_->derived.itemTypes.contains(recipe.data2))
            pieces.push_back(piece);
    }
    return pieces;
}

// ---- Shops

const TownBox* CLoadXml::getTownBoxById(int id) const {
    // The boxes are in a multimap, where several rows may share a key, so the id in data1 is
    // sought row by row and the first match is returned.
    return firstRow(all<TownBox>(), [&](const TownBox& row) { return row.data1 == id; });
}

int CLoadXml::getKeyWasteByTime(int opening) const {
    const KeyWaste* row = find<KeyWaste>(opening);
    return row ? row->data2 : -1;
}

// ---- Four beasts

const std::array<int, 4>* CLoadXml::getFourBeastsData(int beast, int difficulty) const {
    // Both indices count from 0, unlike those of getEquipPrice. A negative one turns into a huge
    // size_t and gives null like one past the end.
    const auto& sums = kept_->derived.beastSums;
    auto row = static_cast<size_t>(beast), column = static_cast<size_t>(difficulty);
    return row < sums.size() && column < sums[row].size() ? &sums[row][column] : nullptr;
}

const std::array<int, 3>* CLoadXml::getFourBeastsConversion(int index) const {
    const auto& exchanges = all<FourBeastsConversion>();
    // Counts from 0; the cast lets one comparison reject negative indices too.
    auto row = static_cast<size_t>(index);
    return row < exchanges.size() ? &exchanges[row].values : nullptr;
}

// ---- Tables that nothing asks for

const NPC_DATA* CLoadXml::GetNpcData(int id) const {
    return orLog(find<NPC_DATA>(id), "GetNpcData(int iNpcId", id);
}

const BUILD_ID* CLoadXml::GetBuildID(int id) const {
    return orLog(find<BUILD_ID>(id), "GetBuildID(int iID", id);
}

int CLoadXml::GetBuildType(int id) const {
    const BUILD_ID* row = find<BUILD_ID>(id);
    return row ? row->data3 : 0;
}

// Goes through the whole table on each call; a type that no row has gives 0.
int CLoadXml::GetBuildTypeCount(int type) const {
    return static_cast<int>(std::ranges::count_if(
        all<BUILD_ID>(), [&](const auto& entry) { return entry.second.data3 == type; }));
}

std::string CLoadXml::GetResPath(int id) const {
    const RES_PATH_DATA* row = find<RES_PATH_DATA>(id);
    // A missing row gives an empty text, so callers test for that and not for null.
    return row ? row->data3 : "";
}

const BATTLE_TIME* CLoadXml::GetBattleTime(int type) const {
    return orLog(find<BATTLE_TIME>(type), "GetBattleTime(int iType", type);
}

const POZHEN_DATA* CLoadXml::GetPozhenData(int number) const {
    return orLog(find<POZHEN_DATA>(number), "GetPozhenData(int iBattleNum", number);
}

std::string CLoadXml::GetBattleHeadPath(int id) const {
    const BATTLE_HEAD* row = find<BATTLE_HEAD>(id);
    return row ? row->data2 : "";
}

const PZ_BUYCOUNT_COST* CLoadXml::GetPzBuyCountCost(int purchase) const {
    // Purchases beyond the table cost as much as its last row: with 10 rows, the 12th is looked up
    // as the 10th. This needs rows numbered from 1 without gaps.
    return find<PZ_BUYCOUNT_COST>(std::min(purchase, size<PZ_BUYCOUNT_COST>()));
}

// ---- Rows and tables as they were read

const std::map<std::string, TEXT_REPLACE_DATA>& CLoadXml::GetReplaceTextData() const {
    return all<TEXT_REPLACE_DATA>();
}
// The reference stays valid, but loading more notices may move the elements, so pointers to single
// notices should not be held across Load_187 or Load_GameNotice.
const std::vector<GAMEPLACARD_DATA>& CLoadXml::getGamePlacardData() const { return kept_->notices; }
// From here on, getters for single rows return null for a missing key without writing to the log.
const Gen_Quality* CLoadXml::getGenQuality(int quality) const { return find<Gen_Quality>(quality); }
const GEN_ID_CONFIG* CLoadXml::GetGenIDConfig(int id) const { return find<GEN_ID_CONFIG>(id); }
const std::map<int, GEN_ID_CONFIG>& CLoadXml::GetGenIDConfigData() const { return all<GEN_ID_CONFIG>(); }
const BUILDING_ID* CLoadXml::GetBuildingID(int trainingType) const { return find<BUILDING_ID>(trainingType); }
const TRAINING_HALL* CLoadXml::GetTrainingHall(int id) const { return find<TRAINING_HALL>(id); }
const Smriti_Quality_Config* CLoadXml::getSmritiQualityConfig(int grade) const {
    return find<Smriti_Quality_Config>(grade);
}
const GenAdvanced* CLoadXml::getGenAdvancedById(int rank) const { return find<GenAdvanced>(rank); }
const SkillLevelUp* CLoadXml::getSkillUseMoneyByLevel(int level) const { return find<SkillLevelUp>(level); }
const GenLuck* CLoadXml::getGenLuckInfoById(int generalId) const { return find<GenLuck>(generalId); }
const GenLuckAtt* CLoadXml::getGenLuckAttById(int bonusId) const { return find<GenLuckAtt>(bonusId); }
const RuseSkillNew* CLoadXml::getRuseSkillBySkillId(int id) const { return find<RuseSkillNew>(id); }
const INDEX_BATSCENE* CLoadXml::GetIndexBatScene(int sceneId) const { return find<INDEX_BATSCENE>(sceneId); }
const NEWMAP_DATA* CLoadXml::GetNewMapData(int id) const { return find<NEWMAP_DATA>(id); }
// Shares its name with the getter above: with an id it gives one row or null, without one the
// whole table, by reference and not as a copy.
const std::map<int, NEWMAP_DATA>& CLoadXml::GetNewMapData() const { return all<NEWMAP_DATA>(); }
const FLIGHTLEVEL_CONF* CLoadXml::GetFlightLevelData(int stageId) const {
    return find<FLIGHTLEVEL_CONF>(stageId);
}
const std::map<int, FLIGHTLEVEL_CONF>& CLoadXml::GetFlightLevelData() const {
    return all<FLIGHTLEVEL_CONF>();
}
const BuildEndText* CLoadXml::getBuildEndTextById(int chapter) const { return find<BuildEndText>(chapter); }
const LevelOpen* CLoadXml::getLevelOpenByLevel(int level) const { return find<LevelOpen>(level); }
const std::map<int, LevelOpen>& CLoadXml::getLevelOpenMap() const { return all<LevelOpen>(); }
const GEM_REMOVE_COST* CLoadXml::GetGemRemoveCost(int level) const { return find<GEM_REMOVE_COST>(level); }
const COMBIND_GEM_TOOL* CLoadXml::GetCombindGemToolInfo(int itemId) const {
    return find<COMBIND_GEM_TOOL>(itemId);
}
const COMBIND_EQUIP* CLoadXml::GetCombindEquipInfo(int itemId) const { return find<COMBIND_EQUIP>(itemId); }
const Money* CLoadXml::getMoneyInfoById(int kind) const { return find<Money>(kind); }
const std::map<int, GENERAL_LUCKY_LOTTERY>& CLoadXml::GetLuckyLottery() const {
    return all<GENERAL_LUCKY_LOTTERY>();
}
const std::map<int, DisStone>& CLoadXml::GetDisStone() const { return all<DisStone>(); }
const std::map<int, GENERAL_LUCKY>& CLoadXml::GetLucky() const { return all<GENERAL_LUCKY>(); }
const std::map<int, CONTINUE_AWARD>& CLoadXml::GetContinue() const { return all<CONTINUE_AWARD>(); }
const Recharge_Type* CLoadXml::GetRechargeType(int id) const { return find<Recharge_Type>(id); }
int CLoadXml::GetRechargeTypeSize() const { return size<Recharge_Type>(); }
const VIP_Package* CLoadXml::GetPackageVip(int id) const { return find<VIP_Package>(id); }
int CLoadXml::GetPackageVipSize() const { return size<VIP_Package>(); }
const VIP_Level* CLoadXml::GetVipLevel(int level) const { return find<VIP_Level>(level); }
int CLoadXml::GetVipLevelSize() const { return size<VIP_Level>(); }
const First_Reward* CLoadXml::GetFirstReward(int slot) const { return find<First_Reward>(slot); }
int CLoadXml::GetFirstRewardSize() const { return size<First_Reward>(); }
const MysteryStoreTable* CLoadXml::GetMysteryItemById(int id) const { return find<MysteryStoreTable>(id); }
const std::map<int, MysteryStoreTable>& CLoadXml::GetMysteryStoreTable() const {
    return all<MysteryStoreTable>();
}
const MarketTable* CLoadXml::getMarketItemById(int id) const { return find<MarketTable>(id); }
const std::map<int, MarketTable>& CLoadXml::getMarketTable() const { return all<MarketTable>(); }
const ArenaShop* CLoadXml::getArenaShopById(int id) const { return find<ArenaShop>(id); }
const TowerShop* CLoadXml::getTowerShopById(int id) const { return find<TowerShop>(id); }
const std::map<int, StoreRefreshTime>& CLoadXml::GetStoreRefreshTime() const {
    return all<StoreRefreshTime>();
}
const std::map<int, MarketRefreshTime>& CLoadXml::getMarketRefreshTime() const {
    return all<MarketRefreshTime>();
}
const std::multimap<int, TownBox>& CLoadXml::getTownBoxMap() const { return all<TownBox>(); }
const std::map<int, KeyWaste>& CLoadXml::getKeyWasteMap() const { return all<KeyWaste>(); }
const GENERAL_ACTIVE_AWARD* CLoadXml::GetActiveRewardById(int id) const {
    return find<GENERAL_ACTIVE_AWARD>(id);
}
const std::map<int, GENERAL_ACTIVE_AWARD>& CLoadXml::GetActiveReward() const {
    return all<GENERAL_ACTIVE_AWARD>();
}
const GENERAL_ACTIVE_TASK* CLoadXml::GetActiveTaskById(int id) const { return find<GENERAL_ACTIVE_TASK>(id); }
const std::map<int, GENERAL_ACTIVE_TASK>& CLoadXml::GetActiveTask() const {
    return all<GENERAL_ACTIVE_TASK>();
}
const SIGNIN_DATE* CLoadXml::GetSignInDate(int day) const { return find<SIGNIN_DATE>(day); }
// Days are numbered from 1 without gaps, so the count is also the last day: with 30 rows, day 30
// has a reward and day 31 gives null.
int CLoadXml::GetSignInSize() const { return size<SIGNIN_DATE>(); }
const MENTORING_DATE* CLoadXml::GetMentoring(int level) const { return find<MENTORING_DATE>(level); }
const ACHIEVENMENT* CLoadXml::GetAchieveMent(int id) const { return find<ACHIEVENMENT>(id); }
const CHICKEN_DATE* CLoadXml::GetChicken(int feast) const { return find<CHICKEN_DATE>(feast); }
const std::map<int, SacrificeTable>& CLoadXml::GetSacTable() const { return all<SacrificeTable>(); }
const RoleTaskDetail* CLoadXml::getRoleTaskById(int id) const { return find<RoleTaskDetail>(id); }
// Only the exact rank matches; one between two rows gives null and not the reward of a neighbour.
const AthleticAward* CLoadXml::getAthleticAwardById(int rank) const { return find<AthleticAward>(rank); }
const ContinuousLogin* CLoadXml::getContinuousLogin(int day) const { return find<ContinuousLogin>(day); }
const std::map<int, GuildConfig>& CLoadXml::GetGuildConfig() const { return all<GuildConfig>(); }
const SpiritInfo* CLoadXml::getSpiritInfoById(int period) const { return find<SpiritInfo>(period); }
const std::map<int, SpiritInfo>& CLoadXml::getSpiritInfo() const { return all<SpiritInfo>(); }
const GuildBattle* CLoadXml::getGuildBattleById(int stage) const { return find<GuildBattle>(stage); }
const std::map<int, GuildBattle>& CLoadXml::getGuildBattleTable() const { return all<GuildBattle>(); }
const std::map<int, GuildBattleRegulation>& CLoadXml::getGuildBattleRegulation() const {
    return all<GuildBattleRegulation>();
}
const FourMatrixInfo* CLoadXml::getFourMatrixInfoById(int id) const { return find<FourMatrixInfo>(id); }
const FourBigMatrixInfo* CLoadXml::getFourBigMatrixInfoById(int beast) const {
    return find<FourBigMatrixInfo>(beast);
}
const FourMatrixResetInfo* CLoadXml::getFourMatrixResetInfoById(int id) const {
    return find<FourMatrixResetInfo>(id);
}
// Comes from the derived lists and not from a table of rows, so there is no getter by key beside
// it.
const std::vector<int>& CLoadXml::getFourBeastBuyTime() const { return kept_->derived.beastPurchases; }
const KongMingISO* CLoadXml::GetKongMingData(int wave) const { return find<KongMingISO>(wave); }
int CLoadXml::getKongMingISOMapSize() const { return size<KongMingISO>(); }
const TowerBoxReview* CLoadXml::GetTowerBoxReview(int box) const { return find<TowerBoxReview>(box); }
const BUY_GEN_BATTLE* CLoadXml::GetBuyGenBattle(int id) const { return find<BUY_GEN_BATTLE>(id); }
const std::map<int, STORE_TYPE_DATA>& CLoadXml::GetStoreTypeData() const { return all<STORE_TYPE_DATA>(); }
const INDEX_MONSTER* CLoadXml::GetIndexMonster(int id) const { return find<INDEX_MONSTER>(id); }

// ---- Lists in texts

void CLoadXml::ParseCommaInt(const std::string& text, std::vector<int>& out) {
    // The old content goes first, so a vector can be reused: "3,5,8" leaves exactly 3, 5 and 8 in
    // it.
    out.clear();
    for (std::string_view piece : cells::split(text, ',')) out.push_back(cells::number(piece));
}

void CLoadXml::intParseUnderlineInt(const std::string& text, std::vector<int>& out) {
    // Works like ParseCommaInt with another separator: "3_5" gives 3 and 5.
    out.clear();
    for (std::string_view piece : cells::split(text, '_')) out.push_back(cells::number(piece));
}

void CLoadXml::ParseCommaString(const std::string& text, std::vector<std::string>& out) {
    auto pieces = cells::split(text, ',');
    // Replaces the old content with strings of its own, so `out` does not depend on `text`
    // afterwards.
    out.assign(pieces.begin(), pieces.end());
}

void CLoadXml::GetItemFromString(const std::string& text, std::vector<ItemCount>& out) {
    // The element type of `out` selects how cells::read takes the text apart; the two methods
    // below differ from this one only in that type.
    cells::read(text, out);
}

void CLoadXml::GetPozhenRewardFromString(const std::string& text, std::vector<int>& out) {
    cells::read(text, out);
}

void CLoadXml::GetPozhenBattleFromString(const std::string& text, std::vector<PZ_BATTLE>& out) {
    cells::read(text, out);
}
