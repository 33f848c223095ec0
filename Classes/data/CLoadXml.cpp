#include "CLoadXml.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Log.h"
#include "TableLoader.h"

namespace {

// The rows whose absence is worth a line in the debug log.
template <class Row>
const Row* orLog(const Row* row, const char* getter, int key) {
    if (!row) LOG_DEBUG("<----- CLoadXml::%s=%d) return NULL ----->", getter, key);
    return row;
}

template <class Rows, class Test>
auto firstRow(const Rows& rows, Test test) -> const typename Rows::mapped_type* {
    auto found = std::ranges::find_if(rows, [&](const auto& entry) { return test(entry.second); });
    return found == rows.end() ? nullptr : &found->second;
}

}  // namespace

CLoadXml* CLoadXml::GetXml() {
    static CLoadXml* instance = new CLoadXml;  // never destroyed: rows are in use until the process ends
    return instance;
}

void CLoadXml::LoadTablesXml() {
    TableLoader loader(tables_, derived_);
    if (!loader.readIndex()) {
        LOG_ERROR("--Load Xml Failed!");
        std::_Exit(-1);  // no destructors: other threads are running
    }
    loader.readLoginTables();
}

void CLoadXml::sendPropertyRowsTo(std::function<void(const AddPropertyData&, int genType)> store) {
    auto send = [&]<int type>() {
        sendRowsTo<PropertyTable<type>>([store](const AddPropertyData& row) { store(row, type); });
    };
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
    auto command = derived_.commandsByRequest.find(request);
    if (command != derived_.commandsByRequest.end()) return &command->second;
    LOG_DEBUG("<----- CLoadXml::GetMsgCmdByReq(string& strReq=%s) return NULL ----->", request.c_str());
    return nullptr;
}

const DIRTY_WORD* CLoadXml::GetDirtyWord(int number) const {
    return orLog(find<DIRTY_WORD>(number), "GetDirtyWord(int iId", number);
}

const std::string& CLoadXml::GetGlobalVariablesConfigt(const std::string& name) {
    return tables_.all<GLOBAL_VARIABLE>()[name].data2;
}

const BROADCAST* CLoadXml::GetBroadcast(int id) const {
    return orLog(find<BROADCAST>(id), "GetBroadcast(int iID", id);
}

void CLoadXml::Load_187() {
    TableLoader loader(tables_, derived_);
    if (!loader.readIndex()) return;
    for (GAMEPLACARD_DATA& line : loader.readNotices()) notices_.push_back(std::move(line));
}

bool CLoadXml::Load_GameNotice(const std::string& text) {
    return TableLoader::readNotices(text.substr(0, text.find('\0')), "the downloaded notices", notices_);
}

// ---- Generals and skills

const S_GEN_EXP* CLoadXml::GetGenExp(int level) const {
    return orLog(find<S_GEN_EXP>(level), "GetGenExp(int iLv", level);
}

std::map<int, GEN_ID_CONFIG> CLoadXml::GetGenIDConfigDataSort(FilterGenType filter) const {
    auto passes = [&](const GEN_ID_CONFIG& general) {
        switch (filter) {
            case FILTER_ALL:
                return true;
            case FILTER_RECRUITABLE:
                return general.data10 <= (soulCount_ ? soulCount_(general.data1) : 0);
            case FILTER_CAMP_2:
            case FILTER_CAMP_3:
            case FILTER_CAMP_4:
                return general.data19 == filter;
            case FILTER_CAMP_1:
                return general.data19 == 1;
        }
        return false;
    };
    std::map<int, GEN_ID_CONFIG> generals;
    for (const auto& [id, general] : all<GEN_ID_CONFIG>()) {
        if (passes(general)) generals.emplace_hint(generals.end(), id, general);
    }
    return generals;
}

std::vector<int> CLoadXml::getCurBuildingVec() const {
    std::vector<int> open;
    for (int type = 1; type <= 7; ++type) {
        const BUILDING_ID* building = GetBuildingID(type);
        if (building && building->data5.find('.') != std::string::npos) open.push_back(type);
    }
    return open;
}

int CLoadXml::getGenTrainMinLv() const {
    int level = 10000;
    for (int type : getCurBuildingVec()) level = std::min(level, GetBuildingID(type)->data6);
    return level;
}

