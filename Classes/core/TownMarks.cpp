#include "core/TownMarks.h"

void TownMarks::setMainTipShow(MainUI slot, bool show) {
    // The town's slot and those from the guild on are ignored.
    if (slot != MAIN_UI_TOWN && slot < MAIN_UI_GUILD) change(slot, show);
}

void TownMarks::change(MainUI slot, bool show) {
    if (show_[slot] == show) return;
    show_[slot] = show;
    dirty_ = true;
}

void TownMarks::setMainTipAniPlay(MainUI slot, bool play) {
    if (slot >= MAIN_UI_COUNT) return;
    // A hidden dot needs no redraw, but its new state is kept.
    if (show_[slot] && play_[slot] != play) dirty_ = true;
    play_[slot] = play;
}
