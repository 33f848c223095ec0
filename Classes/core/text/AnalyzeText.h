#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "core/GameApi.h"

// A piece of a text with one colour. GamePlayer::analyzeText makes them.
struct AnalyzeTextStruct {
    std::string str;
    uint8_t r = 255, g = 255, b = 255;
    bool plain = true;  // has no colour of its own
};

// A wording of the text table for GamePlayer::analyzeText. Its own markup counts, that in the arguments
// doesn't: players choose their names.
std::string withoutMarkup(std::string_view text);
template <class... Arguments>
std::string markedText(int textId, const Arguments&... arguments) {
    auto plain = [](const auto& argument) {
        if constexpr (std::convertible_to<decltype(argument), std::string_view>) {
            return withoutMarkup(argument);
        } else {
            return argument;
        }
    };
    return GameApi::GetString(textId, plain(arguments)...);
}
