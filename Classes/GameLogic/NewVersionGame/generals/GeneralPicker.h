#pragma once
#include "core/Screen.h"

// Grows small under the finger.
void shrinkWhilePressed(engine::Widget* widget);
// An arrow that says: there is more that way.
void blink(engine::Widget* arrow);

// The role's generals, a row for each camp, to choose one of them.
class GeneralPicker : public Screen {
  public:
    explicit GeneralPicker(int chosenId);
    void onChosen(engine::Handler<int> handler) { chosen_ = std::move(handler); }

  private:
    void addCamp(int camp, int chosenId);

    engine::Handler<int> chosen_;
};
