/*
 * Declares the question shown before a friend is deleted; the role id given to create decides whom
 * onBtnConfirm asks to delete.
 */
#pragma once
#include "core/Screen.h"

// Asks before a friendship ends.
class NewDelFriendConfirmLayer : public Screen {
  public:
    static engine::Ref<NewDelFriendConfirmLayer> create(int roleId) {
        return engine::make<NewDelFriendConfirmLayer>(roleId);
    }
    explicit NewDelFriendConfirmLayer(int roleId);
    void onBtnConfirm();
    void onBtnCancel();
    void onBtnClose();

  private:
    void showNotice();
    int roleId_;
};
