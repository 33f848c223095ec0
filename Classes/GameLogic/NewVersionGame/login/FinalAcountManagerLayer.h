#pragma once
#include "login/AccountForm.h"

// Logs in with an account of the platform: one that is typed, remembered, or made at one touch.
class FinalAcountManagerLayer : public AccountForm {
  public:
    FinalAcountManagerLayer();

    void RemoveRecord();  // the remembered account that the player was asked about

  protected:
    void update(float seconds) override;

  private:
    void UpdateInputRecord();
    void OnShowAccountList();
    void OnSelectRecord(engine::Widget* row);
    void OnRemoveRecord(engine::Widget* button);

    void OnLoginGame();
    void OnLoginCallback(const WebReply& reply);
    void OnOneKey();
    void OnOneKeyUrlCallback(const WebReply& reply);
    void OnRegistGame();

    const bool isForNewcomer_;
    engine::EditBox *nameField_, *passwordField_;
    bool listOpen_ = false;
    int slotToRemove_ = 0;
    std::string account_, password_;  // of the login that is under way
};
