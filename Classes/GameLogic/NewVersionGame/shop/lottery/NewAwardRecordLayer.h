#pragma once
#include "core/Screen.h"

class RespLotteryListMsg;

// What the player has won in the lucky lottery, the latest first.
class NewAwardRecordLayer : public Screen {
  public:
    static engine::Ref<NewAwardRecordLayer> create() { return engine::make<NewAwardRecordLayer>(); }
    NewAwardRecordLayer();
    void onInitAwardRecordDataView(const RespLotteryListMsg& reply);
    void OnCloseButton();
    void reconnected() override;
};
