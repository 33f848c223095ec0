#pragma once
#include <initializer_list>
#include <string>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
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

// Whether a reply says yes, which is 1 in all replies of the guild but one. What other numbers mean to the
// player are texts, in order from 2; 0 says nothing.
inline bool isAccepted(int status, std::initializer_list<int> refusals) {
    if (status == 1) return true;
    const size_t place = static_cast<size_t>(status) - 2;
    if (place < refusals.size() && refusals.begin()[place] != 0) GameApi::SendError(refusals.begin()[place]);
    return false;
}

namespace guildtexts {

constexpr int wentWrong = 593, levelTooLow = 644, notPossible = 654, notAllowed = 670, done = 673;

}  // namespace guildtexts
