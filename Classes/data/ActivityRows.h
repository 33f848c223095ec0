#pragma once
#include "data/Column.h"

// Daily routines, sign-in, achievements and tasks.

// A reward box of the daily routines.
struct GENERAL_ACTIVE_AWARD {
    int data1 = 0;  // box id
    int data2 = 0;
    int data3 = 0;  // item id
    int data4 = 0;  // number of items
    int data5 = 0;  // coin
    int data6 = 0;  // gold
    int data7 = 0;  // experience
    static constexpr int table = 123;
    static constexpr auto key = &GENERAL_ACTIVE_AWARD::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7>();
    }
};

// A daily routine.
struct GENERAL_ACTIVE_TASK {
    int data1 = 0;  // routine id
    int data2 = 0;
    std::string data3;
    int data4 = 0;      // goal
    std::string data6;  // the part between its last "_" and first "." names the title picture
    static constexpr int table = 124;
    static constexpr auto key = &GENERAL_ACTIVE_TASK::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>(),
                           cells::from<6, &Row::data6>());
    }
};

// The reward of a day of the month; counted without gaps from 1.
struct SIGNIN_DATE {
    int data1 = 0;  // day
    int data2 = 0;  // item id, 0 for none
    int data3 = 0;  // number of items
    int data4 = 0;  // gold
    int data5 = 0;  // general of the souls, 0 for none
    int data6 = 0;  // number of souls
    static constexpr int table = 131;
    static constexpr auto key = &SIGNIN_DATE::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
    }
};

struct MENTORING_DATE {
    int data1 = 0;  // level of the general
    int data2 = 0;  // mentoring amount
    static constexpr int table = 132;
    static constexpr auto key = &MENTORING_DATE::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

struct ACHIEVENMENT {
    int data1 = 0;  // achievement id
    int data2 = 0, data3 = 0;
    int data4 = 0;  // goal
    std::string data5;
    std::string data6;  // title
    std::string data7;  // one or two items with counts, seven letters each
    std::string data8;  // a general's souls with their count, or 0
    int data9 = 0;      // coin
    int data10 = 0;     // gold
    std::string data11;
    static constexpr int table = 134;
    static constexpr auto key = &ACHIEVENMENT::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11>();
    }
};

// A feast of the day.
struct CHICKEN_DATE {
    int data1 = 0;  // feast 1 or 2
    int data2 = 0;  // hour it starts
    int data3 = 0;  // hour it ends
    static constexpr int table = 135;
    static constexpr auto key = &CHICKEN_DATE::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

// A level of the guild's worship.
struct SacrificeTable {
    int data1 = 0;  // worship level 1 to 3
    int data2 = 0, data3 = 0, data4 = 0, data5 = 0;
    int data6 = 0;  // points
    static constexpr int table = 136;
    static constexpr auto key = &SacrificeTable::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
    }
};

// A task of the task board.
struct RoleTaskDetail {
    int data1 = 0;  // task id
    int data2 = 0;
    int data3 = 0;  // 1 a task of the campaign
    std::string data4;
    int data5 = 0;      // kind shown in the list
    std::string data6;  // title
    std::string data7;
    int data8 = 0;
    std::string data9;  // an item with its count, or 0
    int data10 = 0;     // coin
    int data11 = 0;     // gold
    int data12 = 0;     // energy
    int data13 = 0;
    std::string data14;
    std::string data15;  // description of a task that is none of the campaign
    static constexpr int table = 158;
    static constexpr auto key = &RoleTaskDetail::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5,
                                       &Row::data6, &Row::data7, &Row::data8, &Row::data9, &Row::data10,
                                       &Row::data11, &Row::data12, &Row::data13, &Row::data14>(),
                           cells::optional(cells::from<15, &Row::data15>()));
    }
};

// The reward of an arena rank.
struct AthleticAward {
    int data1 = 0;  // rank
    int data2 = 0;
    int data3 = 0;  // arena points
    int data4 = 0;  // gold
    int data5 = 0;  // rank reward
    static constexpr int table = 159;
    static constexpr auto key = &AthleticAward::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5>();
    }
};

// The reward of a day of logging in without a break.
struct ContinuousLogin {
    int data1 = 0;      // day 1 to 7
    int data2 = 0;      // first gift
    int data3 = 0;      // second gift
    std::string data4;  // third gift: an item with its count, or "0"
    std::string data5;  // or a general's souls with their count
    static constexpr int table = 174;
    static constexpr auto key = &ContinuousLogin::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5>();
    }
};
