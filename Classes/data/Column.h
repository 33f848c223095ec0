#pragma once
#include <array>
#include <string>
#include <type_traits>
#include <vector>

#include "data/Cells.h"
#include "engine/base/Geometry.h"

// A row type says by itself how a file fills it:
//
//     struct GenAdvanced {
//         int data1 = 0;
//         std::string data2;
//         static constexpr int table = 157;                   // read from table157.xml
//         static constexpr auto key = &GenAdvanced::data1;    // under which the row is kept; none: a list
//         template <class Row> static constexpr auto columns() {
//             return cells::from<1, &Row::data1, &Row::data2>();
//         }
//     };
//
// The loader reads tables by these lists, and the program that writes tables checks against them. They are
// templates so that only these two pay for them.

enum class CellKind { number, flag, text };

template <class Row>
struct Column {
    int number = 0;  // of the element: data1, data2, …
    CellKind kind = CellKind::text;
    bool (*read)(Row& row, std::string_view text) = nullptr;  // false: the text is not what the column holds
    bool optional = false;
};

// An item and how many of it: "1001_5".
struct ItemCount {
    int itemId = 0, num = 0;
};

// Three numbers of one entry: "1_20_3".
struct PZ_BATTLE {
    int first = 0, second = 0, third = 0;
};

