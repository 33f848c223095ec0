/*
 * Keeps the state of the world boss for all screens in one shared object. The opening hours come
 * from the table and the server's clock, and the outcome of a fight is also written to the
 * device's settings. Asking for the open time also refreshes the boss's life and the start of the
 * period, on which isBossKilled relies.
 */
#include "boss/SpiritManager.h"

#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/settings/Settings.h"

SpiritManager* SpiritManager::getSpiritManager() {
    static auto store = new SpiritManager;  // outlives every static
    return store;
}

bool SpiritManager::isOpenTime() {
    // The town asks every frame; the answer holds for a second.
    long now = GamePlayer::GameTime();
    if (now != checkedAt_) {
        checkedAt_ = now;
        isRising_ = false;
        open_ = findOpenPeriod(now);
    }
    // Done at each call, not once a second, so the boss stays alive until the period opens.
    if (isRising_) bossAlive_ = true;
    return open_;
}

bool SpiritManager::findOpenPeriod(long now) {
    for (const SpiritInfo* period : periodsOfToday()) {
        if (!period) continue;
        long start = NewDateAndTimeUtil::parseServerDateLocalTime(period->data7);
        long open = NewDateAndTimeUtil::parseServerDateLocalTime(period->data8);
        long close = NewDateAndTimeUtil::parseServerDateLocalTime(period->data9);
        openedAt_ = open;
        if (open <= now && now <= close) return true;
        if (start < now && now < open) isRising_ = true;
    }
    return false;
}

std::array<const SpiritInfo*, 2> SpiritManager::periodsOfToday() {
    // Two rows for each weekday: day 3 has the ids 5 and 6.
    const int first = NewDateAndTimeUtil::getWeekDay() * 2 - 1;
    return {CLoadXml::GetXml()->getSpiritInfoById(first), CLoadXml::GetXml()->getSpiritInfoById(first + 1)};
}

void SpiritManager::setBossKilled(bool killed) {
    bossAlive_ = !killed;
    engine::settings::setInt("BossValue", killed ? BOSS_KILLED : BOSS_SURVIVED);
    engine::settings::setInt("BossFoughtAt", GamePlayer::GameTime());
    engine::settings::flush();
}

bool SpiritManager::isBossKilled() {
    // isOpenTime must come first, as it sets openedAt_. A death saved before that moment belongs
    // to an earlier boss and doesn't count.
    return isOpenTime() && !bossAlive_ && engine::settings::getInt("BossValue") == BOSS_KILLED &&
           engine::settings::getInt("BossFoughtAt") >= openedAt_;
}
