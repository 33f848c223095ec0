#pragma once
#include "core/Screen.h"

class RespEnterGameMsg;
class RespLoginReward;

// Nine cards, face down. The player turns some of them, and the server decides what lies below.
class NewContinueLoginLayer : public Screen {
  public:
    static constexpr int cards = 9;

    static engine::Ref<NewContinueLoginLayer> create() { return engine::make<NewContinueLoginLayer>(); }
    NewContinueLoginLayer();

    void onFlipCard(engine::Widget* card);
    void onClose();
    // Shows what the card turned last has given; the stores have it already.
    void makeCardVisible(const RespLoginReward& reply, bool sentByMail);
    void changeRemainTime(const RespEnterGameMsg& state);
    void showFlipsLeft(int flips);

  private:
    int turned_ = 0;
};