int CLoadXml::getRuseSkillLevelExpById(int level) const {
    const RuseSkillExp* row = find<RuseSkillExp>(level);
    return row ? row->data2 : -1;
}

int CLoadXml::getRuseSkillAddToLevel(int exp) const {
    auto* row = firstRow(all<RuseSkillExp>(), [&](const RuseSkillExp& level) { return level.data2 > exp; });
    return row ? row->data1 : -1;
}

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

int CLoadXml::GetNewMapBuildId(int stageId) const {
    auto* map = firstRow(all<NEWMAP_DATA>(), [&](const NEWMAP_DATA& row) {
        return row.data4 <= stageId && stageId <= row.data5;
    });
    return map ? map->data11 : -1;
}

const NEWMAP_DATA* CLoadXml::GetNewMapDataForBuildId(int buildId, int difficulty) const {
    return firstRow(all<NEWMAP_DATA>(),
                    [&](const NEWMAP_DATA& row) { return row.data11 == buildId && row.data3 == difficulty; });
}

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
    return row ? row->data2 : 0;
}

int CLoadXml::getEquipPrice(int quality, int level) const {
    const auto& levels = all<EquipPrice>();
    auto row = static_cast<size_t>(level - 1), column = static_cast<size_t>(quality - 1);
    return row < levels.size() && column < levels[row].prices.size() ? levels[row].prices[column] : 0;
}

std::vector<int> CLoadXml::GetCombindGemToolList(bool gems) const {
    constexpr int gemType = 2;
    std::vector<int> usedUp;
    for (const auto& [item, recipe] : all<COMBIND_GEM_TOOL>()) {
        auto result = derived_.itemTypes.find(recipe.data3);
        bool isKnown = result != derived_.itemTypes.end() && derived_.itemTypes.contains(item);
        if (isKnown && (result->second == gemType) == gems) usedUp.push_back(item);
    }
    return usedUp;
}

std::vector<int> CLoadXml::GetCombindEquipList() const {
    std::vector<int> pieces;
    for (const auto& [piece, recipe] : all<COMBIND_EQUIP>()) {
        if (derived_.itemTypes.contains(piece) && derived_.itemTypes.contains(recipe.data2))
            pieces.push_back(piece);
    }
    return pieces;
}

// ---- Shops

const TownBox* CLoadXml::getTownBoxById(int id) const {
    return firstRow(all<TownBox>(), [&](const TownBox& row) { return row.data1 == id; });
}

int CLoadXml::getKeyWasteByTime(int opening) const {
    const KeyWaste* row = find<KeyWaste>(opening);
    return row ? row->data2 : -1;
}

// ---- Four beasts

const std::array<int, 4>* CLoadXml::getFourBeastsData(int beast, int difficulty) const {
    const auto& sums = derived_.beastSums;
    auto row = static_cast<size_t>(beast), column = static_cast<size_t>(difficulty);
    return row < sums.size() && column < sums[row].size() ? &sums[row][column] : nullptr;
}

const std::array<int, 3>* CLoadXml::getFourBeastsConversion(int index) const {
    const auto& exchanges = all<FourBeastsConversion>();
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

int CLoadXml::GetBuildTypeCount(int type) const {
    return static_cast<int>(std::ranges::count_if(
        all<BUILD_ID>(), [&](const auto& entry) { return entry.second.data3 == type; }));
}

std::string CLoadXml::GetResPath(int id) const {
    const RES_PATH_DATA* row = find<RES_PATH_DATA>(id);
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
    return find<PZ_BUYCOUNT_COST>(std::min(purchase, size<PZ_BUYCOUNT_COST>()));
}

// ---- Lists in texts

void CLoadXml::ParseCommaInt(const std::string& text, std::vector<int>& out) {
    out.clear();
    for (std::string_view piece : cells::split(text, ',')) out.push_back(cells::number(piece));
}

void CLoadXml::intParseUnderlineInt(const std::string& text, std::vector<int>& out) {
    out.clear();
    for (std::string_view piece : cells::split(text, '_')) out.push_back(cells::number(piece));
}

void CLoadXml::ParseCommaString(const std::string& text, std::vector<std::string>& out) {
    auto pieces = cells::split(text, ',');
    out.assign(pieces.begin(), pieces.end());
}
