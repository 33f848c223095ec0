#pragma once
#include "core/Screen.h"
#include "core/widgets/RowList.h"
#include "engine/ui/EditBox.h"

class FriendPage;

// The player's friends: the list, and beside it one page for whatever is to be done.
class NewFriendLayer : public Screen {
  public:
    static engine::Ref<NewFriendLayer> create() { return engine::make<NewFriendLayer>(); }
    NewFriendLayer();

    // In the place of the page that is there; none only closes that one.
    void updateChildNode(engine::Ref<FriendPage> page);
    // Closes what is open about a friend who leaves.
    void delOneAndRefreshFriendList();
    void friendHasLeft(int roleId);  // closes his card, and nothing else

    void doAction();  // moves aside by a quarter
    // A name field of the screen's own, in the place of the page that asks for friendship.
    void initNameInput();
    engine::EditBox* nameInput() const { return nameInput_.get(); }
    void onBtnAddFriendConfirm();
    void onBtnAddFriendCancel();

    void onBtnAddFriend();
    void onBtnFriendApplyInfo();
    void onBtnOneKeyAsk();
    void onBtnGetRations();
    void onFriendListItem(engine::Widget* row);
    void onBtnGiveStrength(engine::Widget* button);
    void onBtnClose();
    void reconnected() override;

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    template <class Page>
    void toggle();
    void showFriendList();
    void refreshFriendNum();
    void refreshBadge(const char* background, const char* label, size_t count);
    void showTabs();

    RowList list_;
    engine::Ref<engine::EditBox> nameInput_;
    int selected_ = -1;  // role id
    int shown_ = -1;     // changes of the store
};