namespace cells {

// ---- One overload for each type a field can have.

inline bool read(std::string_view text, int& value) { return readNumber(text, value); }

// All columns with a fraction are written as whole numbers.
inline bool read(std::string_view text, float& value) {
    int number;
    bool found = readNumber(text, number);
    value = static_cast<float>(number);
    return found;
}

inline bool read(std::string_view text, bool& value) {
    int number;
    bool found = readNumber(text, number);
    value = number == 1;
    return found;
}

inline bool read(std::string_view text, std::string& value) {
    value = text;
    return true;
}

// Without a '_' the one number is both.
inline bool read(std::string_view text, ItemCount& value) {
    size_t end = text.find('_');
    bool found = readNumber(text.substr(0, end), value.itemId);
    return readNumber(end == std::string_view::npos ? text : text.substr(end + 1), value.num) && found;
}

inline bool read(std::string_view text, std::vector<std::string>& values) {
    auto pieces = split(text, ',');
    values.assign(pieces.begin(), pieces.end());
    return true;
}

// Lists of entries end at the first entry whose first number is 0, so "0" is the empty list. They are added
// to what `values` holds.
template <class Entry, class ReadEntry>
bool readEntries(std::string_view text, std::vector<Entry>& values, ReadEntry readEntry) {
    for (std::string_view piece : split(text, ',')) {
        int first;
        if (!readNumber(piece, first)) return false;
        if (first == 0) break;
        values.push_back(readEntry(piece));
    }
    return true;
}

inline bool read(std::string_view text, std::vector<int>& values) {
    return readEntries(text, values, number);
}

inline bool read(std::string_view text, std::vector<ItemCount>& values) {
    return readEntries(text, values, [](std::string_view piece) {
        auto parts = split(piece, '_');
        return ItemCount{number(parts[0]), number(parts[parts.size() > 1 ? 1 : 0])};
    });
}

inline bool read(std::string_view text, std::vector<PZ_BATTLE>& values) {
    return readEntries(text, values, [](std::string_view piece) {
        auto parts = split(piece, '_');
        auto part = [&](size_t index) { return number(parts[std::min(index, parts.size() - 1)]); };
        return PZ_BATTLE{part(0), part(1), part(2)};
    });
}

// ---- From fields to columns.

template <class Member>
struct Field;
template <class RowType, class ValueType>
struct Field<ValueType RowType::*> {
    using Row = RowType;
    using Value = ValueType;
};
template <auto member>
using RowOf = typename Field<decltype(member)>::Row;
template <auto member>
using ValueOf = typename Field<decltype(member)>::Value;

// How many columns a field takes: an array one for each element, a point two.
template <class Value>
struct Elements {
    using Type = Value;
    static constexpr size_t count = 1;
};
template <class Value, size_t size>
struct Elements<std::array<Value, size>> {
    using Type = Value;
    static constexpr size_t count = size;
};
template <size_t size>
struct Elements<std::array<engine::Vec2, size>> {
    using Type = float;
    static constexpr size_t count = 2 * size;
};

template <auto member, size_t index>
bool readField(RowOf<member>& row, std::string_view text) {
    auto& field = row.*member;
    if constexpr (Elements<ValueOf<member>>::count == 1) {
        return read(text, field);
    } else if constexpr (std::is_same_v<typename ValueOf<member>::value_type, engine::Vec2>) {
        return read(text, index % 2 == 0 ? field[index / 2].x : field[index / 2].y);
    } else {
        return read(text, field[index]);
    }
}

template <class Value>
constexpr CellKind kindOf() {
    if (std::is_same_v<Value, bool>) return CellKind::flag;
    return std::is_same_v<Value, int> || std::is_same_v<Value, float> ? CellKind::number : CellKind::text;
}

// The columns of one field whose elements stand `step` columns apart.
template <int first, int step, auto member>
constexpr auto every() {
    using Row = RowOf<member>;
    using Parts = Elements<ValueOf<member>>;
    return []<size_t... index>(std::index_sequence<index...>) {
        return std::array<Column<Row>, Parts::count>{Column<Row>{first + step * static_cast<int>(index),
                                                                 kindOf<typename Parts::Type>(),
                                                                 &readField<member, index>}...};
    }
    (std::make_index_sequence<Parts::count>());
}

template <class Row, size_t... sizes>
constexpr auto join(const std::array<Column<Row>, sizes>&... lists) {
    std::array<Column<Row>, (sizes + ...)> all;
    size_t at = 0;
    auto append = [&](const auto& list) {
        for (const auto& column : list) all[at++] = column;
    };
    (append(lists), ...);
    return all;
}

// The columns of fields that follow each other in the file, starting with data`first`.
template <int first, auto member, auto... more>
constexpr auto from() {
    if constexpr (sizeof...(more) == 0) {
        return every<first, 1, member>();
    } else {
        constexpr int next = first + static_cast<int>(Elements<ValueOf<member>>::count);
        return join(every<first, 1, member>(), from<next, more...>());
    }
}

template <class Row, size_t size>
constexpr auto optional(std::array<Column<Row>, size> list) {
    for (auto& column : list) column.optional = true;
    return list;
}

// Whether the row is kept under this column.
template <class Row>
constexpr bool isKey(const auto& column) {
    if constexpr (requires { Row::key; }) {
        return column.read == &readField<Row::key, 0>;
    } else {
        return false;
    }
}

template <auto member>
bool readNotZero(RowOf<member>& row, std::string_view text) {
    int value;
    bool found = readNumber(text, value);
    row.*member = value != 0;
    return found;
}

// A flag that any number but 0 sets; ordinary ones need the 1.
template <int number, auto member>
constexpr auto notZero() {
    return std::array{Column<RowOf<member>>{number, CellKind::flag, &readNotZero<member>}};
}

template <auto member, int divisor>
bool readShare(RowOf<member>& row, std::string_view text) {
    bool found = read(text, row.*member);
    row.*member /= divisor;
    return found;
}

// A whole number that stands for a share: 12500 of 10000 is 1.25.
template <int number, int divisor, auto member>
constexpr auto share() {
    return std::array{Column<RowOf<member>>{number, CellKind::number, &readShare<member, divisor>}};
}

template <auto first, auto... more>
bool readParts(RowOf<first>& row, std::string_view text) {
    auto pieces = split(text, '_');
    pieces.resize(std::max(pieces.size(), 1 + sizeof...(more)));
    size_t at = 0;
    bool found = readNumber(pieces[at++], row.*first);
    ((found = readNumber(pieces[at++], row.*more) && found), ...);
    return found;
}

// One cell that fills several fields: numbers joined by '_'.
template <int number, auto... members>
constexpr auto parts() {
    return std::array{Column{number, CellKind::text, &readParts<members...>}};
}

}  // namespace cells
