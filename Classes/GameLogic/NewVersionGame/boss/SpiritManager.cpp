#include "SpiritManager.h"

#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"

SpiritManager* SpiritManager::getSpiritManager() {
    static auto store = new SpiritManager;  // outlives every static
    return store;
}

bool SpiritManager::isOpenTime() {
    // The town asks every frame; the answer holds for a second.
    long now = GamePlayer::GameTime();
    if (now != checkedAt_) {
        checkedAt_ = now;
        open_ = findOpenPeriod(now);
    }
    return open_;
}

bool SpiritManager::findOpenPeriod(long now) {
    int first = NewDateAndTimeUtil::getWeekDay() * 2 - 1;
    for (int id : {first, first + 1}) {
        const SpiritInfo* period = CLoadXml::GetXml()->getSpiritInfoById(id);
        if (!period) continue;
        long start = NewDateAndTimeUtil::parseServerDateLocalTime(period->data7);
        long open = NewDateAndTimeUtil::parseServerDateLocalTime(period->data8);
        long close = NewDateAndTimeUtil::parseServerDateLocalTime(period->data9);
        if (open <= now && now <= close) return true;
        if (start < now && now < open) bossAlive_ = true;
    }
    return false;
}
