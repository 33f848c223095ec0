#pragma once
#include "data/Column.h"

// What the battle needs to know of units, skills and the field.

struct Monster {
    int data1 = 0;       // monster id
    std::string data2;   // name
    int data3 = 0;       // quality
    int data4 = 0;       // soldier type 1 to 5
    int data5 = 0;       // general it is drawn as
    int data6 = 0;       // second head picture
    std::string data7;   // description
    int data8 = 0;       // skill id
    int data9 = 0;       // level
    int data10 = 0;      // attack
    int data11 = 0;      // defence
    int data12 = 0;      // soldiers
    int data13 = 0;      // speed
    int data14 = 0;      // critical value
    int data15 = 0;      // dodge value
    int data16 = 0;      // hit value
    std::string data17;  // name picture
    int data18 = 0;      // attack interval in milliseconds
    int data19 = 0;      // attack range in points
    int data20 = 0;      // move speed in points a second
    std::string data21;  // armature, "0" for that of the soldier type
    std::string data22;
    static constexpr int table = 121;
    static constexpr auto key = &Monster::data1;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14, &Row::data15, &Row::data16, &Row::data17, &Row::data18,
                           &Row::data19, &Row::data20, &Row::data21, &Row::data22>();
    }
};

// The picture behind a battle.
struct FlightSceneResData {
    int data1 = 0;  // battle scene id
    std::string data2;
    std::string data3;  // background file
    std::string data4;
    static constexpr int table = 122;
    static constexpr auto key = &FlightSceneResData::data1;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};

// The skill of a general.
struct _FlightSkill_ {
    int data1 = 0;  // skill id
    std::string data2;
    std::string data3;
    int data4 = 0;   // skill type while active, 0 none
    int data5 = 0;   // hits it strengthens
    int data6 = 0;   // side it aims at
    int data7 = 0;   // targets it aims at
    int data8 = 0;   // buff id, 0 none
    int data9 = 0;   // 1 lasts while hits remain, 2 for data10 seconds
    int data10 = 0;  // seconds of the buff
    float data11Number = 0;
    std::string data11;  // modes of the buff's values
    bool data12 = false;
    int data13 = 0;  // debuff id, 0 none
    int data14 = 0;
    int data15 = 0;  // seconds of the debuff
    int data16Number = 0;
    std::string data16;  // modes of the debuff's values
    bool data17 = false;
    std::string data18;  // animation at its start, "0" none
    std::string data19;  // animation on its targets, "0" none
    std::string data20;
    int data21 = 0;    // buff icon
    int data22 = 0;    // debuff icon
    float data23 = 0;  // coefficient
    int data24 = 0;
    int data25 = 0;      // addition a level, in hundredths
    std::string data26;  // values of the buff
    std::string data27;  // values of the debuff
    std::string data29;  // texts of the skill's tip
    std::string data30;
    std::string data31;
    static constexpr int table = 133;
    static constexpr auto key = &_FlightSkill_::data1;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(
            cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                        &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11Number>(),
            cells::from<11, &Row::data11, &Row::data12, &Row::data13, &Row::data14, &Row::data15,
                        &Row::data16Number>(),
            cells::from<16, &Row::data16, &Row::data17, &Row::data18, &Row::data19, &Row::data20,
                        &Row::data21, &Row::data22>(),
            cells::share<23, 10000, &Row::data23>(),
            cells::from<24, &Row::data24, &Row::data25, &Row::data26, &Row::data27>(),
            cells::from<29, &Row::data29, &Row::data30, &Row::data31>());
    }
};

// Where the five generals of a side stand.
struct GenStation {
    int data1 = 0;                       // row id, counted without gaps from 1
    std::array<engine::Vec2, 5> points;  // on the battlefield of 1280 x 720; the file counts x from 450
    static constexpr int table = 152;
    static constexpr auto key = &GenStation::data1;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::points>();
    }
};

// Where the five soldiers stand around their general: points from his, the file counts from (200, 200).
struct SooildStation : GenStation {
    static constexpr int table = 153;
};

// A unit that is called into a battle.
struct ReinforcementData {
    int data1 = 0;  // unit id
    std::string data2;
    int data3 = 0;
    int data4 = 0;  // soldier type 1 to 5
    std::string data5;
    std::string data6;
    std::string data7;
    int data8 = 0;   // skill id
    int data9 = 0;   // level
    int data10 = 0;  // attack
    int data11 = 0;  // defence
    int data12 = 0;  // soldiers
    int data13 = 0;  // critical value
    int data14 = 0;  // dodge value
    int data15 = 0;  // hit value
    std::string data16;
    int data17 = 0;      // attack interval in milliseconds
    int data18 = 0;      // attack range in points
    int data19 = 0;      // move speed in points a second
    std::string data20;  // armature, "0" for that of the soldier type
    static constexpr int table = 175;
    static constexpr auto key = &ReinforcementData::data1;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14, &Row::data15, &Row::data16, &Row::data17, &Row::data18,
                           &Row::data19, &Row::data20>();
    }
};

// Rage of a soldier type.
struct ArmyRageData {
    int data1 = 0;  // soldier type 1 to 5
    int data2 = 0;  // gained with each hit it deals
    int data3 = 0;  // gained with each hit it takes
    int data4 = 0;  // maximum
    static constexpr int table = 176;
    static constexpr auto key = &ArmyRageData::data1;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};
