#pragma once
#include "core/Screen.h"

class VItem;
class VSimpleGen;

// Whom an item of experience shall go to. A general takes one at a touch, and goes on taking while he is
// held.
class NewBackpackGenUser : public Screen {
  public:
    explicit NewBackpackGenUser(const VItem& stack);

    void OnClosedGenExpPrompt();
    void SendAddGenExpMSG(int generalId);
    void updateGenExpPrompt(int generalId);  // he has taken one

  protected:
    void update(float seconds) override;

  private:
    void addGeneral(const VSimpleGen& general);
    engine::Widget* cellOf(int generalId) const;

    int position_, itemId_, shownChanges_ = -1;
};
