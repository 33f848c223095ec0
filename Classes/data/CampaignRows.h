#pragma once
#include "data/Column.h"

// The campaign, its stages and the newbie guide.

// The gate of a campaign chapter.
struct MAP_DATA {
    int data1 = 0;  // (build id - 1000) * 2
    std::string data2;
    int data3 = 0, data4 = 0;
    std::string data5;
    int data6 = 0, data7 = 0, data8 = 0, data9 = 0, data10 = 0, data11 = 0;
    int data13 = 0;  // role level that opens the chapter
    static constexpr int table = 26;
    static constexpr auto key = &MAP_DATA::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(
            cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                        &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11>(),
            cells::from<13, &Row::data13>());
    }
};

// How a stage presents itself.
struct CHECKPOINT_CONF {
    int data1 = 0;      // stage id
    std::string data2;  // name
    int data3 = 0;
    std::string data4;
    int data5 = 0, data6 = 0, data7 = 0, data8 = 0, data9 = 0, data10 = 0;
    std::string data11;
    int data12 = 0;
    std::string data13;
    std::vector<ItemCount> data14;
    int data15 = 0, data16 = 0;
    std::string data17;  // picture of the site
    std::string data18;
    int data19 = 0;
    static constexpr int table = 52;
    static constexpr auto key = &CHECKPOINT_CONF::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14, &Row::data15, &Row::data16, &Row::data17, &Row::data18,
                           &Row::data19>();
    }
};

struct INDEX_BATSCENE {
    int data1 = 0;      // battle scene id
    std::string data2;  // name of the map
    std::vector<std::string> data3;
    std::string data4;
    static constexpr int table = 98;
    static constexpr auto key = &INDEX_BATSCENE::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};

// A campaign chapter in one difficulty.
struct NEWMAP_DATA {
    int data1 = 0;      // odd ids normal, even ids legend
    std::string data2;  // name
    int data3 = 0;      // difficulty: 1 normal, 2 legend
    int data4 = 0;      // first stage
    int data5 = 0;      // last stage
    int data6 = 0;      // stars that open the chest
    int data7 = 0;      // gold in the chest
    int data8 = 0;      // energy in the chest
    int data9 = 0;      // coin in the chest
    std::string data10;
    int data11 = 0;      // build id, the same for both difficulties
    std::string data12;  // title picture
    int data13 = 0;
    int data14 = 0;  // number of the map's layout
    static constexpr int table = 117;
    static constexpr auto key = &NEWMAP_DATA::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14>();
    }
};

// A stage of the campaign.
struct FLIGHTLEVEL_CONF {
    int data1 = 0;      // stage id
    std::string data2;  // name, see stageName()
    int data3 = 0;      // energy of one attempt
    int data4 = 0;      // attempts a day, 0 without limit
    std::string data5;
    int data6 = 0;
    std::array<int, 5> monsters{};  // of the five positions, 0 for none
    int data12 = 0;                 // coin reward
    int data13 = 0;                 // experience reward
    std::string data14;             // rewards: "0" or a list of item, count and chance in 1/10000
    int data15 = 0;                 // battle scene id
    std::string data16;             // description
    int data17 = 0;                 // picture of the site
    std::string data18;
    int data21 = 0;  // role level needed
    int data22 = 0;  // stage that must be won before, 0 for none
    int data23 = 0;  // 1 a stage of the map, else one of the altar
    int data24 = 0, data25 = 0;
    std::string data26;  // more rewards, as data14
    int data27 = 0;      // fighting strength advised
    static constexpr int table = 118;
    static constexpr auto key = &FLIGHTLEVEL_CONF::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5,
                                       &Row::data6, &Row::monsters, &Row::data12, &Row::data13, &Row::data14,
                                       &Row::data15, &Row::data16, &Row::data17, &Row::data18>(),
                           cells::from<21, &Row::data21, &Row::data22, &Row::data23, &Row::data24,
                                       &Row::data25, &Row::data26, &Row::data27>());
    }
};

// "2.Hulao" is called Hulao.
inline std::string stageName(const FLIGHTLEVEL_CONF& stage) {
    return stage.data2.substr(stage.data2.find('.') + 1);
}

struct BuildEndText {
    int data1 = 0;      // chapter
    std::string data3;  // text shown when the chapter is won
    static constexpr int table = 156;
    static constexpr auto key = &BuildEndText::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1>(), cells::from<3, &Row::data3>());
    }
};

// What a role level opens.
struct LevelOpen {
    int data1 = 0;      // role level
    std::string data2;  // picture under "Common/", "0" for none
    std::string data3;  // text, "0" for none
    static constexpr int table = 166;
    static constexpr auto key = &LevelOpen::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

// A step of the newbie guide.
struct GuideData {
    int data1 = 0;      // step id
    std::string data2;  // layout file
    std::string data3;
    std::string data4;  // key by which screens ask for the step
    int data5 = 0;      // step at which a returning player resumes
    int data6 = 0;      // role level needed
    static constexpr int table = 147;
    static constexpr auto key = &GuideData::data4;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
    }
};

// The armies of the first battle.
struct GuideBossData {
    int data2 = 0;                   // general chosen at the start
    std::array<int, 10> monsters{};  // of the ten positions
    static constexpr int table = 171;
    static constexpr auto key = &GuideBossData::data2;
    static constexpr bool hasOwnStore = true;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<2, &Row::data2, &Row::monsters>();
    }
};
