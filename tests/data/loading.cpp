/*
 * Writes small tables into a test folder, has CLoadXml read them with LoadTablesXml() and compares
 * what its getters and the log then say. The tests give it damaged files, cells without numbers, a
 * disordered index, update folders and a second load. Files and search paths have to be in place
 * before the load, and LogLines has to exist by then to catch its lines. The last two tests look
 * at what survives a load: pointers into rows, and receivers that were handed in earlier.
 */
#include <gtest/gtest.h>

#include "data/BattleRows.h"
#include "data/CampaignRows.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "data/ShopRows.h"
#include "data/SpareRows.h"
#include "data/TextRows.h"
#include "engine/scene/Director.h"
#include "LogLines.h"
#include "TableFolder.h"

namespace {

std::string count(int first, int last) {
    std::string rows;
    for (int i = first; i <= last; ++i) rows += row({std::to_string(i), "text " + std::to_string(i), "0"});
    return rows;
}

// One way to spoil table 166 and what has to be left of it. textOf2 is data2 of the row with key
// 2, or none if that row is absent; count is the number of rows kept.
struct Damage {
    const char* name;
    std::string content;
    const char* logged;  // "" when nothing is wrong
    std::string textOf2;
    int count;
};

}  // namespace

// Table 166 has a number and two texts, table 7 two numbers.
TEST(Loading, DamageCostsOneLineAndWhatIsDamaged) {
    // A cell written as - comes out as a missing column. Without data2 the row stays, but without
    // a readable data1 it has no key and is dropped, so three rows leave two. A file cut off at
    // its end gives no rows at all.
    const Damage cases[] = {
        {"sound", "<r>" + count(1, 3) + "</r>", "", "text 2", 3},
        {"rows of any name after the first",
         "<r><other/>" + count(1, 1) + "<x><data1>2</data1><data2>b</data2><data3/></x></r>", "", "b", 2},
        {"later row of a key", "<r>" + count(1, 2) + row({"2", "new", "0"}) + "</r>", "", "new", 2},
        {"empty file", "", "table166.xml is no table", "none", 0},
        {"cut", "<r>" + count(1, 3).substr(0, 90), "table166.xml is no table", "none", 0},
        {"a page", "<html><body>404</body></html>", "table166.xml is no table", "none", 0},
        {"no column", "<r>" + count(1, 1) + row({"2", "-", "0"}) + "</r>",
         "table166.xml, row 2: data2 is missing", "", 2},
        {"no key", "<r>" + count(1, 1) + row({"-", "b", "0"}) + count(2, 2) + "</r>",
         "table166.xml, row 2: data1 is missing; left out", "text 2", 2},
        {"a key that is no number", "<r>" + row({"b", "b", "0"}) + count(2, 2) + "</r>",
         "table166.xml, row 1: data1 can't be read; left out", "text 2", 1},
    };
    for (const Damage& damage : cases) {
        SCOPED_TRACE(damage.name);
        TableFolder folder;
        // Table 7 is sound in each case, so the 50 read below shows that damage in table 166 costs
        // no other table its rows.
        folder.write(7, row({"5", "50"}));
        folder.writeFile("table166.xml", damage.content);
        LogLines log;
        CLoadXml xml;
        xml.LoadTablesXml();
        const LevelOpen* second = xml.getLevelOpenByLevel(2);
        EXPECT_EQ(second ? second->data2 : "none", damage.textOf2);
        EXPECT_EQ(xml.getLevelOpenMap().size(), damage.count);
        EXPECT_EQ(xml.GetGenExp(5)->data2, 50);
        ASSERT_EQ(log.lines.size(), *damage.logged ? 1u : 0u);
        if (*damage.logged) {
            EXPECT_EQ(log.lines[0].find(damage.logged), 0u) << log.lines[0];
        }
    }
}

