#pragma once
#include "login/AccountForm.h"

// A form of the account centre. It is closed by its button, or by the platform's consent, and leads back to
// the centre.
class GameCenterForm : public AccountForm {
  protected:
    explicit GameCenterForm(const std::string& name);  // also that of the layout

    virtual void OnCommit() = 0;
    void commit(std::string_view path, const web::Fields& fields);
    virtual void accepted() = 0;  // the platform has made the change
    void showAccount();

  private:
    void OnCommitUrlCallback(const WebReply& reply);
    void OnClose();
};
