/*
 * Wires the close button and opens as a pop-up on the base's page handling; creatKM() differs from
 * create() only in selecting page 1 before it hands the screen over.
 */
#include "activity/NewActiveLayer.h"

#include "core/TownMarks.h"

using namespace engine;

NewActiveLayer::NewActiveLayer() : WelfarePages("NewActiveLayer", "ui/NewVersionUI/NewActiveLayer.json") {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVITY, false);
    onClick("Button_Close", &NewActiveLayer::OnClose);
    popUp();
}

Ref<NewActiveLayer> NewActiveLayer::creatKM() {
    auto screen = create();
    screen->select(1);
    return screen;
}

void NewActiveLayer::OnClose() {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVE, true);
    dismiss();
}
