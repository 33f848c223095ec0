#pragma once
#include <array>
#include <string>
#include <string_view>

// What a number given to parseTime sets.
enum TimeSetType { TIME_HOUR = 3, TIME_MINUTE = 4, TIME_SECOND = 5 };

// Clock times are seconds since 1970 on the server's clock, read and written in the device's time zone. A
// number that a text lacks is 0.
class NewDateAndTimeUtil {
  public:
    // "20:30:00" as the time today.
    static long parseTime(std::string_view text);
    // Today at that hour, at that minute of the current hour, or at that second of the current minute.
    static long parseTime(int value, TimeSetType type);
    // These two as if there were no daylight saving time; a date is "2014-03-05 09:03:07".
    static long parseServerDateLocalTime(std::string_view text);
    static long parseDateTime(std::string_view text);

    static std::string formatTime(long time);    // "%H:%M:%S"
    static std::string formatGMTime(long time);  // the same in UTC: for durations below a day
    static std::string formatDateTime(long time);
    static std::string twoDigits(int number);        // at least
    static std::string formatDuration(int seconds);  // "25:00:00" for more than a day
    static std::string formatTime(int value, TimeSetType type) { return formatTime(parseTime(value, type)); }

    // How long ago that was: "3 hours ago". Days begin with the 25th hour, and less than a minute counts as
    // one; with `exact` a day has 24 hours, and the last minute is "just now".
    static std::string formatAge(int time, bool exact = false);

    static std::array<int, 4> getDayTimeArray(long seconds);  // seconds, minutes, hours, days
    static int getWeekDay();                                  // of today, Sunday is 0
};
