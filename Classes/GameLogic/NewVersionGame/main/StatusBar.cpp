#include "GameLogic/NewVersionGame/main/StatusBar.h"

StatusBar::StatusBar() : Screen("StatusBar", {}) {
    load("ui/NewVersionUI/FinalMainLayer_AllBottom_V1.json");
    ui()->setPriority(-30);
}

void StatusBar::setStatusBarEnabledAndZOrder(bool enabled) {
    bool shown = enabled;
    ui()->setTouchOn(shown);
    setZ(shown ? shownZ : 0);
}
