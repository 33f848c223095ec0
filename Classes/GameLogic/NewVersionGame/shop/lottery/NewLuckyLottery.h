#pragma once
#include <vector>

#include "core/Screen.h"
#include "items/Reward.h"

class RespLotteryDrawInfoMsg;
class RespLotteryDrawMsg;
class RespReceiveContinueMsg;

// Eight prizes, one of them for each draw, and something extra for every six draws.
class NewLuckyLottery : public Screen {
  public:
    static engine::Ref<NewLuckyLottery> create() { return engine::make<NewLuckyLottery>(); }
    NewLuckyLottery();

    void onOneHundredGet();  // draws
    void onGetAward();       // takes what is extra
    void onGetHistory();
    void onClose();

    // ---- Replies; the stores have them already.
    void changeLuckyLotteryData(const RespLotteryDrawInfoMsg& reply);
    void changeSurplusTimes(const RespLotteryDrawMsg& reply);
    void refreshProp(const RespReceiveContinueMsg& reply);
    void reconnected() override;
    // A ring runs round the prizes and stops at the one that was drawn. A touch ends the suspense.
    void showDraw(const Reward& prize);
    // The prize rises out of the middle. Meanwhile nothing else can be touched.
    void showGetGoodsAnimation(const Reward& prize);

  private:
    void BindData();
    void showProgress();
    void showExtra(int itemId);
    void showTip(int itemId);
    void endDraw();

    int hasTimes_ = 0, surplusTimes_ = 0;
    int recContinueTimes_ = 0;  // extras taken
    int extra_ = 0;             // the item that waits
    std::vector<int> prizes_;   // the item of each slot
    Reward drawn_;              // while the ring runs
};
