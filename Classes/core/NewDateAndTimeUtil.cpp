/*
 * Turns clock texts into seconds since 1970 and back, and puts ages and durations into words. The
 * parsers that get a bare clock or a single part split GamePlayer::GameTime() into local calendar
 * fields, overwrite some of them and let mktime join them again, so their result depends on the
 * current day. Formatting a moment goes the other way, through localtime_r or gmtime_r and
 * strftime; durations and day counts are plain integer division.
 */
#include "core/NewDateAndTimeUtil.h"

#include <algorithm>
#include <ctime>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/Cells.h"
#include "engine/base/Format.h"

namespace {

std::tm localTime(std::time_t time) {
    std::tm parts{};
    localtime_r(&time, &parts);
    return parts;
}

// "20:30" split at ':' gives {20, 30, 0}. The third piece takes all that is left: "2014-03-05
// 09:03:07" split at '-' ends with "05 09:03:07", so the day relies on cells::number stopping
// after the leading digits.
std::array<int, 3> numbers(std::string_view text, char separator) {
    std::array<int, 3> result{};
    for (int& number : result) {
        const size_t end = text.find(separator);
        number = cells::number(text.substr(0, end));
        // npos + 1 wraps to 0, so without this stop the last piece would be read again for the
        // places that are left.
        if (end == text.npos) break;
        text.remove_prefix(end + 1);
    }
    return result;
}

void setClock(std::tm& parts, std::string_view clock) {
    auto [hour, minute, second] = numbers(clock, ':');
    parts.tm_hour = hour;
    parts.tm_min = minute;
    parts.tm_sec = second;
}

std::string text(const std::tm& parts, const char* format) {
    char buffer[100];
    return {buffer, std::strftime(buffer, sizeof buffer, format, &parts)};
}

}  // namespace

long NewDateAndTimeUtil::parseTime(std::string_view clock) {
    std::tm parts = localTime(GamePlayer::GameTime());
    setClock(parts, clock);
    return std::mktime(&parts);
}

long NewDateAndTimeUtil::parseTime(int value, TimeSetType type) {
    std::tm parts = localTime(GamePlayer::GameTime());
    // At 14:35:10 the hour 20 gives 20:00:00, the minute 5 gives 14:05:00 and the second 30 gives
    // 14:35:30.
    if (type == TIME_SECOND) {
        parts.tm_sec = value;
    } else {
        if (type == TIME_HOUR) parts.tm_hour = value;
        parts.tm_min = type == TIME_MINUTE ? value : 0;
        parts.tm_sec = 0;
    }
    return std::mktime(&parts);
}

long NewDateAndTimeUtil::parseServerDateLocalTime(std::string_view clock) {
    std::tm parts = localTime(GamePlayer::GameTime());
    setClock(parts, clock);
    // Makes mktime take the fields as standard time. While daylight saving time of one hour is in
    // force, the result is an hour later than parseTime gives for the same text.
    parts.tm_isdst = 0;
    return std::mktime(&parts);
}

long NewDateAndTimeUtil::parseDateTime(std::string_view dateAndClock) {
    auto [year, month, day] = numbers(dateAndClock, '-');
    std::tm parts{};
    // tm counts years from 1900 and months from 0: 2014-03 becomes 114 and 2. Without a clock
    // after the date the time stays midnight.
    parts.tm_year = year - 1900;
    parts.tm_mon = month - 1;
    parts.tm_mday = day;
    size_t clock = dateAndClock.find(' ');
    if (clock != dateAndClock.npos) setClock(parts, dateAndClock.substr(clock));
    return std::mktime(&parts);
}

std::string NewDateAndTimeUtil::formatTime(long time) { return text(localTime(time), "%H:%M:%S"); }

std::string NewDateAndTimeUtil::formatGMTime(long time) {
    std::time_t seconds = time;
    std::tm parts{};
    gmtime_r(&seconds, &parts);
    return text(parts, "%H:%M:%S");
}

std::string NewDateAndTimeUtil::twoDigits(int number) { return engine::format("%0.2d", {number}); }

std::string NewDateAndTimeUtil::formatDuration(int seconds) {
    return twoDigits(seconds / 3600) + ":" + twoDigits(seconds / 60 % 60) + ":" + twoDigits(seconds % 60);
}

std::string NewDateAndTimeUtil::formatDateTime(long time) {
    return text(localTime(time), "%Y-%m-%d  %H:%M:%S");
}

std::string NewDateAndTimeUtil::formatAge(int time, bool exact) {
    constexpr int minutesAgo = 1016, daysAgo = 1017, hoursAgo = 1018, justNow = 1363;
    // A time in the future counts as now and a negative one as 0, so the age lies between 0 and
    // now.
    const int now = GamePlayer::GameTime(), seconds = now - std::clamp(time, 0, now), hours = seconds / 3600;
    // Full hours are compared: without `exact`, 89999 seconds are still 24 hours, and 90000 are 25
    // and become 1 day.
    if (hours > (exact ? 23 : 24)) return GameApi::GetString(daysAgo, hours / 24);
    if (hours > 0) return GameApi::GetString(hoursAgo, hours);
    if (exact && seconds < 60) return GameApi::GetString(justNow);
    return GameApi::GetString(minutesAgo, std::max(seconds / 60, 1));
}

std::array<int, 4> NewDateAndTimeUtil::getDayTimeArray(long seconds) {
    // 93784 seconds give {4, 3, 2, 1}: 1 day, 2 hours, 3 minutes and 4 seconds.
    return {static_cast<int>(seconds % 60), static_cast<int>(seconds / 60 % 60),
            static_cast<int>(seconds / 3600 % 24), static_cast<int>(seconds / 86400)};
}

int NewDateAndTimeUtil::getWeekDay() { return localTime(GamePlayer::GameTime()).tm_wday; }
