// Texts with "#token#" for something that the player's state fills in and "{|255,0,0|coloured words/}".
#include "core/text/AnalyzeText.h"

#include <algorithm>
#include <array>
#include <span>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "engine/base/Log.h"
#include "vo/KqVRole.pb.h"

namespace {

// Values of data2 in the rows of the replacement table, so the numbers must agree with the data. A
// kind not listed here yields an empty replacement.
enum ReplaceKind { REPLACE_TEXT = 0, REPLACE_ROLE_NAME = 1, REPLACE_COUNTRY = 7, REPLACE_LEVEL = 8 };

// Signs of the markup that an argument brought are written so until the text is in pieces: letters of the
// area that Unicode leaves to private use.
constexpr std::string_view signs = "#{}|/";
// Paired with signs by position: stands[0] is for '#', stands[4] for '/'. withoutMarkup swaps one
// way and asWritten the other, so both lists must keep the same order and length.
constexpr std::array stands = {"\uE0F0", "\uE0F1", "\uE0F2", "\uE0F3", "\uE0F4"};

// Only for finished pieces: called any earlier, it would turn the signs in a player's name into
// working markup.
std::string asWritten(std::string text) {
    for (size_t i = 0; i < signs.size(); ++i) text = replace_all(text, stands[i], signs.substr(i, 1));
    return text;
}

// Opening and closing braces in turn, as many of the one as of the other. After each one a run begins.
bool bracesMatch(std::string_view text, std::span<const size_t> runs) {
    // An odd number of braces can't form pairs, so there is no need to look at them one by one.
    if (runs.size() % 2 != 0) {
        LOG_WARNING("analyzeText Error!{ or } not adaptation");
        return false;
    }
    for (size_t i = 0; i < runs.size(); ++i) {
        // A run begins right after its brace, so the brace is one place before it. In "a{b}" the
        // runs 2 and 4 lead to text[1] and text[3]. Nested braces fail, because the second one
        // would have to close.
        if (text[runs[i] - 1] == (i % 2 == 0 ? '{' : '}')) continue;
        LOG_WARNING("analyzeText Error!{ or } not adaptation NO.%d", static_cast<int>(i));
        return false;
    }
    return true;
}

// What stands between two braces, or beside them. A damaged colour shows as it was written.
AnalyzeTextStruct segment(std::string_view run, size_t number) {
    // Serves as the answer wherever the run turns out to have no usable colour; it stays plain and
    // keeps its signs.
    AnalyzeTextStruct whole{.str = std::string(run)};
    // The slash marks a coloured run. Without it the run is plain words; with it but without two
    // bars, as in "3/5", the run is also kept whole.
    const size_t end = run.find('/');
    if (end == run.npos) {
        LOG_DEBUG("analyzeTextStruct.str = %s", whole.str.c_str());
        return whole;
    }
    const size_t first = run.find('|');
    const size_t second = first == run.npos ? run.npos : run.find('|', first + 1);
    if (second == run.npos) {
        // Tells which bar is missing, counting two for each run: run 1 with only its first bar
        // gives 3.
        LOG_WARNING("analyzeText Error! the NO.%d |", static_cast<int>(2 * number + (first != run.npos)));
        return whole;
    }
    const std::string numbers(run.substr(first + 1, second - first - 1));
    LOG_DEBUG("colorValueString = %s", numbers.c_str());
    const std::string trimmed = replace_all(numbers, " ", "");
    LOG_DEBUG("colorValueTrimString = %s", trimmed.c_str());
    const auto color = cells::split(trimmed, ',');
    // Spaces are gone by now, so "255, 0, 0" is as good as "255,0,0", but there must be three
    // values.
    if (color.size() != 3) return whole;
    auto channel = [&](size_t i) { return static_cast<uint8_t>(cells::number(color[i])); };
    // In "|255,0,0|hi/" the second bar is at 8 and the slash at 11, which leaves 2 characters.
    // What follows the slash is dropped. A slash before the second bar ends nothing, and the words
    // go on to the end of the run.
    const size_t length = end > second ? end - second - 1 : run.npos;
    AnalyzeTextStruct colored{std::string(run.substr(second + 1, length)), channel(0), channel(1), channel(2),
                              false};
    LOG_DEBUG("analyzeTextStruct.r = %d", colored.r);
    LOG_DEBUG("analyzeTextStruct.g = %d", colored.g);
    LOG_DEBUG("analyzeTextStruct.b = %d", colored.b);
    return colored;
}

}  // namespace

std::string withoutMarkup(std::string_view text) {
    std::string result = oneLine(text);
    for (size_t i = 0; i < signs.size(); ++i) result = replace_all(result, signs.substr(i, 1), stands[i]);
    return result;
}

