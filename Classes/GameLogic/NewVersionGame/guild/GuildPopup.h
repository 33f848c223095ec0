#pragma once
#include <string>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Refusals.h"
#include "core/Screen.h"

// A popup of the guild. While it is open, the screen that led to it is hidden.
class GuildPopup : public Screen {
  public:
    void onBtnClose() { dismiss(); }

  protected:
    explicit GuildPopup(std::string registeredName, const char* hides = nullptr)
        : Screen(std::move(registeredName)), hides_(hides) {
        showHidden(false);
    }
    void closed() override {
        showHidden(true);
        Screen::closed();
    }

  private:
    void showHidden(bool visible) {
        engine::Node* screen = hides_ ? GamePlayer::GetPlayer()->GetRegisterLayer(hides_) : nullptr;
        if (screen) screen->setVisible(visible);
    }
    const char* hides_;
};

namespace guildtexts {

using namespace refusals;
constexpr int notPossible = 654, notAllowed = 670, done = 673;

}  // namespace guildtexts
