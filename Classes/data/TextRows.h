#pragma once
#include "data/Column.h"

// The texts, commands and settings that all of the game uses.

// One wording.
struct TEXT_DATA {
    int data1 = 0;  // text id
    int data2 = 0;
    std::string data3;  // the wording; may hold "%s" and "%d"
    static constexpr int table = 44;
    static constexpr auto key = &TEXT_DATA::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

// One command of the protocol.
struct MSG_CMD {
    int data1 = 0;      // command id
    std::string data2;  // class of the handler of its reply or push
    std::string data4;  // name of its request
    std::string data5;
    static constexpr int table = 50;
    static constexpr auto key = &MSG_CMD::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::join(cells::from<1, &Row::data1, &Row::data2>(),
                           cells::optional(cells::from<4, &Row::data4, &Row::data5>()));
    }
};

// A word or phrase that players may not write.
struct DIRTY_WORD {
    int data1 = 0;      // number; counted without gaps from 1
    std::string data2;  // the word
    static constexpr int table = 58;
    static constexpr auto key = &DIRTY_WORD::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

// A named setting.
struct GLOBAL_VARIABLE {
    std::string data1;  // name
    std::string data2;  // value
    static constexpr int table = 75;
    static constexpr auto key = &GLOBAL_VARIABLE::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2>();
    }
};

// A token that texts may hold between two '#'.
struct TEXT_REPLACE_DATA {
    int data1 = 0;
    int data2 = 0;      // what replaces it: 0 data4, 1 the role's name, 7 its country, 8 its level
    std::string data3;  // the token, with both '#'
    std::string data4;
    static constexpr int table = 78;
    static constexpr auto key = &TEXT_REPLACE_DATA::data3;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};

// A template of the broadcast line.
struct BROADCAST {
    int data1 = 0;  // broadcast id
    int data2 = 0;
    std::string data3;  // the wording; each "%s" takes one of the broadcast's texts
    static constexpr int table = 82;
    static constexpr auto key = &BROADCAST::data1;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3>();
    }
};

// A line of the notice board.
struct GAMEPLACARD_DATA {
    int data1 = 0;
    int data2 = 0;      // notice number; lines of a notice follow each other
    int data3 = 0;      // 1 title, 2 body line, 3 indented body line
    std::string data4;  // the line
    static constexpr int table = 187;
    template <class Row>
    static constexpr auto columns() {
        return cells::from<1, &Row::data1, &Row::data2, &Row::data3, &Row::data4>();
    }
};
