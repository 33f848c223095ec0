#pragma once
#include "core/Screen.h"

// A screen of what the player does every day. It asks the server again when that may have changed: another
// screen that covered it has closed, the line was lost, or another day has begun.
class DailyScreen : public Screen {
  public:
    void reconnected() override { ask(); }

  protected:
    DailyScreen(std::string registeredName, const char* request, Covers covers = Covers::town);
    void update(float seconds) override;

  private:
    void ask();
    bool isCovered() const;

    const char* const request_;
    bool covered_ = false;
    long tomorrow_ = 0;
};
