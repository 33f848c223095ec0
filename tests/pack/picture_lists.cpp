/*
 * Checks how text lists of pictures become orders, each a file name with the recipe that makes it.
 * A test writes its list into a temporary folder that also holds a small table, lets
 * readPictureLists read both, and compares the orders in sequence, or the faults and exceptions
 * with the line they name.
 */
#include <gtest/gtest.h>
#include <stdlib.h>

#include <fstream>

#include "PictureList.h"

namespace {

// A folder with one picture list and one table.
class PictureListTest : public testing::Test {
  protected:
    PictureListTest() {
        char name[] = "/tmp/pictures-XXXXXX";
        folder = mkdtemp(name);
        // The row numbered 0 must yield neither a picture nor a fault: the table test below
        // expects nothing for it.
        std::ofstream(folder / "table7.xml") << "<table><data><data1>7</data1><data2>呂布</data2></data>"
                                                "<data><data1>0</data1><data2>無</data2></data>"
                                                "<data><data1>12</data1><data2>龐統</data2></data></table>";
    }
    ~PictureListTest() override { std::filesystem::remove_all(folder); }

    PictureLists read(const std::string& list) {
        // The stream is a temporary, so the file is flushed and closed at the end of this
        // statement, before it is read.
        std::ofstream(folder / "list.txt") << list;
        return readPictureLists(folder, folder);
    }

    std::filesystem::path folder;
};

std::string described(const PictureLists& lists) {
    std::string text;
    for (const PictureOrder& order : lists.orders) text += order.file + " = " + order.recipe + "\n";
    return text;
}

}  // namespace

// The line "7 呂布 other" serves both families above it: $1 and $2 are its words after the number,
// and %3 pads 7 to 007. The range 9..10 includes both ends.
TEST_F(PictureListTest, FamiliesShareTheirLines) {
    EXPECT_EQ(described(read("# comment\n"
                             "close.png  round 64 close\n"
                             "head%.png  head $1 $2\n"
                             "name%3.png text 34 $1\n"
                             "  7 呂布 other\n"
                             "cell%.png  cell 114 %\n"
                             "  9..10\n")),
              "close.png = round 64 close\n"
              "head7.png = head 呂布 other\n"
              "name007.png = text 34 呂布\n"
              "cell9.png = cell 114 9\n"
              "cell10.png = cell 114 10\n");
}

TEST_F(PictureListTest, TablesAskForPicturesAndWhatIsListedByNameComesFirst) {
    const PictureLists lists = read(
        "head%.png  head $1\n"
        "  table 7 1 2\n"
        "  12 鳳雛\n"
        "icon%.png  must-exist\n"
        "  table 7 1\n"
        "icon7.png  dot\n");
    // 12 has a line of its own, so 鳳雛 wins over the table's 龐統, and icon7.png keeps its dot
    // although the table names 7 too.
    EXPECT_EQ(described(lists), "head12.png = head 鳳雛\nicon7.png = dot\nhead7.png = head 呂布\n");
    ASSERT_EQ(lists.faults.size(), 1u);
    EXPECT_NE(lists.faults[0].find("list.txt:5: a table names icon12.png"), std::string::npos)
        << lists.faults[0];
}

TEST_F(PictureListTest, FaultsNameTheirLine) {
    for (const auto& [list, reason] :
         {std::pair("a.png dot\na.png dot\n", "list.txt:2: a.png is listed twice"),
          std::pair("a.png dot\n  1 dot\n", "list.txt:2: an indented line needs"),
          std::pair("a%.png dot\n  table 7\n", "list.txt:2: expected: table")})
        try {
            read(list);
            ADD_FAILURE() << list;
        } catch (const std::exception& error) {
            // Position 0 means that the message begins with the reason; what follows it is left
            // open.
            EXPECT_EQ(std::string(error.what()).find(reason), 0u) << error.what();
        }
}
