#pragma once
#include "core/widgets/RowList.h"
#include "social/friends/FriendPage.h"

// Who wants to be a friend, the newest first. One is chosen, then accepted or refused.
class NewFriendApplyListLayer : public FriendPage {
  public:
    static engine::Ref<NewFriendApplyListLayer> create() { return engine::make<NewFriendApplyListLayer>(); }
    NewFriendApplyListLayer();
    void onFriendItem(engine::Widget* row);
    void onBtnApplyPass();
    void onBtnApplyRefuse();
    static void refreshApplyAndFriendList();  // in a new friends screen

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    void showApplyInfoList();
    void select(int roleId);
    void finish();

    RowList list_;
    int selected_ = -1;  // role id
    int shown_ = -1;     // changes of the store
};
