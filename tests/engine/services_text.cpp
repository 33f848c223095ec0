/*
 * Tests the text helpers: printf-like formatting, UTF-8 handling, and the JSON and property list
 * readers, which both give a Value. Most tests are tables of input and expected result run through
 * one loop. The common rule is that bad input never stops the program: it gives a replacement
 * mark, a limited number or a missing value, and the parsers also log a line that begins with the
 * name passed in.
 */
#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/files/PropertyList.h"
#include "LogLines.h"

using engine::format;
using engine::Value;

TEST(Format, FillsMarksWhateverTheArgumentIs) {
    struct Case {
        const char* text;
        std::initializer_list<engine::FormatArgument> arguments;
        const char* expected;
    };
    // The mark decides the form and the argument is converted to it: 12.9 under %0.2d becomes 12,
    // and 1e300 under %d stops at the largest 64-bit integer. Text that is no number is shown as
    // it is. Width and precision count characters, not bytes, so %4s puts two blanks before 曹操. A
    // mark without an argument stays in the text, and arguments left over are ignored.
    const Case cases[] = {
        {"%s / %d", {3, "7"}, "3 / 7"},
        {"%0.2d:%0.2d", {5, 12.9}, "05:12"},
        {"%02d %03i %.3d %5d|%-4d|", {7, -7, -7, 42, 42}, "07 -07 -007    42|42  |"},
        {"%.2f %f %.0f %+d", {1, "2.5", 0.4, 3}, "1.00 2.500000 0 +3"},
        {"%lld %u %zu", {9000000000000000000LL, 1u, size_t{2}}, "9000000000000000000 1 2"},
        {"%d", {"曹操"}, "曹操"},
        {"%.2s|%4s|%-4s|", {"诸葛亮", "曹操", "曹操"}, "诸葛|  曹操|曹操  |"},
        {"%s %s", {"%d", 1}, "%d 1"},  // an argument is never a format
        {"%s and %0.2d", {"one"}, "one and %0.2d"},
        {"none", {1, 2}, "none"},
        {"100%% 5% 50% off %n %", {1}, "100% 5% 50% off %n %"},
        {"%d %d", {1e300, -1e300}, "9223372036854775807 -9223372036854775808"},
        {"%s", {static_cast<const char*>(nullptr)}, ""},
        {"", {1}, ""},
    };
    for (const Case& each : cases) EXPECT_EQ(format(each.text, each.arguments), each.expected) << each.text;
    // Huge widths and precisions must be capped; 1e308 alone has 309 digits before the point.
    EXPECT_LT(format("%999999999999d %.999999999999f", {1, 1e308}).size(), 600u);
}

TEST(Utf8, InvalidBytesCountAsOneMarkEach) {
    struct Case {
        std::string_view text;
        size_t length;
        const char* repaired;
    };
    // 三 takes three bytes, so its first two alone are 2 invalid bytes and count as 2 characters.
    // The length must agree with the number of pieces split returns, each bad byte giving one
    // mark.
    const Case cases[] = {
        {"三国 a", 4, "三国 a"},
        {"😀", 1, "😀"},
        {"\xE4\xB8", 2, "\uFFFD\uFFFD"},            // cut inside a character
        {"a\xC0\xAF", 3, "a\uFFFD\uFFFD"},          // longer than needed
        {"\xED\xA0\x80", 3, "\uFFFD\uFFFD\uFFFD"},  // half of a pair
        {"\xFF三", 2, "\uFFFD三"},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(engine::utf8::length(each.text), each.length) << each.repaired;
        std::string repaired;
        for (const std::string& character : engine::utf8::split(each.text)) repaired += character;
        EXPECT_EQ(repaired, each.repaired);
    }
    EXPECT_EQ(engine::utf8::prefix("三国志", 2), "三国");
    EXPECT_EQ(engine::utf8::withoutLast("三国"), "三");
    EXPECT_EQ(engine::utf8::withoutLast(""), "");
    EXPECT_EQ(engine::utf8::split("三a"), (std::vector<std::string>{"三", "a"}));
}

