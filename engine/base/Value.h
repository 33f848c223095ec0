#pragma once
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

// What a JSON text or a property list holds. Reads never fail: a number can be read as text and a text as
// number, and what is missing or of no fitting kind reads as false, 0, "" or an empty list. Where the
// difference matters, kind() tells it.
class Value {
  public:
    enum class Kind { missing, boolean, number, text, list, table };

    Value() = default;
    explicit Value(bool value) : content_(value) {}
    explicit Value(long long value) : content_(value) {}
    explicit Value(double value) : content_(value) {}
    explicit Value(std::string value) : content_(std::move(value)) {}
    static Value emptyList();
    static Value emptyTable();
    // For lists and tables; the key of a list's entry is "".
    void add(std::string key, Value value);

    Kind kind() const;
    explicit operator bool() const { return kind() != Kind::missing; }

    bool boolean() const;
    int integer() const;
    long long whole() const;
    double number() const;
    std::string text() const;

    // Entries in the order in which they were written. Of two equal keys the first counts.
    const Value& operator[](std::string_view key) const;
    const Value& operator[](size_t index) const;
    size_t size() const { return entries().size(); }
    auto begin() const { return entries().begin(); }
    auto end() const { return entries().end(); }

    // The key under which this entry stands in its table, and its line in the text that it was read from.
    const std::string& key() const { return key_; }
    int line() const { return line_; }
    void setLine(int line) { line_ = line; }

  private:
    const std::vector<Value>& entries() const;

    std::variant<std::monostate, bool, long long, double, std::string, std::vector<Value>> content_;
    bool table_ = false;
    int line_ = 0;
    std::string key_;
};

}  // namespace engine
