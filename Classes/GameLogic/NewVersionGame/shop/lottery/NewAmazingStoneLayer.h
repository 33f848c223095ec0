#pragma once
#include "core/Screen.h"
#include "core/widgets/LongList.h"

class RespStoneRewardShowMsg;

// Raw stones are cut open, one or five at a time; now and then one is free.
class NewAmazingStoneLayer : public Screen {
  public:
    static constexpr int showCommand = 410, cutCommand = 411;

    static engine::Ref<NewAmazingStoneLayer> create() { return engine::make<NewAmazingStoneLayer>(); }
    NewAmazingStoneLayer();

    static void sendStoneRewardShowReq();
    void onBtnFreeLottery();
    void onBtnLotteryOnce();
    void onBtnLotteryFiveTimes();
    void showLotteryResult(const RespStoneRewardShowMsg& reply);
    void reconnected() override { sendStoneRewardShowReq(); }

  protected:
    void entered() override;
    void closed() override;

  private:
    void initStonePreview();
    void onDisStone(engine::Widget* stone);      // its tag is the item
    void setBtnLotteryOnceEnabled(bool enable);  // or else the free one

    LongList winners_;
};
