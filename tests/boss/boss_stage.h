/*
 * Enters the town for the boss tests, finds out whether a widget can really be seen, and moves the
 * game clock on.
 */
#pragma once
#include "boss_replies.h"
#include "town/town_stage.h"

class BossStage : public TownStage {
  protected:
    static bool shows(const char* name) {
        engine::Node* node = find(name);
        if (!node) return false;
        /* One hidden or disabled parent is enough to hide the widget. */
        for (; node; node = node->parent()) {
            if (!node->isVisible() || !node->isEnabled()) return false;
        }
        return true;
    }
    void pass(int seconds) {
        player->synchronizeClock(GamePlayer::GameTime() + seconds);
        /* Slightly over a second, so that what is updated once a second sees the new time. */
        run(1.1);
    }

    FinalMainLayer* hub = enter();
    const VRole& role = *player->GetRole();
};
