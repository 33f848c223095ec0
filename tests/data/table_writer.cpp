/*
 * Runs writeTables() on short sources and checks its result from both sides. Sound sources are
 * written as tables, read back with CLoadXml and compared row by row with what formulas, ranges
 * and references should give. Faulty ones must be refused with a message and leave no tables
 * behind. Each source is made of the shared text world, often army, and the lines of the test
 * itself, in that order.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "data/BattleRows.h"
#include "data/CampaignRows.h"
#include "data/ItemRows.h"
#include "data/TextRows.h"
#include "LogLines.h"
#include "sample/pack/Tables.h"
#include "TableFolder.h"

namespace {

class TableWriter : public testing::Test {
  protected:
    TableWriter() {
        // The writer looks for the list of columns in the folder of its source, so each test needs
        // a copy there.
        std::filesystem::copy(SOURCE_DIR "/sample/tables/columns.txt", folder.path + "columns.txt");
    }

    // What the writer says about the source; empty when it is satisfied.
    std::string write(const std::string& source) {
        engine::files::writeFile(folder.path + "a.txt", source);
        testing::internal::CaptureStderr();
        bool isWritten = writeTables(folder.path, folder.path + "commands.txt", folder.path + "xmls/tables");
        std::string said = testing::internal::GetCapturedStderr();
        // Holds for each call of the helper: the writer either succeeds in silence or fails and
        // says why.
        EXPECT_EQ(isWritten, said.empty());
        return said;
    }

    TestFolder folder;
};

const std::string world = R"([qualities] quality
1..11
[items] id name quality type text
10001 | Sword | 2 | 1 | Old
[backgrounds] id picture
1..2 | $(id).jpg
[scenes] id name
@backgrounds | Field
[sites] id
@stages
)";

// A column with = in its heading gets that value in each row and takes no cell, so 1100 | First |
// 102 103 fills id, name and monsters. The text ends inside stages, and a test appends its stage
// rows directly.
const std::string army =
    R"([generals] id name quality soldier camp introduction=x skill=0 attack=10 soldiers=100 defence=5
1 | Liu | 1 | 2 | 3
[monsters] id general=1 skill=0 attack=$(general.attack*level) defence=5 soldiers=100
101..103
[stages] id name text=x scene=1 monsters
)";

}  // namespace

TEST_F(TableWriter, WorksOutFormulasRangesAndReferences) {
    engine::files::writeFile(
        folder.path + "commands.txt",
        "# comment\n2 EnterHandler ReqEnterMsg RespEnterMsg\n190 IHandler190 - RespPush push\n");
    ASSERT_EQ(write(world + R"(
[openings] level
1..10
5 | text=A {|255,0,0|new/} hall\nopens
[strengthening] level cost
1..40 | $(100 * level * level - max(level, 10) / 2)
[guardValues] level values=$(level + 100*n)
0..2
[stages] id name text scene=$(id % 2 + 1) monsters rewards=10001_1_10000
1101 | First | It
     | 0 0
1102 | Second | Goes on | | after=1101
)"),
              "");
    CLoadXml xml;
    LogLines log;
    xml.LoadTablesXml();
    EXPECT_EQ(log.lines, std::vector<std::string>());
    // The single row 5 replaces that key from the range 1..10 and does not add an eleventh.
    EXPECT_EQ(xml.getLevelOpenMap().size(), 10u);
    EXPECT_EQ(xml.getLevelOpenByLevel(5)->data3, "A {|255,0,0|new/} hall\nopens");
    // 100 * 40 * 40 is 160000, less max(40, 10) / 2 = 20.
    EXPECT_EQ(xml.GetEquipStrongMoney(40), 159980);
    EXPECT_EQ(xml.GetFlightLevelData(1102)->data22, 1101);
    // The default formula for the scene gives 1101 % 2 + 1 = 2.
    EXPECT_EQ(xml.GetFlightLevelData(1101)->data15, 2);
    EXPECT_EQ(xml.GetCheckpointConf(1102)->data2, "Second");
    EXPECT_EQ(xml.GetMsgCmdByReq("ReqEnterMsg")->data1, 2);
    // n counts the values of a row from 1, so the last of the 20 is level + 100 * 20.
    xml.sendPropertyRowsTo(
        [](const AddPropertyData& row, int) { EXPECT_EQ(row.values[19], 2000 + row.level); });
}

TEST_F(TableWriter, FollowsReferences) {
    ASSERT_EQ(write(world + army + "1100 | First | 102 103\n"), "");
    CLoadXml xml;
    xml.LoadTablesXml();
    // Attack is 10 times the level, 20 for monster 102 and 30 for 103. The other parts, 5 and 10,
    // are the same for both, which makes 80 in all.
    EXPECT_EQ(xml.GetFlightLevelData(1100)->data27, 20 + 30 + 2 * (5 + 10)) << "the sum over all monsters";
    xml.sendRowsTo<Monster>([](const Monster& monster) {
        EXPECT_EQ(monster.data2, "Liu");
        EXPECT_EQ(monster.data4, 2);
    });
}

TEST_F(TableWriter, RefusesWithFileRowAndReason) {
    const std::pair<const char*, const char*> cases[] = {
        {"[nothing] id\n", "a.txt:11: no table \"nothing\" in columns.txt\n"},
        {"[items] id colour\n", "a.txt:11: items has no column \"colour\"\n"},
        {"[items] id name\n10002\n", "a.txt:12: too few cells\n"},
        {"[items] id\n10002 | Axe\n", "a.txt:12: one cell too many: \"Axe\"\n"},
        {"[items] id\n10002 | weight=3\n", "a.txt:12: items has no column \"weight\"; see columns.txt\n"},
        {"[items] id name quality type text\n10001 | Axe | 2 | 1 | New\n",
         "a.txt:12: items: 10001 stands already at a.txt:4\n"},
        {"[items] id name quality type text\n10002 | Axe | 9 | 1 | New\n",
         "a.txt:12: items: quality: \"9\" is outside 1..5\n"},
        {"[items] id name quality type text\n10002 | Axe | red | 1 | New\n",
         "a.txt:12: items: quality: \"red\" is no number\n"},
        {"[wheelExtras] id item\n1 | 10009\n", "a.txt:12: wheelExtras: item: \"10009\" is no key of items\n"},
        {"[market] id goods price\n1 | 1_10001 | 0\n",
         "a.txt:12: market: goods: \"1_10001\" is not of the form #_goods_#\n"},
        {"[strengthening] level cost\n1 | $(level / 0)\n", "a.txt:12: strengthening: cost: division by 0\n"},
        {"[strengthening] level cost\n1 | $(cost + 1)\n",
         "a.txt:12: strengthening: cost: a formula that needs itself\n"},
        {"[forbidden] id word\n1 | a\n3 | c\n",
         "a.txt:12: forbidden: keys count from 1 without gaps, but 2 is missing\n"},
        {"1101 | First | 102 102\n", "stages: monster 102 stands twice\n"},
        {"1101 | First | 102 0 103\n", "stages: monster 103 stands after a 0\n"},
        {"1101 | First | 102\n[items] id name quality type text stages\n10002 | Axe | 1 | 1 | New | 1101\n",
         "items: stage 1101 does not give it\n"},
        {"[settings] name value\nfirst_generral_id_1 | 1\n",
         "settings: firstBattle has no armies for general 1\n"},
        {"1101 | First | 102 | souls=1_1_10000\n", "generals: a stage gives its souls, but dropped is 0\n"},
    };
    for (auto [source, reason] : cases) {
        // Cases that begin with a digit are bare stage rows and need army in front, whose last
        // heading is stages. The others bring their own heading and follow world directly.
        bool isStage = source[0] == '1';
        std::string said = write(world + (isStage ? army : "") + source);
        EXPECT_NE(said.find(reason), std::string::npos) << source << said;
    }
    // Nothing may be written until the whole source is found sound, so not even the folder exists
    // after these cases.
    EXPECT_FALSE(std::filesystem::exists(folder.path + "xmls"));
}
