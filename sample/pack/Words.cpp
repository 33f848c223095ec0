/*
 * Splits a line at white space and hands out its words in order; word, number and rest share one
 * position, so each goes on where the last stopped.
 */
#include "Words.h"

#include <sstream>

Words::Words(const std::string& line) {
    std::istringstream in(line);
    for (std::string word; in >> word;) words_.push_back(word);
}

std::string Words::word(const char* meaning) {
    if (empty()) throw std::runtime_error(std::string("missing: ") + meaning);
    return words_[at_++];
}

double Words::number(const char* meaning) {
    const std::string text = word(meaning);
    char* end = nullptr;
    const double value = std::strtod(text.c_str(), &end);
    // The whole word has to be used up: "12x" is refused.
    if (*end) throw std::runtime_error(std::string(meaning) + " is no number: " + text);
    return value;
}

std::string Words::rest() {
    std::string line;
    while (!empty()) line += (line.empty() ? "" : " ") + words_[at_++];
    return line;
}
