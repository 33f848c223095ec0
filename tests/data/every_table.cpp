/*
 * Compares the answers of the table loader with the XML files it read. lookups() lists, for each
 * look-up, its table, the column of its key, the column it answers with and a function that asks
 * the loader. compareWithFiles() then reads the same files on its own and asks that function for
 * every row. One test uses made-up tables in which each cell is different, the other the sample
 * pack.
 */
#include <gtest/gtest.h>
#include <tinyxml2.h>

#include "data/CLoadXml.h"
#include "LogLines.h"
#include "TableFolder.h"

// Each look-up is asked for every row of its table, and must answer with the text that stands in the file.

namespace {

// Numbers and texts become the same type, so one comparison serves both kinds of column.
std::string asText(int value) { return std::to_string(value); }
std::string asText(const std::string& value) { return value; }

// Columns count from 1, as in data1. The function turns every answer into text, and "no row" means
// that the key wasn't found.
struct Lookup {
    int table;
    int keyColumn;
    int column;
    std::function<std::string(int key)> find;
};

std::vector<Lookup> lookups(CLoadXml& xml) {
    // The functions made below keep references into xml, so it must outlive the list and must not
    // be loaded again while the list is in use.
    std::vector<Lookup> all;
    // For getters that return a row or null. The table number comes from the getter's row type.
    // Base is deduced apart from Row, because a pointer to an inherited field has the type of the
    // class that declares the field.
    auto by = [&]<class Row, class Value, class Base>(const Row* (CLoadXml::*getter)(int) const,
                                                      Value Base::*field, int column, int keyColumn = 1) {
        // Getter and field are copied, as they are parameters that end with this call; only xml is
        // kept by reference.
        all.push_back({Row::table, keyColumn, column, [&xml, getter, field](int key) {
                           const Row* row = (xml.*getter)(key);
                           return row ? asText(row->*field) : "no row";
                       }});
    };
    // For getters that return the number itself. No row type is at hand here, so the table is
    // given by hand.
    auto value = [&](int table, int column, int (CLoadXml::*getter)(int) const) {
        all.push_back({table, 1, column, [&xml, getter](int key) { return asText((xml.*getter)(key)); }});
    };
    // For getters that hand out the whole map. The map is fetched now, not when a key is asked
    // for, and is then held by reference.
    auto in = [&]<class Row, class Value, class Base>(const std::map<int, Row>& rows, Value Base::*field,
                                                      int column) {
        all.push_back({Row::table, 1, column, [&rows, field](int key) {
                           auto row = rows.find(key);
                           return row == rows.end() ? "no row" : asText(row->second.*field);
                       }});
    };
    by(&CLoadXml::GetTextData, &TEXT_DATA::data3, 3);
    by(&CLoadXml::GetMsgCmdById, &MSG_CMD::data2, 2);
    by(&CLoadXml::GetDirtyWord, &DIRTY_WORD::data2, 2);
    by(&CLoadXml::GetBroadcast, &BROADCAST::data3, 3);
    by(&CLoadXml::GetGenExp, &S_GEN_EXP::data2, 2);
    by(&CLoadXml::getGenQuality, &Gen_Quality::data4, 4);
    by(&CLoadXml::GetGenIDConfig, &GEN_ID_CONFIG::data24, 24);
    by(&CLoadXml::GetBuildingID, &BUILDING_ID::data7, 7);
    by(&CLoadXml::GetTrainingHall, &TRAINING_HALL::data4, 4);
    by(&CLoadXml::getSmritiQualityConfig, &Smriti_Quality_Config::data3, 3);
    by(&CLoadXml::getGenAdvancedById, &GenAdvanced::data4, 4);
    by(&CLoadXml::getSkillUseMoneyByLevel, &SkillLevelUp::data2, 2);
    value(180, 2, &CLoadXml::getRuseSkillLevelExpById);
    by(&CLoadXml::getRuseSkillBySkillId, &RuseSkillNew::data28, 28);
    by(&CLoadXml::GetMapData, &MAP_DATA::data13, 13);
    by(&CLoadXml::GetCheckpointConf, &CHECKPOINT_CONF::data17, 17);
    by(&CLoadXml::GetIndexBatScene, &INDEX_BATSCENE::data2, 2);
    by(&CLoadXml::GetNewMapData, &NEWMAP_DATA::data14, 14);
    by(&CLoadXml::GetFlightLevelData, &FLIGHTLEVEL_CONF::data27, 27);
    by(&CLoadXml::getBuildEndTextById, &BuildEndText::data3, 3);
    by(&CLoadXml::getLevelOpenByLevel, &LevelOpen::data3, 3);
    by(&CLoadXml::GetGemRemoveCost, &GEM_REMOVE_COST::data2, 2);
    value(74, 2, &CLoadXml::GetEquipStrongMoney);
    by(&CLoadXml::GetCombindGemToolInfo, &COMBIND_GEM_TOOL::data3, 3, 5);
    by(&CLoadXml::GetCombindEquipInfo, &COMBIND_EQUIP::data8, 8, 3);
    by(&CLoadXml::getMoneyInfoById, &Money::data3, 3);
    // These tables are reached only as maps, so the key is the map's own and is read from column
    // 1.
    in(xml.GetLuckyLottery(), &GENERAL_LUCKY_LOTTERY::data2, 2);
    in(xml.GetDisStone(), &DisStone::data2, 2);
    in(xml.GetLucky(), &GENERAL_LUCKY::data3, 3);
    in(xml.GetContinue(), &CONTINUE_AWARD::data2, 2);
    by(&CLoadXml::GetRechargeType, &Recharge_Type::data9, 9);
    by(&CLoadXml::GetPackageVip, &VIP_Package::data3, 3);
    by(&CLoadXml::GetVipLevel, &VIP_Level::data28, 28);
    by(&CLoadXml::GetFirstReward, &First_Reward::data2, 2);
    by(&CLoadXml::getArenaShopById, &ArenaShop::data5, 5);
    by(&CLoadXml::getTowerShopById, &TowerShop::data4, 4);
    in(xml.GetStoreRefreshTime(), &StoreRefreshTime::data2, 2);
    in(xml.getMarketRefreshTime(), &StoreRefreshTime::data2, 2);
    value(173, 2, &CLoadXml::getKeyWasteByTime);
    by(&CLoadXml::GetActiveRewardById, &GENERAL_ACTIVE_AWARD::data7, 7);
    by(&CLoadXml::GetActiveTaskById, &GENERAL_ACTIVE_TASK::data6, 6);
    by(&CLoadXml::GetSignInDate, &SIGNIN_DATE::data6, 6);
    by(&CLoadXml::GetMentoring, &MENTORING_DATE::data2, 2);
    by(&CLoadXml::GetAchieveMent, &ACHIEVENMENT::data10, 10);
    by(&CLoadXml::GetChicken, &CHICKEN_DATE::data3, 3);
    in(xml.GetSacTable(), &SacrificeTable::data6, 6);
    by(&CLoadXml::getRoleTaskById, &RoleTaskDetail::data14, 14);
    by(&CLoadXml::getAthleticAwardById, &AthleticAward::data5, 5);
    by(&CLoadXml::getContinuousLogin, &ContinuousLogin::data5, 5);
    in(xml.GetGuildConfig(), &GuildConfig::data2, 2);
    by(&CLoadXml::getSpiritInfoById, &SpiritInfo::data9, 9);
    by(&CLoadXml::getGuildBattleById, &GuildBattle::data15, 15);
    in(xml.getGuildBattleRegulation(), &GuildBattleRegulation::data4, 4);
    by(&CLoadXml::getFourMatrixInfoById, &FourMatrixInfo::data16, 16);
    by(&CLoadXml::getFourBigMatrixInfoById, &FourBigMatrixInfo::data3, 3);
    by(&CLoadXml::getFourMatrixResetInfoById, &FourMatrixResetInfo::data3, 3);
    by(&CLoadXml::GetKongMingData, &KongMingISO::data18, 18);
    by(&CLoadXml::GetTowerBoxReview, &TowerBoxReview::data4, 4);
    by(&CLoadXml::GetNpcData, &NPC_DATA::data7, 7);
    value(24, 3, &CLoadXml::GetBuildType);
    by(&CLoadXml::GetBuyGenBattle, &BUY_GEN_BATTLE::data4, 4);
    in(xml.GetStoreTypeData(), &STORE_TYPE_DATA::data4, 4);
    by(&CLoadXml::GetBattleTime, &BATTLE_TIME::data6, 6, 2);
    by(&CLoadXml::GetPozhenData, &POZHEN_DATA::data16, 16);
    by(&CLoadXml::GetIndexMonster, &INDEX_MONSTER::data2, 2);
    return all;
}

// A missing cell and an empty one both give "". An int never becomes an empty text, so a number
// column that is compared has to be filled in.
std::string cellText(const tinyxml2::XMLElement* row, int column) {
    auto* cell = row->FirstChildElement(("data" + std::to_string(column)).c_str());
    return cell && cell->GetText() ? cell->GetText() : "";
}

// Returns the number of answers compared.
int compareWithFiles(CLoadXml& xml, const std::string& folder) {
    int compared = 0;
    for (const Lookup& lookup : lookups(xml)) {
        tinyxml2::XMLDocument file;
        const std::string path = folder + "table" + std::to_string(lookup.table) + ".xml";
        if (file.LoadFile(path.c_str()) != tinyxml2::XML_SUCCESS) {
            // Reported without ending the test, so the other tables are still compared.
            ADD_FAILURE() << path;
            continue;
        }
        for (auto* row = file.RootElement()->FirstChildElement(); row; row = row->NextSiblingElement()) {
            // The key must be a number, since stoi throws on anything else. Most tables have it in
            // column 1, but some look-ups go by another, such as column 5.
            const std::string key = cellText(row, lookup.keyColumn);
            EXPECT_EQ(lookup.find(std::stoi(key)), cellText(row, lookup.column))
                << "table " << lookup.table << ", key " << key;
            // Counts what was really compared. Without it a table with no rows would pass
            // unnoticed.
            ++compared;
        }
    }
    return compared;
}

}  // namespace

