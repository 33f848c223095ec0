#pragma once
#include "core/Screen.h"

// The notices of the game.
class NewGamePlacard : public Screen {
  public:
    static engine::Ref<NewGamePlacard> createWithSet() { return engine::make<NewGamePlacard>(); }
    static engine::Ref<NewGamePlacard> create();  // once in a run, then none
    NewGamePlacard();
    void addPlacardItem();
    void OnClosed();
};
