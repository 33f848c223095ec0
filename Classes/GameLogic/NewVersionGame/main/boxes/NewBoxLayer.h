#pragma once
#include "core/Screen.h"
#include "engine/ui/ScrollView.h"

class RespOpenUIMsg;
class RespRecieveBosMsg;
class RespResetCountBoxMsg;

// The treasure boxes of the town: fifty in a round, opened one after another with keys. Every tenth holds one
// of the rare things that the screen shows beforehand.
class NewBoxLayer : public Screen {
  public:
    static constexpr int boxes = 50;

    static engine::Ref<NewBoxLayer> create() { return engine::make<NewBoxLayer>(); }
    NewBoxLayer();
    void InitData(const RespOpenUIMsg& reply);

    int keyCost() const { return keyCost_; }  // of the next box
    int keyCount() const { return keys_; }

    void onBtnOpen();
    void OnOne(engine::Widget* box);  // whichever was tapped, the next one opens
    void OnNeedKey();
    void onBtnReset();
    void OnClose();

    // What the server has granted; the stores have it already.
    void receiveResp(const RespRecieveBosMsg& reply);
    void resetResp(const RespResetCountBoxMsg& reply);
    void reconnected() override;

  private:
    void open();
    void InitBox();
    void SetBoxOpen(int index, bool open);
    void bringIntoView(int index, float seconds);
    void refresh();
    void showTips();
    void showRareItem();
    void scrollAction();

    engine::ScrollView* boxStrip_ = nullptr;
    engine::ScrollView* rareStrip_ = nullptr;
    int left_ = 0;    // closed boxes
    int opened_ = 0;  // what the server counts in this round; sets the price and the next rare box
    int keys_ = 0, keyCost_ = 0, resetsLeft_ = 0;
    int rareBox_ = 0;  // whose things the upper strip shows
};
