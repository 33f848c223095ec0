#pragma once

#include <stdexcept>
#include <string>
#include <vector>

// The words of one line of a text source, taken one by one.
class Words {
  public:
    explicit Words(const std::string& line);

    bool empty() const { return at_ == words_.size(); }
    std::string word(const char* meaning);
    std::string word(const char* meaning, const std::string& otherwise) {
        return empty() ? otherwise : word(meaning);
    }
    double number(const char* meaning);
    double number(const char* meaning, double otherwise) { return empty() ? otherwise : number(meaning); }
    // All that is left, with single blanks.
    std::string rest();

  private:
    std::vector<std::string> words_;
    size_t at_ = 0;
};
