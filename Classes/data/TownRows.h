#pragma once
#include "data/Column.h"

// The guild, the world boss, the tower and the four beasts.

struct GuildConfig {
    int data1 = 0;  // guild level
    int data2 = 0;  // wealth that reaches it
    int data3 = 0, data4 = 0, data5 = 0;
    static constexpr int table = 129;
    static constexpr auto key = &GuildConfig::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5>();
    }
};

// A period of the world boss.
struct SpiritInfo {
    int data1 = 0;      // 2 * weekday - 1 or 2 * weekday, Sunday is 0
    std::string data2;  // name of the boss
    int data3 = 0;      // the boss among the monsters
    int data4 = 0, data5 = 0;
    std::string data6;
    std::string data7;  // time of day from which the boss is there
    std::string data8;  // time of day the period starts
    std::string data9;  // time of day it ends
    static constexpr int table = 130;
    static constexpr auto key = &SpiritInfo::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9>();
    }
};

// A stage of the guild battle.
struct GuildBattle {
    int data1 = 0;      // stage
    std::string data2;  // name
    std::string data3;
    int data4 = 0, data5 = 0, data6 = 0, data7 = 0, data8 = 0, data9 = 0;
    int data10 = 0;  // coin for winning it
    int data11 = 0;  // exploit points for winning it
    int data12 = 0;  // coin for losing it
    int data13 = 0, data14 = 0;
    std::string data15;  // picture under "Common/"
    static constexpr int table = 145;
    static constexpr auto key = &GuildBattle::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14, &Row::data15>();
    }
};

// A line of the guild battle's rules.
struct GuildBattleRegulation {
    int data1 = 0;      // order
    int data2 = 0;      // block, counted without gaps from 1
    int data3 = 0;      // 1 title, 2 body line, 3 higher body line
    std::string data4;  // the line
    static constexpr int table = 146;
    static constexpr auto key = &GuildBattleRegulation::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};

// A stage of the four beasts.
struct FourMatrixInfo {
    int data1 = 0;      // beast * 100 + difficulty * 10 + stage
    std::string data2;  // name
    int data3 = 0;
    std::string data4;
    int data5 = 0, data6 = 0, data7 = 0, data8 = 0, data9 = 0, data10 = 0;
    std::string data11;  // reward: an item with its count
    int data12 = 0;      // battle scene id
    std::string data13;  // text of the stage
    int data14 = 0;
    int data15 = 0;  // picture of its general
    int data16 = 0;  // name picture
    int data17 = 0;  // fighting strength advised
    static constexpr int table = 149;
    static constexpr auto key = &FourMatrixInfo::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14, &Row::data15, &Row::data16, &Row::data17>();
    }
};

struct FourBigMatrixInfo {
    int data1 = 0;  // beast 1 to 4
    int data2 = 0;
    int data3 = 0;  // role level that opens it
    static constexpr int table = 150;
    static constexpr auto key = &FourBigMatrixInfo::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

struct FourMatrixResetInfo {
    int data1 = 0, data2 = 0, data3 = 0;
    static constexpr int table = 151;
    static constexpr auto key = &FourMatrixResetInfo::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

// A wave of the KongMing help; 20 rows, four difficulties of five waves.
struct KongMingISO {
    int data1 = 0;  // waves of the first difficulty, then those of the second
    std::string data2;
    int data3 = 0, data4 = 0, data5 = 0, data6 = 0, data7 = 0, data8 = 0, data9 = 0, data10 = 0;
    int data11 = 0;      // coin for beating it
    std::string data12;  // item, count, and a number without use
    int data13 = 0;
    std::string data14;  // general whose souls it gives, count, and a number without use
    int data15 = 0;      // what the server calls the difficulty
    int data16 = 0;
    int data17 = 0;  // role level that opens the difficulty
    int data18 = 0;  // exploit for beating it
    static constexpr int table = 179;
    static constexpr auto key = &KongMingISO::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14, &Row::data15, &Row::data16, &Row::data17,
                           &Row::data18>();
    }
};

// A reward box of the tower.
struct TowerBoxReview {
    int data1 = 0;  // box 1 to 4
    int data2 = 0;
    std::string data3;  // two items with counts
    std::string data4;  // a general's souls with their count, or "0"
    int data5 = 0;
    static constexpr int table = 182;
    static constexpr auto key = &TowerBoxReview::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5>();
    }
};

// An exchange of the four beasts.
struct FourBeastsConversion {
    std::array<int, 3> values{};  // item received, item given, number given
    static constexpr int table = 183;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<2, &Row::values>();
    }
};
