/*
 * Holds the cottage panel as a page beside three tabs, each tagged with its place in the list,
 * which is also its page number. The state is asked for on opening and again after a reconnect.
 */
#include "boss/koming/WelfareSystemLayer.h"

#include "boss/koming/KMHelpRewardPanel.h"
#include "core/GameApi.h"
#include "engine/base/Log.h"

using namespace engine;

namespace {

constexpr const char* welfareTabs[] = {"Button_Active", "Button_KMhelp", "Button_Glory"};

}  // namespace

WelfareSystemLayer::WelfareSystemLayer()
    : WelfarePages("WelfareSystemLayer", "ui/NewVersionUI/NewThreeComplexLayer_1.json") {
    addPage(KMHelpRewardPanel::create());
    onClick("Button_Close", [this](Widget*) { removeFromParent(); });
    for (int page = 0; const char* name : welfareTabs) {
        if (Widget* tab = widget(name)) tab->setTag(firstTab + page);
        onClick(name, [this](Widget* tab) {
            GameApi::playEffect(Sound::click);
            LOG_DEBUG("WelfareSystemLayer::selectPageItem");
            selectPageItem(tab);
        });
        ++page;
    }
    setUsable(root(), "Button_Glory", false);
    // Run once by hand so that the tab of the page shown first is unusable from the start.
    pageChanged();
    popUp();
    GameApi::SendMsg("ReqKomingEnterMsg");
}

Ref<WelfareSystemLayer> WelfareSystemLayer::creatKM() {
    auto hub = create();
    hub->select(1);
    return hub;
}

void WelfareSystemLayer::reconnected() { GameApi::SendMsg("ReqKomingEnterMsg"); }

void WelfareSystemLayer::pageChanged() {
    // The chosen tab becomes unusable and the other one usable again. Button_Glory is left out and
    // so keeps the state the constructor gave it.
    for (int page : {0, 1}) setUsable(root(), welfareTabs[page], page != currentPage());
}
