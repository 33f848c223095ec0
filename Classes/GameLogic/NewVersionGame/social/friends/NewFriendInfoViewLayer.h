#pragma once
#include "social/friends/FriendPage.h"

class VRole;

// The card of a friend: a letter, a place in the guild, or the end of the friendship.
class NewFriendInfoViewLayer : public FriendPage {
  public:
    static engine::Ref<NewFriendInfoViewLayer> create(const VRole& role) {
        return engine::make<NewFriendInfoViewLayer>(role);
    }
    explicit NewFriendInfoViewLayer(const VRole& role);
    void onBtnWriteMail();
    void onBtnDelFriend();
    void onBtnInvite();

    void setVisibleAndTouchEnable(bool on);
    static void refreshFriendList();  // a new friends screen takes the place of the open one, with this card

  private:
    int roleId_;
};
