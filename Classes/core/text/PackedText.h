#pragma once
#include <string>

// Cuts what a table packs into one text, "1_2001_5" or "12:30:00". What a text without the separator has is
// all in its last part. Screens that read such texts inherit the operations.
class PackedText {
  public:
    static std::string getBeforeString(const std::string& text) { return before(text, '_'); }
    static std::string getMiddleString(const std::string& text) { return between(text, '_'); }
    static std::string getLastString(const std::string& text) { return last(text, '_'); }
    static std::string getBeforeContentString(const std::string& text) { return before(text, ':'); }
    static std::string getMiddleContentString(const std::string& text) { return between(text, ':'); }
    static std::string getLastContentString(const std::string& text) { return last(text, ':'); }
    static std::string getTimeFirstString(const std::string& text) { return before(text, ':'); }

  private:
    static std::string before(const std::string& text, char separator) {
        const size_t first = text.find(separator);
        return first == text.npos ? "" : text.substr(0, first);
    }
    static std::string between(const std::string& text, char separator) {
        const size_t first = text.find(separator), end = text.rfind(separator);
        return first == end ? "" : text.substr(first + 1, end - first - 1);
    }
    static std::string last(const std::string& text, char separator) {
        return text.substr(text.rfind(separator) + 1);
    }
};
