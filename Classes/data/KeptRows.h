#pragma once
#include <array>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <type_traits>
#include <vector>

#include "data/AllRows.h"

// Rows on their way to the store that owns them; they wait here until it asks for them.
template <class Row>
struct Handover {
    std::vector<Row> waiting;
    std::function<void(const Row&)> store;
};

// How the rows of each table are kept. Rows are added or written in place, never moved or taken away, so that
// pointers to them stay valid.
template <class Row>
auto containerOf() {
    if constexpr (requires { Row::hasOwnStore; }) {
        return std::type_identity<Handover<Row>>();
    } else if constexpr (requires { Row::sharesKeys; }) {
        return std::type_identity<std::multimap<int, Row>>();
    } else if constexpr (requires { Row::key; }) {
        using Key = std::remove_cvref_t<decltype(std::declval<Row>().*Row::key)>;
        return std::type_identity<std::map<Key, Row>>();
    } else {
        return std::type_identity<std::deque<Row>>();
    }
}
template <class Row>
using Rows = typename decltype(containerOf<Row>())::type;

// What other look-ups need and is put together while the tables are read.
struct DerivedRows {
    std::map<std::string, MSG_CMD> commandsByRequest;  // under "" the last command without a request
    std::map<int, int> itemTypes;                      // by item id
    std::vector<int> beastPurchases;                   // by VIP level
    std::array<std::array<std::array<int, 4>, 4>, 4> beastSums{};  // by beast and difficulty
};

// The containers of all tables, found by table number: whoever includes this for one table does not compile
// the other ninety.
class KeptRows {
  public:
    KeptRows();

    template <class Row>
    Rows<Row>& all() {
        return *static_cast<Rows<Row>*>(tables_[Row::table].rows.get());
    }
    template <class Row>
    const Rows<Row>& all() const {
        return *static_cast<const Rows<Row>*>(tables_[Row::table].rows.get());
    }
    template <class Row>
    const Row* find(int key) const {
        const Table& table = tables_[Row::table];
        return static_cast<const Row*>(table.find(table.rows.get(), key));
    }
    template <class Row>
    int size() const {
        const Table& table = tables_[Row::table];
        return static_cast<int>(table.size(table.rows.get()));
    }

  private:
    struct Table {
        std::shared_ptr<void> rows;
        const void* (*find)(const void* rows, int key) = nullptr;
        size_t (*size)(const void* rows) = nullptr;
    };
    std::array<Table, 188> tables_;
};
