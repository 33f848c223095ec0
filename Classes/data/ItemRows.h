#pragma once
#include "data/Column.h"

// Items, equipment and what the forge does with them.

// An item.
struct VItemData {
    int itemId = 0;
    std::string name;
    int quality = 0;         // 1 to 5
    int itemType = 0;        // 1 equipment, 2 gem, 3 material, 4 special use, 5 other, 6 gift box
    int equipType = 0;       // slot 1 to 4
    int maxStrongLevel = 0;  // 0: the highest level of all equipment
    int data7 = 0, data8 = 0;
    int attrType = 0;  // attribute of a gem
    int needLevel = 0;
    int useType = 0;  // what using it does, 1 to 11
    int data12 = 0;   // amount that one item gives when used
    bool data13 = false;
    int maxNum = 0;  // most that one purchase takes
    int data15 = 0;
    bool canSell = false;
    int price = 0;
    std::string icon;  // file under "Item/"
    std::string desc;
    bool data20 = false;
    int data21 = 0;
    int genType = 0;     // general type 1 to 5 that may wear it
    std::string data23;  // the stages that drop it, joined by ','
    static constexpr int table = 119;
    static constexpr auto key = &VItemData::itemId;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(
            cells::from<1, &Row::itemId, &Row::name, &Row::quality, &Row::itemType, &Row::equipType,
                        &Row::maxStrongLevel, &Row::data7, &Row::data8, &Row::attrType, &Row::needLevel,
                        &Row::useType, &Row::data12>(),
            cells::notZero<13, &Row::data13>(), cells::from<14, &Row::maxNum, &Row::data15>(),
            cells::notZero<16, &Row::canSell>(), cells::from<17, &Row::price, &Row::icon, &Row::desc>(),
            cells::notZero<20, &Row::data20>(), cells::from<21, &Row::data21, &Row::genType, &Row::data23>());
    }
};

// Equipment values of a general type at one strengthen level.
struct AddPropertyData {
    int level = 0;
    std::array<int, 20> values{};  // for each equipment type 1 to 4 the qualities 1 to 5
    static constexpr auto key = &AddPropertyData::level;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::level, &Row::values>();
    }
};

// One table for each general type 1 to 5.
template <int type>
struct PropertyTable : AddPropertyData {
    static constexpr int table = 160 + type;
    static constexpr int genType = type;
};

struct GEM_REMOVE_COST {
    int data1 = 0;  // gem level
    int data2 = 0;  // cost in coin
    static constexpr int table = 48;
    static constexpr auto key = &GEM_REMOVE_COST::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

struct GEM_ATTR {
    int data1 = 0;                // gem level
    std::array<int, 7> values{};  // for gem type 1 to 7
    static constexpr int table = 53;
    static constexpr auto key = &GEM_ATTR::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::values>();
    }
};

struct STRONG_MONEY {
    int data1 = 0;  // strengthen level reached
    int data2 = 0;  // cost in coin
    static constexpr int table = 74;
    static constexpr auto key = &STRONG_MONEY::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

// A recipe that combines gems or tools.
struct COMBIND_GEM_TOOL {
    int data3 = 0;  // item id of the result
    int data4 = 0;  // how many one result takes
    int data5 = 0;  // item id of the gem or tool that is used up
    int data6 = 0;  // cost in coin
    static constexpr int table = 143;
    static constexpr auto key = &COMBIND_GEM_TOOL::data5;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<3, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
    }
};

// A smelting recipe.
struct COMBIND_EQUIP {
    int data2 = 0;                       // item id of the result
    int data3 = 0;                       // item id of the equipment that is smelted
    std::array<ItemCount, 4> materials;  // ids below 10000 for none
    int data8 = 0;                       // cost in coin
    static constexpr int table = 144;
    static constexpr auto key = &COMBIND_EQUIP::data3;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<2, &Row::data2, &Row::data3, &Row::materials, &Row::data8>();
    }
};

// What a piece of equipment sells for; the n-th row is strengthen level n.
struct EquipPrice {
    std::array<int, 5> prices{};  // for quality 1 to 5
    static constexpr int table = 178;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<2, &Row::prices>();
    }
};

// A kind of money.
struct Money {
    int data1 = 0;      // money kind
    std::string data2;  // name
    std::string data3;  // icon under "Common/"
    static constexpr int table = 186;
    static constexpr auto key = &Money::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};
