#pragma once
#include "core/Screen.h"

class RespShowFourBeastDifficultyMsg;

// The altar: four beasts, each with its own battles.
class NewFourMatrix : public Screen {
  public:
    static engine::Ref<NewFourMatrix> create() { return engine::make<NewFourMatrix>(); }
    NewFourMatrix();
    void initArrow(int beastType);  // points at the beast whose gift is wanted
    void createSelectLayer(const RespShowFourBeastDifficultyMsg& reply);

  private:
    void onTouch(int beastType, engine::TouchEvent event);
    void onRelease(int beastType);
    void onBtnExchange();
    void onClose();

    int m_iChosenBeast = 0;
};
