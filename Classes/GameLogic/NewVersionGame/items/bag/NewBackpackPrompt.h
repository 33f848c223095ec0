#pragma once
#include "core/Screen.h"
#include "engine/ui/EditBox.h"

class NewBackpackLayer;

// How many of the bag's chosen stack shall be sold or used. Closes when the server has done it.
class NewBackpackPrompt : public Screen {
  public:
    enum PromptWinBtnType { sell = 1, use = 2 };

    NewBackpackPrompt(NewBackpackLayer* bag, PromptWinBtnType purpose);
    int GetInputNum() const;
    void OnClose();
    void reconnected() override { close(); }  // it may have been done: who confirmed again would do it twice

  private:
    void OnDetermine();
    void BackPackEvent(engine::EditBox* field, engine::EditEvent event);
    void onCount(int (*count)(unsigned typed, unsigned all));

    NewBackpackLayer* bag_;  // the parent
    PromptWinBtnType purpose_;
    engine::EditBox* count_ = nullptr;
    size_t proposed_ = 1;  // digits that nobody has typed
};
