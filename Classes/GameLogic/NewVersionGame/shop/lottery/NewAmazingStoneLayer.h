#pragma once
#include "core/Screen.h"

class RespStoneRewardShowMsg;

// Raw stones are cut open, one or five at a time; now and then one is free.
class NewAmazingStoneLayer : public Screen {
  public:
    static constexpr int showCommand = 410, cutCommand = 411;

    static engine::Ref<NewAmazingStoneLayer> create() { return engine::make<NewAmazingStoneLayer>(); }
    NewAmazingStoneLayer();

    static void sendStoneRewardShowReq();
    void onBtnLotteryOnce();  // also the free one
    void onBtnLotteryFiveTimes();
    void showLotteryResult(const RespStoneRewardShowMsg& reply);

  protected:
    void entered() override;
    void closed() override;

  private:
    void initStonePreview();
};
