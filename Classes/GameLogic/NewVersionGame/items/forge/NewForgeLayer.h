#pragma once
#include "core/Screen.h"
#include "items/forge/SmeltingPage.h"
#include "items/forge/StrengthenPage.h"

// The forge: a general and the four pieces that he wears. The chosen one is strengthened, or smelted into a
// better one.
class NewForgeLayer : public Screen {
  public:
    // With a general, and a slot that he wears something in.
    static engine::Ref<NewForgeLayer> create(int equpType = 0, int genId = 0);
    NewForgeLayer();

    void beginWith(int generalId, int slot);  // slots count from 1; 0 is the first that holds something

    void OnSelectGen();
    void OnChosenGen(int generalId);
    void OnClose();

    // ---- After the stores have taken a reply
    void RespCombindEquip();

  protected:
    void update(float seconds) override;

  private:
    enum Mode { strengthen, smelt };
    void updateUI(Mode mode);
    void initBgView();
    void showSlot(const VSimpleGen& general, int slot);
    void MethodForShowTip();

    StrengthenPage strengthenPage_;
    SmeltingPage smeltingPage_;
    Mode mode_ = strengthen;
    int generalId_ = 0, slot_ = 0;
    bool chosenHere_ = false;
    int shown_[3] = {-1, -1, -1};  // changes of generals and bag, and the purse
};
