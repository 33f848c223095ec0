#pragma once
#include "core/ShellServices.h"
#include "login/LoginStep.h"

namespace engine {
struct HttpReply;
}

// Waits for a tap anywhere and starts the login of the phone's channel.
class FinalClickEnterGame : public LoginStep, public ChannelLoginScreen {
  public:
    FinalClickEnterGame();

    void ReqUniteLoginGame(const std::string& url) override;
    void CancelUniteLoginGame() override;
    void UniteLoginGameUserHalvik() override;

  private:
    void OnClick();
    void ReqUniteLoginGameCallback(const engine::HttpReply& reply);
};
