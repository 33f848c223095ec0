/*
 * Checks what the getters of CLoadXml answer once tables are loaded: which row they choose, in
 * what order lists come and what an unknown key gives. Tests on the Lookups fixture write their
 * tables into its folder first, call load() and then ask xml. Unknown keys are answered in
 * different ways, with null, -1, 0, a blank row or the last row, so callers must know which getter
 * does what. The tests at the end need no tables and check how joined cells are split and read.
 */
#include <gtest/gtest.h>

#include "data/BattleRows.h"
#include "data/CampaignRows.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "data/ShopRows.h"
#include "data/SpareRows.h"
#include "data/TextRows.h"
#include "LogLines.h"
#include "TableFolder.h"

namespace {

// A row of `size` cells that hold 0, but for those given by column.
std::string sparse(size_t size, const std::map<int, std::string>& given) {
    std::vector<std::string> cells(size, "0");
    // Columns count from 1 like data1, so column 10 lands in cells[9]. Nothing checks the range: a
    // column must lie between 1 and size.
    for (const auto& [column, text] : given) cells[static_cast<size_t>(column - 1)] = text;
    return row(cells);
}

}  // namespace

class Lookups : public testing::Test {
  protected:
    // Not done in the constructor, since a test has to write its tables before they are read.
    void load() { xml.LoadTablesXml(); }
    TableFolder folder;
    CLoadXml xml;
};

TEST_F(Lookups, CommandsByIdAndRequest) {
    // Rows may end early. The request is the fourth cell, so of these three only command 2 has
    // one.
    folder.write(50, row({"190", "IHandler190"}) + row({"2", "EnterHandler", "-", "ReqEnterMsg"}) +
                         row({"3", "Other"}));
    load();
    EXPECT_EQ(xml.GetMsgCmdById(190)->data2, "IHandler190");
    EXPECT_EQ(xml.GetMsgCmdByReq("ReqEnterMsg")->data1, 2);
    EXPECT_EQ(xml.GetMsgCmdByReq("")->data1, 3);
    EXPECT_EQ(xml.GetMsgCmdByReq("ReqNothingMsg"), nullptr);
}

TEST_F(Lookups, Notices) {
    folder.write(187, row({"1", "0", "1", "title"}));
    load();
    EXPECT_FALSE(xml.Load_GameNotice("<html><body>502</body></html>"));
    EXPECT_FALSE(xml.Load_GameNotice("no connection"));
    // Still empty although load() ran with table 187 in place: its rows join the notices only with
    // the call of Load_187() below.
    EXPECT_TRUE(xml.getGamePlacardData().empty());
    // The length 5 is needed, or the string would end before its leading zero byte. Text behind a
    // zero must not spoil the notice in front of it.
    EXPECT_TRUE(
        xml.Load_GameNotice("<r>" + row({"1", "0", "1", "news"}) + "</r>" + std::string("\0rest", 5)));
    xml.Load_187();
    // Both notices have key 1 and both stay, in the order in which they were loaded.
    ASSERT_EQ(xml.getGamePlacardData().size(), 2u);
    EXPECT_EQ(xml.getGamePlacardData()[0].data4, "news");
    EXPECT_EQ(xml.getGamePlacardData()[1].data4, "title");
}

TEST_F(Lookups, GeneralsByFilter) {
    // Column 10 is the number of souls needed. Before a soul count is set only general 3, who
    // needs 0, can be recruited; afterwards general 2 has just enough with 60, and general 1 is
    // one short with 59.
    folder.write(113, sparse(24, {{1, "1"}, {10, "60"}, {19, "1"}}) +
                          sparse(24, {{1, "2"}, {10, "60"}, {19, "2"}}) +
                          sparse(24, {{1, "3"}, {10, "0"}, {19, "4"}}));
    load();
    auto ids = [&](int filter) {
        std::vector<int> found;
        for (auto& [id, general] : xml.GetGenIDConfigDataSort(static_cast<FilterGenType>(filter)))
            found.push_back(id);
        return found;
    };
    EXPECT_EQ(ids(FILTER_RECRUITABLE), std::vector<int>{3});
    xml.setSoulCount([](int general) { return general == 2 ? 60 : 59; });
    // The position in this list is the number of the filter. It need not equal column 19: general
    // 1 has 1 there and is found by filter 5.
    const std::vector<int> expected[] = {{1, 2, 3}, {2, 3}, {2}, {}, {3}, {1}, {}};
    for (int filter = 0; filter <= 6; ++filter) EXPECT_EQ(ids(filter), expected[filter]) << filter;
}

