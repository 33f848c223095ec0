#pragma once
#include "engine/ui/EditBox.h"
#include "login/LoginStep.h"
#include "login/WebPlatform.h"

// A step in which the player types something for the web platform.
class AccountForm : public LoginStep {
  protected:
    using LoginStep::LoginStep;

    // Asks the platform. The player waits for the answer as for one of the game server, so that whatever is
    // tapped twice is asked once.
    void ask(std::string_view path, const web::Fields& fields, int notJsonText,
             std::function<void(const WebReply&)> answered);

    void closed() override;  // overrides call it last
};