TEST(Json, ReadsForgiveKindsAndGaps) {
    // The id is 2 to the power of 53 plus 1, which a double can't hold, so its exact text shows
    // that integers aren't read through one. The line breaks matter as well: line() counts from 1
    // and is checked for zones and huge.
    Value reply = engine::parseJson(R"({"code": "805", "id": 9007199254740993, "rate": 1.5, "on": true,
        "none": null, "zones": [{"name": "一区"}, {"name": 2}],
        "huge": 1e300})",
                                    "reply");
    EXPECT_EQ(reply["code"].integer(), 805);
    EXPECT_EQ(reply["code"].kind(), Value::Kind::text);
    EXPECT_EQ(reply["id"].text(), "9007199254740993");
    EXPECT_EQ(reply["rate"].text(), "1.5");
    EXPECT_EQ(reply["rate"].integer(), 1);
    EXPECT_EQ(reply["huge"].integer(), INT_MAX);
    EXPECT_TRUE(reply["on"].boolean());
    EXPECT_FALSE(reply["none"]);
    // A missing value can be indexed again by key or number and stays missing, so callers needn't
    // check each step.
    EXPECT_EQ(reply["absent"]["deeper"][7].text(), "");
    EXPECT_EQ(reply["zones"].size(), 2u);
    EXPECT_EQ(reply["zones"][1]["name"].text(), "2");
    EXPECT_EQ(reply["zones"].line(), 2);
    EXPECT_EQ(reply["huge"].line(), 3);
    EXPECT_EQ(reply["zones"].integer(), 0);
}

namespace {

std::string repeated(std::string_view part, int count) {
    std::string text;
    for (int i = 0; i < count; ++i) text += part;
    return text;
}

}  // namespace

TEST(Data, BrokenTextIsAMissingValueAndALineWithItsName) {
    LogLines log;
    // The last text is valid JSON, 10000 lists deep, and is refused for its depth; a parser that
    // calls itself for each level could run out of stack.
    for (const std::string& text :
         {std::string(), std::string("{\"a\": [1, 2"), std::string("{\n\n\"a\" 1}"), std::string("{} x"),
          std::string("\xFF\xFE{"), repeated("[", 10000), repeated("{\"a\":", 10000),
          repeated("[", 10000) + repeated("]", 10000)}) {
        // Cleared for each text, so a line logged for an earlier one can't satisfy the check.
        log.lines.clear();
        EXPECT_FALSE(engine::parseJson(text, "some.json"));
        EXPECT_GE(log.with("some.json:"), 1) << text.substr(0, 20);
    }
    engine::parseJson("{\n\n\"a\" 1}", "some.json");
    EXPECT_GE(log.with("some.json:3:"), 1);

    std::string deep = repeated("<array>", 10000) + repeated("</array>", 10000);
    // The third is well-formed XML without a plist element, and the last is complete but nested
    // too deeply.
    for (const std::string& text : {std::string(), std::string("<plist><dict><key>a</key><str"),
                                    std::string("<other/>"), "<plist>" + deep + "</plist>"}) {
        log.lines.clear();
        EXPECT_FALSE(engine::parsePropertyList(text, "some.plist"));
        EXPECT_GE(log.with("some.plist:"), 1) << text.substr(0, 20);
    }
}

TEST(PropertyList, GivesValuesByKey) {
    Value list = engine::parsePropertyList(R"(<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0"><dict>
  <key>Updating</key><string>更新中 (%s) &amp; more</string>
  <key>empty</key><string></string>
  <key>count</key><integer>3</integer>
  <key>nested</key><dict><key>on</key><true/><key>sizes</key><array><real>1.5</real></array></dict>
</dict></plist>)",
                                           "texts");
    // The entity is decoded while the %s stays for a later format call. Keys are looked up
    // directly on the result, which stands for the outer dict.
    EXPECT_EQ(list["Updating"].text(), "更新中 (%s) & more");
    EXPECT_EQ(list["empty"].text(), "");
    EXPECT_EQ(list["count"].integer(), 3);
    EXPECT_TRUE(list["nested"]["on"].boolean());
    EXPECT_EQ(list["nested"]["sizes"][0].number(), 1.5);
}