TEST_F(Lookups, ChaptersOfAStage) {
    auto chapter = [](const char* id, const char* difficulty, const char* first, const char* last,
                      const char* build) {
        return sparse(14, {{1, id}, {3, difficulty}, {4, first}, {5, last}, {11, build}});
    };
    // Both ends belong to a chapter, so stage 1105 lies in chapters 1 and 2, and chapter 1
    // answers. Stage 2111 is one past the end of chapter 3 and lies in none.
    folder.write(117, chapter("3", "1", "2101", "2110", "1002") + chapter("1", "1", "1101", "1105", "1001") +
                          chapter("2", "2", "1105", "1210", "1009"));
    load();
    EXPECT_EQ(xml.GetNewMapBuildId(1105), 1001);
    EXPECT_EQ(xml.GetNewMapBuildId(2111), -1);
    EXPECT_EQ(xml.GetNewMapDataForBuildId(1009, 2)->data1, 2);
    EXPECT_EQ(xml.GetNewMapDataForBuildId(1009, 1), nullptr);
    EXPECT_EQ(xml.GetMaxHardLv(1002), 1);
    EXPECT_EQ(xml.GetMaxHardLv(1003), 0);
}

TEST_F(Lookups, FourBeastsSumUpADifficulty) {
    std::string rows;
    for (int stage = 1; stage <= 5; ++stage) {
        // Ids 211 to 215 all meet in the entry (1, 1). Their counts add up, 1 + 2 + 3 + 4 + 5 =
        // 15, while the item 3001 and the 900 are taken over once.
        rows += sparse(
            17, {{1, std::to_string(210 + stage)}, {11, "3001_" + std::to_string(stage)}, {17, "900"}});
    }
    // The ids 995 and -5 fall outside the grid and must not be used as an index. Inside the grid
    // an entry without rows is four zeros; outside it the answer is null.
    folder.write(149, rows + sparse(17, {{1, "995"}, {11, "1_1"}}) + sparse(17, {{1, "-5"}, {11, "x"}}));
    load();
    EXPECT_EQ(*xml.getFourBeastsData(1, 1), (std::array{3001, 15, 900, 1}));
    EXPECT_EQ(*xml.getFourBeastsData(0, 0), (std::array{0, 0, 0, 0}));
    EXPECT_EQ(xml.getFourBeastsData(4, 0), nullptr);
    EXPECT_EQ(xml.getFourBeastsData(0, -1), nullptr);
}

TEST_F(Lookups, TownBoxesKeepAllRowsOfAKey) {
    // The map is sorted by the second cell and keeps the order of the file within one key: 8, 9
    // and 7 under 10, then 7 under 20. Looking up id 7 takes the first in that order, so the item
    // is 4 and not 105.
    folder.write(172, row({"7", "20", "2_105", "3", "-", "1"}) + row({"8", "10", "1_9", "1", "-", "2"}) +
                          row({"9", "10", "1_9", "1", "-", "1"}) + row({"7", "10", "1_4", "1", "-", "0"}));
    folder.write(173, row({"1", "2"}) + row({"2", "5"}));
    load();
    std::vector<int> order;
    for (auto& [key, box] : xml.getTownBoxMap()) order.push_back(box.data1);
    EXPECT_EQ(order, (std::vector<int>{8, 9, 7, 7}));
    EXPECT_EQ(xml.getTownBoxById(7)->itemId, 4);
    EXPECT_FALSE(xml.getTownBoxById(8)->rare);
    EXPECT_TRUE(xml.getTownBoxById(9)->rare);
    EXPECT_EQ(xml.getKeyWasteByTime(2), 5);
    EXPECT_EQ(xml.getKeyWasteByTime(3), -1);
}

