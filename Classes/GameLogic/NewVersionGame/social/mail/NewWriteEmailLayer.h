#pragma once
#include "core/Screen.h"
#include "core/widgets/RowList.h"

class ChatCursorTextField;
class CursorTextField;

// A new letter: the friend it goes to, its subject and its text.
class NewWriteEmailLayer : public Screen {
  public:
    // No receiver: -1. An answer takes its subject from the mail.
    static engine::Ref<NewWriteEmailLayer> create(int receiver, int answeredMail) {
        return engine::make<NewWriteEmailLayer>(receiver, answeredMail);
    }
    NewWriteEmailLayer(int receiver, int answeredMail);

    void onFriendListItem(engine::Widget* row);
    void onBtnSend();
    void clearTitleAndCont();  // it is sent

  protected:
    void update(float seconds) override;

  private:
    void addFields();
    void answer(int mailId);
    void showFriendList();
    void showReceiver();

    RowList list_;
    ChatCursorTextField* subject_ = nullptr;
    CursorTextField* content_ = nullptr;
    int receiver_ = 0;  // role id
    int shown_ = -1;    // changes of the store
};
