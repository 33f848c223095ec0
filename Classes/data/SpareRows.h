#pragma once
#include "Column.h"

// Tables that every pack brings although nothing asks for them.

struct NPC_DATA {
    int data1 = 0;
    std::string data2;
    std::string data3;
    std::string data4;
    int data5 = 0;
    std::string data6;
    std::string data7;
    using Row = NPC_DATA;
    static constexpr int table = 1;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns = cells::join(
        cells::from<1, &Row::data1, &Row::data2>(), cells::optional(cells::from<3, &Row::data3>()),
        cells::from<4, &Row::data4, &Row::data5, &Row::data6, &Row::data7>());
};

struct BUILD_ID {
    int data1 = 0;
    std::string data2;
    int data3 = 0;  // build type
    std::string data4;
    std::string data5;
    std::string data6;
    using Row = BUILD_ID;
    static constexpr int table = 24;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns =
        cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
};

struct RES_PATH_DATA {
    int data1 = 0, data2 = 0;
    std::string data3;  // path
    using Row = RES_PATH_DATA;
    static constexpr int table = 45;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns = cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
};

struct BUY_GEN_BATTLE {
    int data1 = 0, data2 = 0, data3 = 0, data4 = 0;
    using Row = BUY_GEN_BATTLE;
    static constexpr int table = 55;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns = cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
};

struct STORE_TYPE_DATA {
    int data1 = 0;
    std::string data3;
    std::string data4;
    using Row = STORE_TYPE_DATA;
    static constexpr int table = 76;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns =
        cells::join(cells::from<1, &Row::data1>(), cells::from<3, &Row::data3, &Row::data4>());
};

struct BATTLE_TIME {
    int data2 = 0, data3 = 0, data4 = 0, data5 = 0, data6 = 0;
    using Row = BATTLE_TIME;
    static constexpr int table = 85;
    static constexpr auto key = &Row::data2;
    static constexpr auto columns =
        cells::from<2, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
};

struct POZHEN_DATA {
    int data1 = 0;
    std::string data2;
    int data3 = 0;
    std::vector<PZ_BATTLE> data4;
    int data5 = 0, data6 = 0, data7 = 0;
    std::vector<int> data8;
    int data11 = 0, data12 = 0, data13 = 0, data14 = 0, data15 = 0, data16 = 0;
    using Row = POZHEN_DATA;
    static constexpr int table = 91;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns =
        cells::join(cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5,
                                &Row::data6, &Row::data7, &Row::data8>(),
                    cells::from<11, &Row::data11, &Row::data12, &Row::data13, &Row::data14, &Row::data15,
                                &Row::data16>());
};

struct BATTLE_HEAD {
    int data1 = 0;
    std::string data2;  // picture
    using Row = BATTLE_HEAD;
    static constexpr int table = 96;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns = cells::from<1, &Row::data1, &Row::data2>();
};

struct PZ_BUYCOUNT_COST {
    int data1 = 0;  // purchase
    int data2 = 0;  // cost
    using Row = PZ_BUYCOUNT_COST;
    static constexpr int table = 97;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns = cells::from<1, &Row::data1, &Row::data2>();
};

struct INDEX_MONSTER {
    int data1 = 0;
    std::string data2;
    using Row = INDEX_MONSTER;
    static constexpr int table = 99;
    static constexpr auto key = &Row::data1;
    static constexpr auto columns = cells::from<1, &Row::data1, &Row::data2>();
};
