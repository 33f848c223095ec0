#pragma once
#include <cstdint>
#include <string>

// A piece of a text with one colour. GamePlayer::analyzeText makes them.
struct AnalyzeTextStruct {
    std::string str;
    uint8_t r = 255, g = 255, b = 255;
    bool plain = true;  // has no colour of its own
};
