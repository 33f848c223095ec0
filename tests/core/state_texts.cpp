/*
 * Checks the texts that are filled with arguments and the search for forbidden words, both against
 * small tables that the fixture writes and loads first.
 */
#include "core/GameApi.h"
#include "core_stage.h"

namespace {

class Texts : public CoreStage {
  protected:
    Texts() {
        tables.write(44, row({"1", "0", "%s 與 %s"}) + row({"2", "0", ""}) + row({"3", "0", "%d 級 100%"}));
        tables.write(58, row({"1", "ab"}) + row({"2", "b"}) + row({"3", ""}) + row({"5", "c"}));
        CLoadXml::GetXml()->LoadTablesXml();
    }
};

}  // namespace

TEST_F(Texts, EmptyArgumentsTakeNoMark) {
    const std::pair<std::string, std::string> cases[] = {
        {GameApi::GetString(1, "劉", "", "曹"), "劉 與 曹"},
        {GameApi::GetString(1, "劉"), "劉 與 %s"},
        {GameApi::GetString(1, "", ""), "%s 與 %s"},
        {GameApi::GetString(1, "%s", "x"), "%s 與 x"},
        {GameApi::GetString(2, "x"), ""},
        {GameApi::GetString(3, 12), "12 級 100%"},
        {GameApi::GetString("%s / %s", 1, "2"), "1 / 2"},
        {GameApi::GetString(99), ""},  // not in the table
    };
    for (auto& [is, expected] : cases) EXPECT_EQ(is, expected);
}

TEST_F(Texts, ForbiddenWords) {
    // Each word found becomes one star, whatever its length. The empty word of row 3 matches
    // nothing.
    EXPECT_EQ(GameApi::CheckDirtyWordForString("abab"), "**");
    EXPECT_EQ(GameApi::CheckDirtyWordForString("cab b"), "c* *");
    EXPECT_EQ(GameApi::CheckDirtyWordForString("好"), "好");
    EXPECT_TRUE(GameApi::CheckDirtyWordForBool("cable"));
    // Number 4 is missing in the table, and the "c" of row 5 behind it isn't applied.
    EXPECT_FALSE(GameApi::CheckDirtyWordForBool("c"));
}
