/*
 * Declares the treasure bowl's screen, whose replies are passed by reference and so need only
 * forward declarations here.
 */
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
    void changeTextForSyceeAndCoin(const RespTreasureBowlRechargeMsg& reply);

  private:
    void showLeft(int used);
    void showNext(int gold, int coin);
    // Kept from the opening reply, because subUseTimes takes only the used count from its own.
    int maxCount_ = 0;
};
