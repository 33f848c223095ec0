/*
 * Answers when the two daily feasts and the two world boss fights take place. Both read their
 * periods from the game's tables at each call and share nextOf() to choose which one to show. A
 * missing row gives an empty period, which counts as closed. Whether the feast's energy was taken
 * lives in SpiritManager, where setTaken() writes it and energyWaits() reads it.
 */
#include "activity/centre/DailyOffers.h"

#include "boss/SpiritManager.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "vo/KqVRole.pb.h"

namespace {

template <class Periods>
int nextOf(const Periods& first, const Periods& second, long now) {
    // The second is chosen only between the end of the first and its own end. With periods 12 to
    // 14 and 18 to 20, 13 gives 1, 15 gives 2, and 21 gives 1 again, the first of the next round.
    // Without a first period it is 2.
    const bool isSecond = first && first->end < now && second && now <= second->end;
    return isSecond || !first ? 2 : 1;
}

}  // namespace

std::optional<DailyPeriod> feasts::period(int number) {
    const CHICKEN_DATE* row = CLoadXml::GetXml()->GetChicken(number);
    if (!row) return {};
    return DailyPeriod{NewDateAndTimeUtil::parseTime(row->data2, TIME_HOUR),
                       NewDateAndTimeUtil::parseTime(row->data3, TIME_HOUR)};
}

int feasts::next(long now) { return nextOf(period(1), period(2), now); }

bool feasts::isOpen(long now) {
    const auto first = period(1), second = period(2);
    // The closing moment of the first feast doesn't count as open; for the second, holds() alone
    // decides.
    return (first && first->holds(now) && now != first->end) || (second && second->holds(now));
}

bool feasts::hasBegun(long then, long now) {
    const auto first = period(1), second = period(2);
    // The earlier time is excluded and the later included, so a caller that passes its last time
    // as then sees each start once: a start at 100 lies between 99 and 100, but not between 100
    // and 101.
    const auto isBetween = [=](long start) { return then < start && start <= now; };
    return (first && isBetween(first->start)) || (second && isBetween(second->start));
}

bool feasts::energyWaits(long now) {
    return isOpen(now) &&
           SpiritManager::getSpiritManager()->m_iFeastEnergyState != SpiritManager::FEAST_ENERGY_TAKEN;
}

void feasts::setTaken() {
    SpiritManager::getSpiritManager()->m_iFeastEnergyState = SpiritManager::FEAST_ENERGY_TAKEN;
}

std::array<std::optional<DailyPeriod>, 2> worldBoss::periods() {
    std::array<std::optional<DailyPeriod>, 2> found;
    const auto rows = SpiritManager::periodsOfToday();
    for (size_t i = 0; i < found.size(); ++i) {
        const SpiritInfo* row = rows[i];
        // The place stays empty, so the other period keeps its number.
        if (!row) continue;
        found[i] =
            DailyPeriod{NewDateAndTimeUtil::parseTime(row->data8), NewDateAndTimeUtil::parseTime(row->data9)};
    }
    return found;
}

int worldBoss::next(long now) {
    const auto [first, second] = periods();
    return nextOf(first, second, now);
}

bool worldBoss::isOpen(long now) {
    const auto [first, second] = periods();
    return (first && first->holds(now)) || (second && second->holds(now));
}

bool worldBoss::isAvailable() {
    const int level = strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("World_boss_turned_rating"));
    // Reaching the configured level is enough; below it the boss's state isn't even asked for.
    if (GamePlayer::GetPlayer()->GetRole()->level() < level) return false;
    return !SpiritManager::getSpiritManager()->isBossKilled();
}
