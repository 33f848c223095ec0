#pragma once
#include "core/Screen.h"

// The notices of the game.
class NewGamePlacard : public Screen {
  public:
    static engine::Ref<NewGamePlacard> createWithSet() { return engine::make<NewGamePlacard>(); }
    NewGamePlacard();
    void addPlacardItem();
    void OnClosed();
};
