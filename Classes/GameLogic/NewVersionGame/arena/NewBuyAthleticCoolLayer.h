#pragma once
#include "core/Screen.h"

// Asks whether gold is paid for more challenges in the arena, or for ending the rest between two.
class NewBuyAthleticCoolLayer : public Screen {
  public:
    enum Purchase { CHALLENGES, REST };
    static engine::Ref<NewBuyAthleticCoolLayer> create(Purchase purchase, int gold) {
        return engine::make<NewBuyAthleticCoolLayer>(purchase, gold);
    }
    NewBuyAthleticCoolLayer(Purchase purchase, int gold);

  private:
    void onSure();
    const Purchase purchase_;
};
