#include "GameLogic/NewVersionGame/activity/NewActiveLayer.h"

#include "core/GameApi.h"
#include "core/TownMarks.h"

using namespace engine;

NewActiveLayer::NewActiveLayer() : Screen("NewActiveLayer", {.mainStaysTouchable = false}) {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVITY, false);
    load("ui/NewVersionUI/NewActiveLayer.json");
    onClick("Button_Close", &NewActiveLayer::OnClose);
    if (Widget* panel = widget("Panel_Welfare")) {
        auto pages = PageView::create(panel->size());
        pages->setTouchEnabled(true);
        pages->onPage(this, [this](PageView*, int page) { page_ = page; });
        pages_ = pages;
        panel->addChild(pages);
    }
    popUp();
}

Ref<NewActiveLayer> NewActiveLayer::creatKM() {
    auto screen = create();
    screen->select(1);
    return screen;
}

void NewActiveLayer::select(int page) {
    page_ = page;
    if (pages_) pages_->scrollToPage(page);
}

void NewActiveLayer::OnClose() {
    GameApi::playEffect(Sound::closing);
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVE, true);
    close();
}
