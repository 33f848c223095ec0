#pragma once
#include "data/Column.h"

// Generals, their growth and their skills.

struct S_GEN_EXP {
    int data1 = 0;  // level
    int data2 = 0;  // experience of that level
    static constexpr int table = 7;
    static constexpr auto key = &S_GEN_EXP::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

struct Gen_Quality {
    int data1 = 0;  // quality
    std::string data2;
    int data3 = 0;
    std::string data4;  // frame picture under "Common/"
    std::string data5;
    static constexpr int table = 10;
    static constexpr auto key = &Gen_Quality::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5>();
    }
};

// A general.
struct GEN_ID_CONFIG {
    int data1 = 0;      // general id
    std::string data2;  // name
    int data3 = 0;      // quality index
    int data4 = 0;      // soldier type 1 to 5
    std::string data5;  // head picture, name picture
    std::string data6;  // full picture
    std::string data7;  // introduction
    int data8 = 0;      // skill id
    int data9 = 0;
    int data10 = 0;  // souls needed to recruit
    std::string data11;
    std::string data12;  // description of the soul
    int data13 = 0;
    int data14 = 0;      // souls that raising the grade starts from
    int data15 = 0;      // attack interval in milliseconds
    int data16 = 0;      // attack range in points
    int data17 = 0;      // move speed in points a second
    std::string data18;  // armature
    int data19 = 0;      // camp 1 to 4
    int data20 = 0;      // 1: the soul's page lists the stages that drop it
    int data21 = 0;      // rage at the start of a battle
    int data22 = 0;      // ruse-skill experience that one soul gives
    int data23 = 0;      // highest grade
    int data24 = 0;      // sex, 1 male
    static constexpr int table = 113;
    static constexpr auto key = &GEN_ID_CONFIG::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14, &Row::data15, &Row::data16, &Row::data17, &Row::data18,
                           &Row::data19, &Row::data20, &Row::data21, &Row::data22, &Row::data23,
                           &Row::data24>();
    }
};

// A building of the training hall.
struct BUILDING_ID {
    int data1 = 0;      // training type 1 to 7
    std::string data2;  // name
    std::string data3;  // icon and list background under "Common/"
    std::string data4;  // description
    std::string data5;  // title picture under "Common/"; without a "." the building is closed
    int data6 = 0;      // level needed to train there
    std::string data7;  // picture of the property's name
    static constexpr int table = 115;
    static constexpr auto key = &BUILDING_ID::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7>();
    }
};

// A level of training.
struct TRAINING_HALL {
    int data1 = 0;  // row id
    int data2 = 0;  // training type; the levels of one follow each other
    int data3 = 0;  // level
    int data4 = 0;  // bonus
    int data5 = 0;  // cost of reaching the level
    int data6 = 0;  // role level needed
    static constexpr int table = 116;
    static constexpr auto key = &TRAINING_HALL::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6>();
    }
};

// Raising a general's grade by souls.
struct Smriti_Quality_Config {
    int data1 = 0;  // current grade
    std::string data2;
    int data3 = 0;  // multiplier in tenths
    static constexpr int table = 148;
    static constexpr auto key = &Smriti_Quality_Config::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

// A rank of advancement.
struct GenAdvanced {
    int data1 = 0;  // rank
    int data2 = 0;
    int data3 = 0;  // item id of the material
    int data4 = 0;  // number needed
    int data5 = 0;
    static constexpr int table = 157;
    static constexpr auto key = &GenAdvanced::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5>();
    }
};

struct SkillLevelUp {
    int data1 = 0;  // current skill level
    int data2 = 0;  // cost of the next level; below 1 at the top
    static constexpr int table = 167;
    static constexpr auto key = &SkillLevelUp::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

// The four fates of a general.
struct GenLuck {
    int data1 = 0;  // general id
    std::string data2;
    std::array<std::string, 4> names;       // "0" for none
    std::array<std::string, 4> conditions;  // "0" or a list of what the fate needs
    std::array<int, 4> bonuses{};           // rows of GenLuckAtt
    std::array<std::string, 4> descriptions;
    static constexpr int table = 168;
    static constexpr auto key = &GenLuck::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1, &Row::data2>(), cells::every<3, 4, &Row::names>(),
                           cells::every<4, 4, &Row::conditions>(), cells::every<5, 4, &Row::bonuses>(),
                           cells::every<6, 4, &Row::descriptions>());
    }
};

struct GenLuckAtt {
    int data1 = 0;                    // bonus id
    std::array<int, 7> attributes{};  // the id again, then not 0 for each attribute 1 to 6 that gains
    static constexpr int table = 169;
    static constexpr auto key = &GenLuckAtt::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1>(), cells::from<1, &Row::attributes>());
    }
};

struct RuseSkillExp {
    int data1 = 0;  // ruse-skill level
    int data2 = 0;  // experience of that level
    static constexpr int table = 180;
    static constexpr auto key = &RuseSkillExp::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

// A slot of the ruse skills.
struct RuseSkillOpenLevel {
    int data1 = 0;  // slot and ruse-skill id
    int data2 = 0;  // role level that opens it
    int data3 = 0;
    bool data4 = false;  // holds a skill
    static constexpr int table = 181;
    static constexpr auto key = &RuseSkillOpenLevel::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};

struct RuseSkillNew {
    int data1 = 0;      // ruse-skill id
    std::string data2;  // name
    std::string data3;  // icon file
    std::string data4;  // description with two placeholders for the effects of the level
    std::string data5;  // the same for the next level
    int data6 = 0;      // cooldown in seconds
    int data7 = 0;
    int data8 = 0;       // 2: aims at the other side
    int data9 = 0;       // how targets are chosen
    std::string data10;  // effects
    std::string data11;
    int data12 = 0, data13 = 0, data14 = 0;
    std::string data15;
    std::string data16;
    int data17 = 0;  // debuff type, 0 none; by row also the four-beast purchases of each VIP level
    std::string data18;
    std::string data19;
    int data20 = 0;  // buff icon
    int data21 = 0;
    int data22 = 0;  // how long it lasts, in seconds
    std::string data23;
    std::string data24;
    std::string data25;
    std::string data26;
    std::string data27;
    int data28 = 0;
    static constexpr int table = 185;
    static constexpr auto key = &RuseSkillNew::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4, &Row::data5, &Row::data6,
                           &Row::data7, &Row::data8, &Row::data9, &Row::data10, &Row::data11, &Row::data12,
                           &Row::data13, &Row::data14, &Row::data15, &Row::data16, &Row::data17, &Row::data18,
                           &Row::data19, &Row::data20, &Row::data21, &Row::data22, &Row::data23, &Row::data24,
                           &Row::data25, &Row::data26, &Row::data27, &Row::data28>();
    }
};
