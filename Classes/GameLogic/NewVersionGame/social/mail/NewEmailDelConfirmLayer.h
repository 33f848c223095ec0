#pragma once
#include "core/Screen.h"

// Asks before one mail or all mails go, and warns of what is still attached.
class NewEmailDelConfirmLayer : public Screen {
  public:
    enum DelType { oneMail, allMails };

    static engine::Ref<NewEmailDelConfirmLayer> create(DelType delType, int mailId = 0) {
        return engine::make<NewEmailDelConfirmLayer>(delType, mailId);
    }
    NewEmailDelConfirmLayer(DelType delType, int mailId);
    void onBtnDelOneConfirm();
    void onBtnDelAllConfirm();
    void onBtnCancel();

  private:
    int mailId_;
};