TEST_F(Lookups, ItemsAndTheForge) {
    auto item = [](const char* id, const char* type) { return sparse(23, {{1, id}, {4, type}, {13, "2"}}); };
    folder.write(119, item("10", "2") + item("11", "2") + item("20", "3") + item("21", "3"));
    // Each row leads from the item in its third cell to the one in its fifth. Item 30 is not in
    // table 119, so the row that makes 20 from it adds nothing to the list.
    folder.write(143, row({"-", "-", "10", "0", "11", "0"}) + row({"-", "-", "20", "0", "21", "0"}) +
                          row({"-", "-", "30", "0", "20", "0"}));
    // Item 99 does not exist either, which keeps 10 out of the list of equipment. A material
    // without an underscore, as the second one here, has its only number as the count too.
    folder.write(144, row({"-", "21", "20", "1001_5", "1001", "0_0", "0_0", "300"}) +
                          row({"-", "99", "10", "0", "0", "0", "0", "0"}));
    folder.write(178, row({"-", "1", "2", "3", "4", "5"}) + row({"-", "6", "7", "8", "9", "10"}));
    load();
    EXPECT_EQ(xml.GetCombindGemToolList(true), std::vector<int>{11});
    EXPECT_EQ(xml.GetCombindGemToolList(false), std::vector<int>{21});
    EXPECT_EQ(xml.GetCombindEquipList(), std::vector<int>{20});
    const auto& materials = xml.GetCombindEquipInfo(20)->materials;
    EXPECT_EQ(materials[0].itemId, 1001);
    EXPECT_EQ(materials[0].num, 5);
    EXPECT_EQ(materials[1].num, 1001);
    // The level picks the row, counted from 1, and the quality the price within it: quality 3 at
    // level 2 is the 8. Either one out of range costs 0.
    const int prices[][3] = {{3, 2, 8}, {5, 1, 5}, {6, 1, 0}, {0, 1, 0}, {1, 3, 0}, {1, 0, 0}};
    for (auto [quality, level, price] : prices) EXPECT_EQ(xml.getEquipPrice(quality, level), price);
}

TEST_F(Lookups, GoodsInJoinedCells) {
    folder.write(141, row({"1", "0", "-", "2_105_30", "1_200"}));
    // The goods 1_7 lack their third part, so the count is 0 and one line is logged, but the item
    // is still read.
    folder.write(154, row({"1", "0", "-", "1_7", "3_10"}));
    LogLines log;
    load();
    const MysteryStoreTable& souls = *xml.GetMysteryItemById(1);
    EXPECT_EQ((std::vector{souls.kind, souls.itemId, souls.count, souls.currency, souls.price}),
              (std::vector{2, 105, 30, 1, 200}));
    EXPECT_EQ(xml.getMarketItemById(1)->itemId, 7);
    EXPECT_EQ(xml.getMarketItemById(1)->count, 0);
    EXPECT_EQ(log.lines.size(), 1u);
}

TEST_F(Lookups, RowsOfTheBattle) {
    folder.write(133, sparse(31, {{1, "5"},
                                  {11, "1_100,2_5"},
                                  {12, "1"},
                                  {16, "2_7"},
                                  {17, "2"},
                                  {23, "12500"},
                                  {28, ""},
                                  {31, "tip"}}));
    // Positions are moved on reading: here 450 is taken from x, so 650 becomes 200 and y stays
    // 400. In table 153 both lose 200, so 300 and 250 become 100 and 50.
    folder.write(152, row({"1", "650", "400", "0", "0", "0", "0", "0", "0", "450", "360"}));
    folder.write(153, row({"1", "300", "250", "0", "0", "0", "0", "0", "0", "0", "0"}));
    load();
    xml.sendRowsTo<_FlightSkill_>([](const _FlightSkill_& skill) {
        EXPECT_EQ(skill.data11, "1_100,2_5");
        EXPECT_EQ(skill.data16, "2_7");
        EXPECT_TRUE(skill.data12);
        EXPECT_FALSE(skill.data17);
        // The cell counts ten-thousandths: 12500 is 1.25.
        EXPECT_FLOAT_EQ(skill.data23, 1.25f);
        EXPECT_EQ(skill.data31, "tip");
    });
    int seen = 0;
    xml.sendRowsTo<GenStation>([&](const GenStation& station) {
        EXPECT_EQ(station.points[0], (engine::Vec2{200, 400}));
        EXPECT_EQ(station.points[4], (engine::Vec2{0, 360}));
        ++seen;
    });
    xml.sendRowsTo<SooildStation>([&](const SooildStation& station) {
        EXPECT_EQ(station.points[0], (engine::Vec2{100, 50}));
        ++seen;
    });
    // Expectations inside a receiver check nothing if it is not called, so the calls are counted.
    EXPECT_EQ(seen, 2);
}

