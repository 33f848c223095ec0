#pragma once
#include "activity/DailyScreen.h"

class RespOpenContinueLoginUIMsg;

// The gifts for seven days of playing in a row. Opens by itself after entering, when one of them waits.
class NewContinuousLoginLayer : public DailyScreen {
  public:
    static engine::Ref<NewContinuousLoginLayer> create() { return engine::make<NewContinuousLoginLayer>(); }
    static bool hasGift(const RespOpenContinueLoginUIMsg& reply);  // that can be taken now
    NewContinuousLoginLayer();
    void InitData(const RespOpenContinueLoginUIMsg& reply);

    void ReqRecContinueLogin(engine::Widget* button);
    void OnDetail();
    void OnClose();
    void RespRecContinueLogin();

  private:
    void ProgressListItem(int day, int state);

    int askedDay_ = 0;
};
