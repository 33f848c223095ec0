#include "login/LoginStep.h"

#include "login/FianalLoginScene.h"

void LoginStep::goOn(Next next) {
    if (isClosing()) return;
    next_ = next;
    close();
}

void LoginStep::goOnAtOnce(Next next) {
    next_ = next;
    removeFromParent();
}

void LoginStep::closed() {
    Screen::closed();
    // None when the whole scene closes.
    if (auto scene = FianalLoginScene::getInstance(); scene && next_) (scene->*next_)();
}
