#pragma once
#include "core/widgets/RowList.h"
#include "social/friends/FriendPage.h"

// Players that the server suggests, to be asked all at once.
class NewOneKeyApplyLayer : public FriendPage {
  public:
    static engine::Ref<NewOneKeyApplyLayer> create() { return engine::make<NewOneKeyApplyLayer>(); }
    NewOneKeyApplyLayer();
    void onBtnOneKeyApply();

  private:
    RowList list_;
};
