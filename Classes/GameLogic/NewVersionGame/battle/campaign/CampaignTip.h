#pragma once
#include "core/Screen.h"

// A word before it goes on: a question with two buttons, or a message with one. A new one takes the place of
// the last.
class CampaignTip : public Screen {
  public:
    static constexpr const char* question = "ui/NewVersionUI/NewGameSweepTip.json";

    // Without a text the layout's own stands.
    static void ask(engine::Node* screen, std::string_view text, engine::Handler<> confirmed,
                    const char* layout = question);
    static void tell(engine::Node* screen, std::string_view text);
    static void closeOpen();

    CampaignTip(const char* layout, std::string_view text, engine::Handler<> confirmed);

  private:
    void OnClose();
};