TEST_F(Lookups, LevelsAndHalls) {
    folder.write(97, row({"1", "10"}) + row({"2", "20"}));
    folder.write(115, row({"2", "", "", "", "a.png", "30", ""}) + row({"1", "", "", "", "a.png", "40", ""}) +
                          row({"3", "", "", "", "closed", "5", ""}));
    folder.write(168, sparse(18, {{1, "4"}, {7, "second"}, {8, "1_12"}, {9, "77"}, {18, "last"}}));
    folder.write(180, row({"1", "100"}) + row({"2", "300"}));
    folder.write(181, row({"1", "10", "0", "1"}) + row({"2", "20", "0", "2"}));
    load();
    // Past the last row the last one goes on to answer, so the ninth purchase costs as much as the
    // second.
    EXPECT_EQ(xml.GetPzBuyCountCost(9)->data2, 20);
    EXPECT_EQ(xml.getCurBuildingVec(), (std::vector<int>{1, 2}));
    // The closed building has the lowest level, 5, and must not count.
    EXPECT_EQ(xml.getGenTrainMinLv(), 30);
    const GenLuck& fates = *xml.getGenLuckInfoById(4);
    EXPECT_EQ(fates.names[1] + fates.conditions[1] + std::to_string(fates.bonuses[1]) + fates.descriptions[3],
              "second1_1277last");
    // The answer is the first level whose number is above the given one. 100 has reached level 1
    // exactly and leads to 2; nothing is above 300, hence -1.
    EXPECT_EQ(xml.getRuseSkillAddToLevel(100), 2);
    EXPECT_EQ(xml.getRuseSkillAddToLevel(300), -1);
    EXPECT_EQ(xml.getRuseSkillLevelExpById(3), -1);
    EXPECT_TRUE(xml.getRuseSkillOpenInfoById(1).data4);
    EXPECT_FALSE(xml.getRuseSkillOpenInfoById(2).data4);
    EXPECT_EQ(xml.getRuseSkillOpenInfoById(9).data1, 0);
}

TEST(Lists, KeepEmptyPieces) {
    // The 9 must vanish: these functions replace what the list held, while those of the next test
    // add to it.
    std::vector<int> numbers{9};
    CLoadXml::ParseCommaInt("1, 2,", numbers);
    EXPECT_EQ(numbers, (std::vector<int>{1, 2, 0}));
    CLoadXml::intParseUnderlineInt("3_10", numbers);
    EXPECT_EQ(numbers, (std::vector<int>{3, 10}));
    std::vector<std::string> texts;
    CLoadXml::ParseCommaString("a, b", texts);
    EXPECT_EQ(texts, (std::vector<std::string>{"a", " b"}));
    CLoadXml::ParseCommaString("", texts);
    EXPECT_EQ(texts, std::vector<std::string>{""});
}

TEST(Lists, EndAtTheFirstZero) {
    std::vector<ItemCount> items{{7, 7}};
    // Only the first two parts of 1001_5_1 count, and 1002 alone serves as item and number. The
    // item 0 ends the list, so 1003 is not reached; with the 7 from before that makes three.
    CLoadXml::GetItemFromString("1001_5_1,1002,0_9,1003_1", items);
    ASSERT_EQ(items.size(), 3u);
    EXPECT_EQ(std::pair(items[1].itemId, items[1].num), std::pair(1001, 5));
    EXPECT_EQ(std::pair(items[2].itemId, items[2].num), std::pair(1002, 1002));
    std::vector<int> numbers{9};
    CLoadXml::GetPozhenRewardFromString("3,0,4", numbers);
    EXPECT_EQ(numbers, (std::vector<int>{9, 3}));
    std::vector<PZ_BATTLE> battles;
    CLoadXml::GetPozhenBattleFromString("2_25_3,4_5", battles);
    ASSERT_EQ(battles.size(), 2u);
    EXPECT_EQ(std::tuple(battles[0].first, battles[0].second, battles[0].third), std::tuple(2, 25, 3));
    EXPECT_EQ(battles[1].third, 5);
}

TEST(Cells, ReadWhatTheTextStartsWith) {
    // The fraction is cut off towards zero; rounding down would give -4.
    EXPECT_EQ(strtoi(" -3.9x"), -3);
    EXPECT_FLOAT_EQ(strtof(" 3.9x"), 3.9f);
    EXPECT_TRUE(strtob("1"));
    EXPECT_FALSE(strtob("0"));
}