std::vector<AnalyzeTextStruct> GamePlayer::analyzeText(std::string_view marked) {
    LOG_DEBUG("GamePlayer::analyzeText");
    LOG_DEBUG("AnalyzeText value = %s", std::string(marked).c_str());
    // Tokens go first, so that colours in a replacement from the table still count. The signs
    // return last, when nothing is parsed any more.
    std::vector<AnalyzeTextStruct> segments = analyzeTextForColor(analyzeTextForReplace(marked));
    for (AnalyzeTextStruct& segment : segments) segment.str = asWritten(segment.str);
    return segments;
}

// ---- Tokens

std::string GamePlayer::analyzeTextForReplace(std::string_view text) {
    LOG_DEBUG("GamePlayer::analyzeTextForReplace");
    // With an odd number of # one has no partner, and no telling which, so no token is replaced at
    // all.
    if (std::ranges::count(text, '#') % 2 != 0) return std::string(text);
    std::string result;
    int number = 0;  // of the token's first #
    for (size_t start; (start = text.find('#')) != text.npos; number += 2) {
        // One past the closing #, which is there because the count is even. In "Hi #name#!" start
        // is 3 and end 9, so the token keeps both signs, as the keys of the table need it.
        const size_t end = text.find('#', start + 1) + 1;
        const std::string token(text.substr(start, end - start));
        LOG_DEBUG("subString Replace = %s", token.c_str());
        const std::string replacement = findReplaceText(token);
        if (replacement.empty()) {
            LOG_WARNING("AnalyzeText Replace Error! can find Support Text replace for No.%d #!", number);
        }
        // Empty means not found: the token stays visible as it was written. A country outside 1 to
        // 3 ends the same way.
        result.append(text, 0, start).append(replacement.empty() ? token : replacement);
        // The search goes on behind the token, so a # inside a replacement is not taken for
        // another one.
        text.remove_prefix(end);
    }
    result.append(text);
    LOG_DEBUG("AnalyzeText ReplaceEnd value = %s", result.c_str());
    return result;
}

std::string GamePlayer::findReplaceText(const std::string& token) {
    LOG_DEBUG("GamePlayer::findReplaceText");
    const auto& rows = CLoadXml::GetXml()->GetReplaceTextData();
    const auto row = rows.find(token);
    if (row == rows.end()) {
        LOG_WARNING("can find replace text %s", token.c_str());
        return "";
    }
    const VRole& role = *GetPlayer()->GetRole();
    static constexpr std::array countries = {"", "wei", "shu", "wu"};
    switch (row->second.data2) {
        case REPLACE_TEXT: return row->second.data4;
        // Players choose their names, so the signs in them are hidden from the colour step that
        // follows.
        case REPLACE_ROLE_NAME: return withoutMarkup(role.name());
        case REPLACE_COUNTRY:
            return role.country() > 0 && role.country() < 4 ? countries[static_cast<size_t>(role.country())]
                                                            : "";
        case REPLACE_LEVEL: return itostr(role.level());
        default: return "";
    }
}

// ---- Colours

std::vector<AnalyzeTextStruct> GamePlayer::analyzeTextForColor(std::string_view text) {
    LOG_DEBUG("GamePlayer::analyzeTextForColor");
    LOG_DEBUG("analyzeTextForColor value = %s", std::string(text).c_str());
    std::vector<size_t> runs;  // where they begin: after each brace, and at the start of plain words
    if (!text.starts_with('{')) runs.push_back(0);
    // 1 when the text starts with plain words, otherwise 0. That first run has no brace before it,
    // so bracesMatch must not see it.
    const size_t before = runs.size();
    for (size_t i = before; i < text.size(); ++i) {
        if (text[i] == '{' || text[i] == '}') runs.push_back(i + 1);
    }
    const std::vector<AnalyzeTextStruct> whole{{.str = std::string(text)}};
    if (runs.size() == before) {
        LOG_DEBUG("analyzeText Sucess ! not need to analyzeText!");
        return whole;
    }
    // Braces that don't match show the whole text as written, in one piece.
    if (!bracesMatch(text, std::span(runs).subspan(before))) return whole;
    std::vector<AnalyzeTextStruct> segments;
    for (size_t i = 0; i < runs.size(); ++i) {
        // A run ends before the brace that starts the next one. "a{b}c" has runs at 0, 2 and 4 and
        // gives "a", "b" and "c". Empty runs, as between "}{", make no piece.
        const size_t end = i + 1 < runs.size() ? runs[i + 1] - 1 : text.size();
        if (end > runs[i]) segments.push_back(segment(text.substr(runs[i], end - runs[i]), i));
    }
    return segments;
}
