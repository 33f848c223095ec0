/*
 * Plain row structs that tell the table loader how to fill them. TableLoader::load() takes the
 * file from a struct's `table`, readRow() goes through columns() to put the cells into members,
 * and keep() files the row under the member that `key` points to. Cells are bound by their place
 * in columns(), not by a member's name, so a member and its place there must change together.
 * Members start as 0 or empty, and that is what stays when a cell is missing.
 */
#pragma once
#include "data/Column.h"

// Tables that every pack brings although nothing asks for them.

struct NPC_DATA {
    int data1 = 0;
    std::string data2;
    std::string data3;
    std::string data4;
    int data5 = 0;
    std::string data6;
    std::string data7;
    static constexpr int table = 1;
    static constexpr auto key = &NPC_DATA::data1;
    template <class Row>
    static constexpr auto columns() {
        // from<4, ...> starts at cell 4 and counts on, so data7 gets cell 7. Only cell 3 is
        // optional: a row without it loads in silence, while a missing data2 costs a warning and a
        // missing data1 the whole row.
        return cells::join(cells::from<1, &Row::data1, &Row::data2>(),
                           cells::optional(cells::from<3, &Row::data3>()),
                           cells::from<4, &Row::data4, &Row::data5, &Row::data6, &Row::data7>());
    }
};

struct BUILD_ID {
    int data1 = 0;
    std::string data2;
    int data3 = 0;  // build type
    std::string data4;
    std::string data5;
    std::string data6;
    static constexpr int table = 24;
    static constexpr auto key = &BUILD_ID::data1;
    template <class Row>
    static constexpr auto columns() {
        // None of these cells is optional, so a row without data5 is logged, yet it stays, because
        // only the key decides that.
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
    }
};

struct RES_PATH_DATA {
    int data1 = 0, data2 = 0;
    std::string data3;  // path
    static constexpr int table = 45;
    // Of two rows with the same data1 the later one in the file stays, as keep() writes it over
    // the earlier.
    static constexpr auto key = &RES_PATH_DATA::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

struct BUY_GEN_BATTLE {
    int data1 = 0, data2 = 0, data3 = 0, data4 = 0;
    static constexpr int table = 55;
    static constexpr auto key = &BUY_GEN_BATTLE::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};

struct STORE_TYPE_DATA {
    int data1 = 0;
    std::string data3;
    std::string data4;
    static constexpr int table = 76;
    static constexpr auto key = &STORE_TYPE_DATA::data1;
    template <class Row>
    static constexpr auto columns() {
        // The step from 1 to 3 leaves cell 2 unbound: a "data2" in the file is neither read nor
        // missed.
        return cells::join(cells::from<1, &Row::data1>(), cells::from<3, &Row::data3, &Row::data4>());
    }
};

struct BATTLE_TIME {
    int data2 = 0, data3 = 0, data4 = 0, data5 = 0, data6 = 0;
    static constexpr int table = 85;
    // The cells start at 2 here, so data2 is the key, and a row without a readable data2 is left
    // out.
    static constexpr auto key = &BATTLE_TIME::data2;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<2, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
    }
};

struct POZHEN_DATA {
    int data1 = 0;
    std::string data2;
    int data3 = 0;
    std::vector<PZ_BATTLE> data4;
    int data5 = 0, data6 = 0, data7 = 0;
    std::vector<int> data8;
    int data11 = 0, data12 = 0, data13 = 0, data14 = 0, data15 = 0, data16 = 0;
    static constexpr int table = 91;
    static constexpr auto key = &POZHEN_DATA::data1;
    template <class Row>
    static constexpr auto columns() {
        // data11 needs a run of its own: added to the first one, it would get the number right
        // after data8. Numbers must stay below the 32 of RowCells, which readRow() indexes without
        // a check.
        return cells::join(cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5,
                                       &Row::data6, &Row::data7, &Row::data8>(),
                           cells::from<11, &Row::data11, &Row::data12, &Row::data13, &Row::data14,
                                       &Row::data15, &Row::data16>());
    }
};

struct BATTLE_HEAD {
    int data1 = 0;
    std::string data2;  // picture
    static constexpr int table = 96;
    static constexpr auto key = &BATTLE_HEAD::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

struct PZ_BUYCOUNT_COST {
    int data1 = 0;  // purchase
    int data2 = 0;  // cost
    static constexpr int table = 97;
    static constexpr auto key = &PZ_BUYCOUNT_COST::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

struct INDEX_MONSTER {
    int data1 = 0;
    std::string data2;
    // The number picks the file: 99 means table99.xml, found only if the index names "table99".
    static constexpr int table = 99;
    static constexpr auto key = &INDEX_MONSTER::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};