TEST(EveryTable, AnswersWithTheColumnThatIsMeant) {
    TableFolder folder;
    LoginTables::forEach([&]<class Row>() {
        std::string rows;
        // Each cell tells its row and column: column 3 holds 1003 in the first row and 2003 in the
        // second, so an answer from the wrong place can't match. The keys are made the same way,
        // 1001 and 2001 for column 1.
        for (int number : {1, 2}) {
            std::vector<std::string> cells;
            // Must reach the highest column named in lookups(), which is 28.
            for (int column = 1; column <= 31; ++column)
                cells.push_back(std::to_string(number * 1000 + column));
            rows += row(cells);
        }
        // Takes the place of the empty file that the folder made for this table.
        folder.write(Row::table, rows);
    });
    CLoadXml xml;
    xml.LoadTablesXml();
    // Two rows for each look-up. A lower count means that a look-up's table wasn't filled or
    // couldn't be opened.
    EXPECT_EQ(compareWithFiles(xml, folder.tables), 2 * static_cast<int>(lookups(xml).size()));
}

TEST(EveryTable, OfTheSamplePackLoadsWithoutAWarning) {
    engine::files::setSearchPaths({PACK_DIR});
    // Ends the test here if the pack isn't found, before the loader is tried.
    ASSERT_TRUE(engine::files::exists("xmls/tables/tables_path.xml"));
    // Must exist before the loading to catch what that logs.
    LogLines log;
    CLoadXml xml;
    xml.LoadTablesXml();
    EXPECT_EQ(log.lines, std::vector<std::string>());
    // PACK_DIR is a string literal and joins with the one after it. The lower bound keeps a pack
    // of nearly empty tables from passing.
    EXPECT_GT(compareWithFiles(xml, PACK_DIR "/xmls/tables/"), 200);
}
