// Texts with "#token#" for something that the player's state fills in and "{|255,0,0|coloured words/}".
#include "core/text/AnalyzeText.h"

#include <algorithm>
#include <array>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "engine/base/Log.h"
#include "vo/KqVRole.pb.h"

namespace {

enum ReplaceKind { REPLACE_TEXT = 0, REPLACE_ROLE_NAME = 1, REPLACE_COUNTRY = 7, REPLACE_LEVEL = 8 };

std::string findReplaceText(const std::string& token) {
    const auto& rows = CLoadXml::GetXml()->GetReplaceTextData();
    auto row = rows.find(token);
    if (row == rows.end()) return "";
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    static constexpr std::array countries = {"", "wei", "shu", "wu"};
    switch (row->second.data2) {
        case REPLACE_TEXT:
            return row->second.data4;
        case REPLACE_ROLE_NAME:
            return role.name();
        case REPLACE_COUNTRY:
            return role.country() > 0 && role.country() < 4 ? countries[static_cast<size_t>(role.country())]
                                                            : "";
        case REPLACE_LEVEL:
            return itostr(role.level());
        default:
            return "";
    }
}

std::string replaceTokens(std::string_view text) {
    if (std::count(text.begin(), text.end(), '#') % 2 != 0) return std::string(text);
    std::string result;
    for (size_t start; (start = text.find('#')) != text.npos;) {
        size_t end = text.find('#', start + 1) + 1;
        std::string token(text.substr(start, end - start));
        std::string replacement = findReplaceText(token);
        if (replacement.empty()) LOG_WARNING("No replacement for %s", token.c_str());
        result.append(text, 0, start).append(replacement.empty() ? token : replacement);
        text.remove_prefix(end);
    }
    return result.append(text);
}

// Signs of the markup that an argument brought are written so until the text is in pieces: letters of the
// area that Unicode leaves to private use.
constexpr std::string_view signs = "#{}|/";
constexpr std::array stands = {"\uE0F0", "\uE0F1", "\uE0F2", "\uE0F3", "\uE0F4"};

std::string asWritten(std::string text) {
    for (size_t i = 0; i < signs.size(); ++i) text = replace_all(text, stands[i], signs.substr(i, 1));
    return text;
}

// What stands between two braces, or beside them. A damaged colour shows as it was written.
AnalyzeTextStruct segment(std::string_view run) {
    AnalyzeTextStruct whole{.str = std::string(run)};
    size_t end = run.find('/');
    if (end == run.npos) return whole;
    size_t first = run.find('|');
    size_t second = first == run.npos ? run.npos : run.find('|', first + 1);
    if (second == run.npos) {
        LOG_WARNING("A colour without both | in %s", whole.str.c_str());
        return whole;
    }
    std::string numbers = replace_all(run.substr(first + 1, second - first - 1), " ", "");
    auto color = cells::split(numbers, ',');
    if (color.size() != 3) return whole;
    auto channel = [&](size_t i) { return static_cast<uint8_t>(cells::number(color[i])); };
    std::string_view words = end > second ? run.substr(second + 1, end - second - 1) : run.substr(second + 1);
    return {std::string(words), channel(0), channel(1), channel(2), false};
}

// Opening and closing braces in turn, as many of the one as of the other.
bool bracesMatch(std::string_view text) {
    char next = '{';
    for (char c : text) {
        if (c != '{' && c != '}') continue;
        if (c != next) return false;
        next = c == '{' ? '}' : '{';
    }
    return next == '{';
}

}  // namespace

std::string withoutMarkup(std::string_view text) {
    std::string result(text);
    for (size_t i = 0; i < signs.size(); ++i) result = replace_all(result, signs.substr(i, 1), stands[i]);
    return result;
}

std::vector<AnalyzeTextStruct> GamePlayer::analyzeText(std::string_view marked) {
    std::string text = replaceTokens(marked);
    if (!bracesMatch(text)) {
        LOG_WARNING("Braces that don't match in %s", text.c_str());
        return {{.str = asWritten(text)}};
    }
    if (text.find('{') == text.npos) return {{.str = asWritten(text)}};
    std::vector<AnalyzeTextStruct> segments;
    for (size_t from = 0; from < text.size();) {
        size_t brace = std::min(text.find_first_of("{}", from), text.size());
        if (brace > from) segments.push_back(segment(std::string_view(text).substr(from, brace - from)));
        from = brace + 1;
    }
    for (AnalyzeTextStruct& segment : segments) segment.str = asWritten(segment.str);
    return segments;
}
