#pragma once
#include "core/Screen.h"

// The mail window: a frame around one page, the mailbox or a new letter.
class NewEmailLayer : public Screen {
  public:
    enum Page { mailbox, write };

    static engine::Ref<NewEmailLayer> create(Page page = mailbox, int receiver = -1) {
        return engine::make<NewEmailLayer>(page, receiver);
    }
    NewEmailLayer(Page page, int receiver);

    // To a friend; an answer takes the subject over from the mail.
    void writeTo(int roleId, int answeredMail = -1);
    void onBtnMailBox();
    void onBtnWriteMail();
    void onBtnClose();

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    void turnTo(Page page, engine::Ref<Screen> content);
    void refreshUnreadMailNum();

    int shown_ = -1;  // changes of the store
};
