#pragma once
#include "engine/ui/EditBox.h"
#include "GameLogic/NewVersionGame/login/LoginStep.h"
#include "GameLogic/NewVersionGame/login/WebPlatform.h"

// A step in which the player types something for the web platform.
class AccountForm : public LoginStep {
  protected:
    using LoginStep::LoginStep;

    // To type into, on the picture of that name. Kinds are those of GameApi::SetLoginUI.
    engine::EditBox* addField(std::string_view picture, engine::KeyboardKind keyboard, int kind);

    // Asks the platform. The player waits for the answer as for one of the game server, so that whatever is
    // tapped twice is asked once.
    void ask(std::string_view path, const web::Fields& fields, int notJsonText,
             std::function<void(const WebReply&)> answered);

    void closed() override;  // overrides call it last
};