TEST(Loading, CellsThatHoldNoNumberReadAsZero) {
    TableFolder folder;
    // Reading stops at the first character that does not belong to the number, so -12abc gives
    // -12. 99999999999 does not fit an int and ends at the largest one instead of wrapping round.
    folder.write(7, row({"1", ""}) + row({"2", "much"}) + row({"3", " -12abc"}) + row({"4", "99999999999"}));
    // Lists within a cell end early: the gap after 1_20_3 hides 2_2_2, and the 0 after 302 hides
    // the 4.
    folder.write(91, row({"1", "", "0", "1_20_3,,2_2_2", "0", "0", "0", "301,302,0,4", "", "", "0", "0", "0",
                          "0", "0", "0"}));
    LogLines log;
    CLoadXml xml;
    xml.LoadTablesXml();
    EXPECT_EQ(xml.GetGenExp(1)->data2, 0);
    EXPECT_EQ(xml.GetGenExp(2)->data2, 0);
    EXPECT_EQ(xml.GetGenExp(3)->data2, -12);
    EXPECT_EQ(xml.GetGenExp(4)->data2, 2147483647);
    EXPECT_EQ(xml.GetPozhenData(1)->data4.size(), 1u);
    EXPECT_EQ(xml.GetPozhenData(1)->data8, (std::vector<int>{301, 302}));
    EXPECT_EQ(log.lines.size(), 4u);
}

TEST(Loading, ChaptersWithoutEndAndStageNoneAreLeftOut) {
    TableFolder folder;
    const auto chapter = [](const char* id, const char* first, const char* last) {
        return row({id, "", "1", first, last, "0", "0", "0", "0", "", "1001", "", "0", "1"});
    };
    // All five chapters share build 1001 and difficulty 1, so the 1110 expected below can only be
    // the end of chapter 7.
    folder.write(117, chapter("1", "1101", "99999999") + chapter("3", "-99999999999", "99999999999") +
                          chapter("5", "99999999999", "99999999999") + chapter("7", "1101", "1110") +
                          chapter("9", "0", "0"));
    std::vector<std::string> stage(27, "0");
    folder.write(118, row(stage));
    LogLines log;
    CLoadXml xml;
    xml.LoadTablesXml();
    ASSERT_EQ(xml.GetNewMapData().size(), 2u);
    EXPECT_EQ(xml.GetNewMapDataForBuildId(1001, 1)->data5, 1110);
    EXPECT_EQ(xml.GetFlightLevelData(0), nullptr);
    EXPECT_EQ(log.lines.at(0), "table117.xml, row 1 is impossible; left out");
}

TEST(Loading, IndexWithGapsAndDisorder) {
    TableFolder folder;
    folder.write(7, row({"1", "10"}));
    folder.write(10, row({"1", "a", "0", "b", "c"}));
    folder.write(44, row({"1", "0", "text"}));
    // The index decides what is read. Numbers may be skipped, as from 7 to 44, but they must rise:
    // table10 after table44 is passed over with a line in the log, and its row stays unknown
    // although the file is there.
    folder.writeFile("tables_path.xml",
                     "<r><data><table7>any</table7></data><data><table44/></data><data><table10/></"
                     "data><data><x/></data></r>");
    LogLines log;
    CLoadXml xml;
    xml.LoadTablesXml();
    EXPECT_TRUE(xml.GetGenExp(1));
    EXPECT_TRUE(xml.GetTextData(1));
    EXPECT_FALSE(xml.getGenQuality(1));
    EXPECT_EQ(log.lines.at(0), "tables_path.xml, row 3: table10 is no table or out of order");
    EXPECT_EQ(log.lines.at(1), "tables_path.xml, row 4: x is no table or out of order");
}

TEST(Loading, ADamagedUpdateFallsBackToTheNextFolder) {
    TableFolder folder;
    folder.write(7, row({"1", "10"}));
    engine::files::createFolder(folder.folder.path + "update/xmls/tables/");
    engine::files::writeFile(folder.folder.path + "update/xmls/tables/tables_path.xml", "<r><data>");
    engine::files::addSearchPath(folder.folder.path + "update", true);
    CLoadXml xml;
    xml.LoadTablesXml();
    EXPECT_TRUE(xml.GetGenExp(1));
}

