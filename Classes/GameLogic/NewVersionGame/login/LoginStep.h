#pragma once
#include "core/Screen.h"

class FianalLoginScene;

// A step of the login. It closes once, however often it is told to.
class LoginStep : public Screen {
  public:
    using Next = void (FianalLoginScene::*)();

  protected:
    explicit LoginStep(std::string registeredName) : Screen(std::move(registeredName)) {}

    // Shrinks away; then the scene opens the next step: goOn(&FianalLoginScene::AddEnterLayer).
    void goOn(Next next);
    // The same at once.
    void goOnAtOnce(Next next);

    void closed() override;  // overrides call it last

  private:
    Next next_ = nullptr;
};
