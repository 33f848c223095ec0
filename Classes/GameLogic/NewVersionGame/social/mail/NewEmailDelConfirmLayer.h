#pragma once
#include "core/Screen.h"

// Asks before one mail or all mails go, and warns of what is still attached.
class NewEmailDelConfirmLayer : public Screen {
  public:
    static constexpr int allMails = 0;  // in the place of a mail id

    static engine::Ref<NewEmailDelConfirmLayer> create(int mailId) {
        return engine::make<NewEmailDelConfirmLayer>(mailId);
    }
    explicit NewEmailDelConfirmLayer(int mailId);
    void onBtnConfirm();
    void onBtnCancel();

  private:
    int mailId_;
};
