/*
 * Checks whatever hangs on the clock: when the world boss is open, when today's guild battle takes
 * place, and how times are read and written. Time zone and game clock are shared by the whole
 * process, so each test sets both through setTime before it looks at a time.
 */
#include <gtest/gtest.h>

#include "boss/SpiritManager.h"
#include "core/NewDateAndTimeUtil.h"
#include "game_tables.h"
#include "guild/GuildManager.h"

TEST(WorldBoss, OpensByTheClockOfTheServer) {
    readTables();
    struct Case {
        const char* time;  // 2014-03-02 is a Sunday
        bool open, alive;
    };
    // Monday's first period has the times 11:50:00, 12:00:00 and 12:30:00. The boss is alive
    // strictly after the first and before the second, and open from the second to the third, both
    // included.
    const Case cases[] = {
        {"2014-03-03 11:50:00", false, false}, {"2014-03-03 11:50:01", false, true},
        {"2014-03-03 11:59:59", false, true},  {"2014-03-03 12:00:00", true, false},
        {"2014-03-03 12:30:00", true, false},  {"2014-03-03 12:30:01", false, false},
        {"2014-03-03 20:15:00", true, false},  {"2014-03-04 12:15:00", false, false},
        {"2014-03-04 20:15:00", true, false},  {"2014-03-02 20:15:00", false, false},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.time);
        setTime(one.time);
        SpiritManager boss;
        EXPECT_EQ(boss.isOpenTime(), one.open);
        EXPECT_EQ(boss.isBossAlive(), one.alive);
    }
    // One and the same manager must follow the clock as it moves on.
    SpiritManager boss;
    setTime("2014-03-03 12:30:00");
    EXPECT_TRUE(boss.isOpenTime());
    setTime("2014-03-03 12:30:01");
    EXPECT_FALSE(boss.isOpenTime());
}

TEST(Guild, BattleTimesAreThoseOfToday) {
    readTables();
    setTime("2014-03-01 21:30:00");
    GuildManager guild;
    // Midnight passes after the manager was built, so a date fixed in the constructor would give 1
    // March.
    setTime("2014-03-02 00:10:00");
    EXPECT_EQ(NewDateAndTimeUtil::formatDateTime(guild.getBattlePrepTime()), "2014-03-02  19:30:00");
    EXPECT_EQ(NewDateAndTimeUtil::formatDateTime(guild.getBattleStartTime()), "2014-03-02  20:00:00");
    EXPECT_EQ(NewDateAndTimeUtil::formatDateTime(guild.getBattleEndTime()), "2014-03-02  21:00:00");
}

TEST(Dates, TextsAndTimes) {
    setTime("2014-03-05 09:03:07");
    const long now = GamePlayer::GameTime();
    using Util = NewDateAndTimeUtil;
    // A unit replaces that part of the current time and zeroes the smaller ones: 45 minutes at
    // 09:03:07 gives 09:45:00. Hour 24 runs over into the next day.
    const std::pair<long, const char*> times[] = {
        {Util::parseTime("20:30:05"), "2014-03-05  20:30:05"},
        {Util::parseTime("24:00:00"), "2014-03-06  00:00:00"},
        {Util::parseTime("7"), "2014-03-05  07:00:00"},
        {Util::parseTime(21, TIME_HOUR), "2014-03-05  21:00:00"},
        {Util::parseTime(45, TIME_MINUTE), "2014-03-05  09:45:00"},
        {Util::parseTime(45, TIME_SECOND), "2014-03-05  09:03:45"},
        {Util::parseServerDateLocalTime("1:2:3"), "2014-03-05  01:02:03"},
        {Util::parseDateTime("2013-12-31 23:59:58"), "2013-12-31  23:59:58"},
    };
    for (const auto& [time, text] : times) EXPECT_EQ(Util::formatDateTime(time), text);
    EXPECT_EQ(Util::formatTime(now), "09:03:07");
    EXPECT_EQ(Util::formatGMTime(3725), "01:02:05");
    EXPECT_EQ(Util::getDayTimeArray(86400 + 3 * 3600 + 2 * 60 + 1), (std::array{1, 2, 3, 1}));
    EXPECT_EQ(Util::getWeekDay(), 3);
}

// In summer a time without daylight saving is an hour later on the clock.
TEST(Dates, DaylightSaving) {
    setTime("2014-07-05 12:00:00");
    // This has to follow setTime, which sets the zone to China's; tzset makes the C library take
    // up the change.
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    long summer = NewDateAndTimeUtil::parseTime("20:00:00");
    EXPECT_EQ(NewDateAndTimeUtil::formatTime(summer), "20:00:00");
    EXPECT_EQ(NewDateAndTimeUtil::parseServerDateLocalTime("20:00:00"), summer + 3600);
}