TEST(Loading, AnUpdateMayBringSomeTablesOnly) {
    TableFolder folder;
    folder.write(7, row({"1", "10"}));
    folder.write(44, row({"1", "0", "old"}));
    const std::string update = folder.folder.path + "update/xmls/tables/";
    // The index names tables 7 and 44, but the update brings only table44.xml. Each file is looked
    // up by itself, so table 7 still comes from the first folder while the new table 44 hides the
    // old one.
    engine::files::writeFile(update + "tables_path.xml",
                             "<r><data><table7/></data><data><table44/></data></r>");
    engine::files::writeFile(update + "table44.xml", "<r>" + row({"1", "0", "new"}) + "</r>");
    engine::files::addSearchPath(folder.folder.path + "update", true);
    CLoadXml xml;
    xml.LoadTablesXml();
    ASSERT_TRUE(xml.GetGenExp(1));
    EXPECT_EQ(xml.GetTextData(1)->data3, "new");
}

TEST(Loading, WithoutAnIndexTheProcessEnds) {
    TestFolder empty;
    // The load runs in a child process, because it ends the process it runs in.
    EXPECT_EXIT(CLoadXml().LoadTablesXml(), testing::ExitedWithCode(255), "--Load Xml Failed!");
}

TEST(Loading, RowsStayWhereTheyAreAtASecondLogin) {
    TableFolder folder;
    folder.write(7, count(1, 1));
    auto write = [&](const char* value) {
        folder.write(7, row({"1", value}));
        folder.write(172, row({"1", "10", "1_5", value, "-", "1"}) +
                              row({"2", "20", "1_5", value, "-", "1"}) +
                              row({"3", "10", "2_6", value, "-", "2"}));
        folder.write(178, row({"-", value, "2", "3", "4", "5"}));
        folder.write(183, row({"1", value, "2", "3"}) + row({"1", value, "2", "3"}));
        std::vector<std::string> skill(28, "0");
        skill[0] = "1";
        skill[16] = value;
        folder.write(185, row(skill));
    };
    write("100");
    CLoadXml xml;
    xml.LoadTablesXml();
    // These pointers are taken before the second load and read after it, so a load has to write
    // into the rows that exist instead of building new ones.
    const S_GEN_EXP* level = xml.GetGenExp(1);
    const TownBox* box = xml.getTownBoxById(3);
    const auto* exchange = xml.getFourBeastsConversion(1);
    // The name is a temporary that is gone after this statement, so the reference has to lead into
    // storage that lasts. A row that a later load brings for the name shows up through it.
    const std::string& setting = xml.GetGlobalVariablesConfigt(std::string("absent"));

    write("200");
    folder.write(75, row({"absent", "now there"}));
    xml.LoadTablesXml();
    EXPECT_EQ(level->data2, 200);
    EXPECT_EQ(box->data4, 200);
    EXPECT_EQ((*exchange)[0], 200);
    EXPECT_EQ(setting, "now there");
    // This map can hold several rows of one key, so a second load that only added would leave 6.
    EXPECT_EQ(xml.getTownBoxMap().size(), 3u);
    EXPECT_EQ(xml.getEquipPrice(1, 1), 200);
    EXPECT_EQ(xml.getFourBeastsConversion(2), nullptr);
    EXPECT_EQ(xml.getFourBeastBuyTime(), std::vector<int>{200});
}

TEST(Loading, StoresGetTheirRowsWheneverTheyAsk) {
    TableFolder folder;
    std::vector<std::string> monster(22, "7");
    monster[0] = "2001";
    folder.write(121, row(monster));
    std::vector<std::string> values;
    for (int i = 1; i <= 21; ++i) values.push_back(std::to_string(i));
    folder.write(162, row(values));
    CLoadXml xml;
    xml.LoadTablesXml();

    std::vector<int> monsters;
    // The receiver gets the loaded rows at once and is called again by the next load, hence two
    // entries at the end. What it captures by reference must live until the last load.
    xml.sendRowsTo<Monster>([&](const Monster& row) { monsters.push_back(row.data1); });
    EXPECT_EQ(monsters, std::vector<int>{2001});
    std::vector<int> properties;
    xml.sendPropertyRowsTo([&](const AddPropertyData& row, int genType) {
        properties = {genType, row.level, row.values[0], row.values[19]};
    });
    EXPECT_EQ(properties, (std::vector<int>{2, 1, 2, 21}));
    xml.LoadTablesXml();
    EXPECT_EQ(monsters, (std::vector<int>{2001, 2001}));
}
