#pragma once
#include "core/Screen.h"

class RespTreasureBowlRechargeMsg;
class RespTreasureBowlRemainMsg;

// The treasure bowl turns gold into coin, so many times a day.
class NewTreasureBasketLayer : public Screen {
  public:
    static engine::Ref<NewTreasureBasketLayer> create() { return engine::make<NewTreasureBasketLayer>(); }
    NewTreasureBasketLayer();
    void onUse();
    void onClose();
    void reconnected() override;

    // ---- Replies
    void initTimeCountAndTotalCount(const RespTreasureBowlRemainMsg& reply);
    void subUseTimes(const RespTreasureBowlRechargeMsg& reply);

  private:
    void show(int used, int gold, int coin);  // the last two of the next use
    int maxCount_ = 0;
};
