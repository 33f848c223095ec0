#pragma once
#include "core/Screen.h"
#include "engine/ui/EditBox.h"

class NewBackpackLayer;

// How many of the bag's chosen stack shall be sold or used. Closes when the server has done it.
class NewBackpackPrompt : public Screen {
  public:
    enum Purpose { sell = 1, use = 2 };
    static void open(NewBackpackLayer* bag, Purpose purpose);

    NewBackpackPrompt(NewBackpackLayer* bag, Purpose purpose);
    int GetInputNum() const;
    void OnClose();

  private:
    void OnDetermine();
    void BackPackEvent(engine::EditBox* field, engine::EditEvent event);
    void onCount(int (*count)(unsigned typed, unsigned all));

    NewBackpackLayer* bag_;  // the parent
    Purpose purpose_;
    engine::EditBox* count_ = nullptr;
    bool isProposed_ = true;  // the number that shows
};
