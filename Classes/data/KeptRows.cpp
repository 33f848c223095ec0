/*
 * Creates an empty container for each login table and stores beside it functions that still know
 * its row type.
 */
#include "data/KeptRows.h"

namespace {

template <class Row>
const void* findRow(const void* rows, int key) {
    const auto& all = *static_cast<const std::map<int, Row>*>(rows);
    auto row = all.find(key);
    return row == all.end() ? nullptr : &row->second;
}

template <class Row>
size_t countRows(const void* rows) {
    return static_cast<const std::map<int, Row>*>(rows)->size();
}

}  // namespace

KeptRows::KeptRows() {
    LoginTables::forEach([this]<class Row>() {
        Table& table = tables_[Row::table];
        table.rows = std::make_shared<Rows<Row>>();
        // The casts above need a map keyed by int; tables kept otherwise leave both pointers null,
        // so find() and size() can't serve them.
        if constexpr (std::is_same_v<Rows<Row>, std::map<int, Row>>) {
            table.find = &findRow<Row>;
            table.size = &countRows<Row>;
        }
    });
}
