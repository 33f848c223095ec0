#pragma once
#include <cstdlib>
#include <ctime>
#include <string>
#include <utility>
#include <vector>

#include "core/GamePlayer.h"
#include "data/TableFolder.h"

// A row of that many columns; all but the given ones are 0.
inline std::string sparse(size_t columns, const std::vector<std::pair<size_t, std::string>>& given) {
    std::vector<std::string> cells(columns, "0");
    for (const auto& [column, text] : given) cells[column - 1] = text;
    return row(cells);
}

// The tables that all tests here share. They are read once and never change.
inline void readTables() {
    static bool done = [] {
        TableFolder folder;
        // General: id, equipment type, souls to recruit, souls of a grade, camp, highest grade.
        auto general = [](const char* id, const char* type, const char* recruit, const char* base,
                          const char* camp) {
            return sparse(24, {{1, id}, {4, type}, {10, recruit}, {14, base}, {19, camp}, {23, "3"}});
        };
        folder.write(113, general("1", "1", "10", "20", "1") + general("2", "2", "10", "4", "2") +
                              general("3", "1", "10", "20", "2"));
        folder.write(148, row({"1", "0", "15"}) + row({"2", "0", "2"}) + row({"3", "0", "15"}));
        // Item: id, kind, slot, equipment type of the general that wears it.
        auto item = [](const char* id, const char* kind, const char* slot, const char* type) {
            return sparse(23, {{1, id}, {2, "item " + std::string(id)}, {4, kind}, {5, slot}, {22, type}});
        };
        folder.write(119, item("101", "1", "1", "1") + item("102", "1", "2", "1") +
                              item("103", "1", "3", "1") + item("104", "1", "4", "1") +
                              item("201", "2", "0", "0") + item("301", "3", "0", "0"));
        std::string levels;
        for (int level = 0; level < 12; ++level) {
            levels += sparse(21, {{1, std::to_string(level)}, {13, std::to_string(100 + level)}});
        }
        folder.write(161, levels);
        // Stage: id, name, items, 1 for the campaign, souls.
        auto stage = [](const char* id, const char* items, const char* kind, const char* souls) {
            return sparse(27,
                          {{1, id}, {2, "stage " + std::string(id)}, {14, items}, {23, kind}, {26, souls}});
        };
        folder.write(118, stage("1101", "101_2_10000,201_1_5000", "1", "0") +
                              stage("1102", "201_1_5000,101_1_10000", "1", "7_1_5000,8_2_10000") +
                              stage("9001", "999_1_1,101_3_1", "2", "7_1_10000"));
        folder.write(117, sparse(14, {{1, "1"}, {2, "first map"}, {3, "1"}, {4, "1101"}, {5, "1110"}}));
        folder.write(44, row({"560", "0", "the altar"}) + row({"423", "0", "deleted"}));
        folder.write(75, row({"friend_count_limit", "30"}) + row({"Legion_ready_time", "19:30:00"}) +
                             row({"Legion_open_time", "20:00:00"}) + row({"Legion_over_time", "21:00:00"}));
        folder.write(139, sparse(28, {{1, "2"}, {6, "5"}}));
        // Monday has both periods, Tuesday only the second.
        auto period = [](const char* id, const char* start, const char* open, const char* close) {
            return sparse(9, {{1, id}, {7, start}, {8, open}, {9, close}});
        };
        folder.write(130, period("1", "11:50:00", "12:00:00", "12:30:00") +
                              period("2", "19:50:00", "20:00:00", "20:30:00") +
                              period("4", "19:50:00", "20:00:00", "20:30:00"));
        CLoadXml::GetXml()->LoadTablesXml();
        return true;
    }();
    static_cast<void>(done);
}

// Sets the game's clock to a time in China.
inline void setTime(const char* dateAndClock) {
    setenv("TZ", "CST-8", 1);
    tzset();
    std::tm parts{};
    strptime(dateAndClock, "%Y-%m-%d %H:%M:%S", &parts);
    GamePlayer::GetPlayer()->synchronizeClock(static_cast<int>(std::mktime(&parts)));
}
