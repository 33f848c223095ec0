#pragma once
#include "data/Column.h"

// Shops, VIP, recharge and lotteries.

// A prize on the wheel.
struct GENERAL_LUCKY_LOTTERY {
    int data1 = 0;  // slot 1 to 8
    int data2 = 0;  // item id
    static constexpr int table = 125;
    static constexpr auto key = &GENERAL_LUCKY_LOTTERY::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

// A stone of the stone lottery.
struct DisStone {
    int data1 = 0;  // slot
    int data2 = 0;  // item id
    static constexpr int table = 126;
    static constexpr auto key = &DisStone::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

// A prize of the lucky lottery.
struct GENERAL_LUCKY {
    int data1 = 0;  // prize id
    int data2 = 0;  // item id
    int data3 = 0;  // count
    int data4 = 0;
    static constexpr int table = 127;
    static constexpr auto key = &GENERAL_LUCKY::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};

// A prize for going on.
struct CONTINUE_AWARD {
    int data1 = 0;  // prize id
    int data2 = 0;  // item id
    static constexpr int table = 128;
    static constexpr auto key = &CONTINUE_AWARD::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

// An offer of the recharge screen; counted without gaps from 1, the monthly card first.
struct Recharge_Type {
    int data1 = 0;  // offer id
    int data2 = 0;  // 1 monthly card, 3 limited offer, else ordinary
    int data3 = 0;  // price in money
    int data4 = 0;  // gold
    int data5 = 0;  // bonus gold
    int data6 = 0;  // gold a day of the monthly card
    int data7 = 0;  // days of the monthly card
    int data8 = 0;
    int data9 = 0;  // 1: recommended
    static constexpr int table = 137;
    static constexpr auto key = &Recharge_Type::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9>();
    }
};

struct VIP_Package {
    int data1 = 0;      // package id
    std::string data2;  // three items with counts
    std::string data3;  // a general's souls with their count; general 0 for none
    static constexpr int table = 138;
    static constexpr auto key = &VIP_Package::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

// Counted without gaps from 0, which is no VIP.
struct VIP_Level {
    int data1 = 0;  // VIP level
    int data2 = 0;  // recharge total that reaches it
    int data3 = 0, data4 = 0, data5 = 0;
    int data6 = 0;      // more friends
    std::string data7;  // package id, a number, the package's price in gold
    int data8 = 0;      // 1: no rest between two battles with the world boss, in its elder hall
    int data9 = 0, data10 = 0, data11 = 0, data12 = 0, data13 = 0, data14 = 0, data15 = 0, data16 = 0,
        data17 = 0;
    int data28 = 0;  // purchases of bag cells
    static constexpr int table = 139;
    static constexpr auto key = &VIP_Level::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(
            cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                        &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                        &Row::data13, &Row::data14, &Row::data15, &Row::data16, &Row::data17>(),
            cells::from<28, &Row::data28>());
    }
};

// A reward of the first recharge; counted without gaps from 1.
struct First_Reward {
    int data1 = 0;  // slot
    int data2 = 0;  // item id, 0 for none
    int data3 = 0, data4 = 0;
    static constexpr int table = 140;
    static constexpr auto key = &First_Reward::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};

// Goods of the guild's mystery store.
struct MysteryStoreTable {
    int data1 = 0;  // goods id
    int data2 = 0;
    int itemId = 0;  // or the general whose souls are sold
    int kind = 0;    // 1 an item, else souls
    int count = 0;
    int currency = 0;  // a money kind
    int price = 0;
    static constexpr int table = 141;
    static constexpr auto key = &MysteryStoreTable::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1, &Row::data2>(),
                           cells::parts<4, &Row::kind, &Row::itemId, &Row::count>(),
                           cells::parts<5, &Row::currency, &Row::price>());
    }
};

// Goods of the market.
struct MarketTable : MysteryStoreTable {
    static constexpr int table = 154;
};

// A time at which the shops refresh; counted without gaps from 1, at most 4.
struct StoreRefreshTime {
    int data1 = 0;      // slot
    std::string data2;  // time of day, "h:m:s"
    std::string data3;
    static constexpr int table = 142;
    static constexpr auto key = &StoreRefreshTime::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

// The same for the market.
struct MarketRefreshTime : StoreRefreshTime {
    static constexpr int table = 155;
};

// Goods of the arena shop.
struct ArenaShop {
    int data1 = 0;  // goods id
    int data2 = 0, data3 = 0;
    std::string data4;  // kind, item or general id, count
    std::string data5;  // money kind, price
    int data6 = 0;
    static constexpr int table = 160;
    static constexpr auto key = &ArenaShop::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
    }
};

// Goods of the tower shop.
struct TowerShop : ArenaShop {
    static constexpr int table = 184;
};

// What a treasure box of the town may hold.
struct TownBox {
    int data1 = 0;      // row id
    int data2 = 0;      // number of openings; many rows share one
    int kind = 0;       // 1 an item, 2 a general's souls
    int itemId = 0;     // or the general
    int data4 = 0;      // count
    bool rare = false;  // shown in the preview
    static constexpr int table = 172;
    static constexpr auto key = &TownBox::data2;
    static constexpr bool sharesKeys = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1, &Row::data2>(),
                           cells::parts<3, &Row::kind, &Row::itemId>(), cells::from<4, &Row::data4>(),
                           cells::from<6, &Row::rare>());
    }
};

// Keys that an opening of the treasure box takes.
struct KeyWaste {
    int data1 = 0;  // which opening
    int data2 = 0;  // keys
    static constexpr int table = 173;
    static constexpr auto key = &KeyWaste::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};
