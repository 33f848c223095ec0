#pragma once
#include "social/friends/FriendPage.h"

// Asks for somebody's friendship, by name or by role id.
class NewAddFriendLayer : public FriendPage {
  public:
    static engine::Ref<NewAddFriendLayer> create() { return engine::make<NewAddFriendLayer>(); }
    NewAddFriendLayer();
    void onBtnAddFriendConfirm();
};
