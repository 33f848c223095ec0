#pragma once
#include <array>
#include <optional>

// What every day brings at set hours: two feasts that give energy away, and two periods of the world boss.
// Times are on the server's clock.
struct DailyPeriod {
    long start = 0, end = 0;
    bool holds(long time) const { return start <= time && time <= end; }
};

namespace feasts {

std::optional<DailyPeriod> period(int number);  // 1 or 2, today
int next(long now);                             // the one that runs or comes; 1 when both are over
bool isOpen(long now);                          // the first is over in the very second of its end
bool hasBegun(long then, long now);             // one has, in between
bool energyWaits(long now);
void setTaken();

}  // namespace feasts

namespace worldBoss {

std::array<std::optional<DailyPeriod>, 2> periods();  // of today
int next(long now);                                   // 1 or 2
bool isOpen(long now);
bool isAvailable();  // the role may fight it, and nobody has killed it
inline bool waits(long now) { return isOpen(now) && isAvailable(); }

}  // namespace worldBoss
