#include "GameLogic/NewVersionGame/boss/koming/KMHelpRewardPanel.h"

#include "engine/ui/Layout.h"
#include "GameLogic/NewVersionGame/boss/koming/KongMingHelp.h"

using namespace engine;

KMHelpRewardPanel::KMHelpRewardPanel() {
    Ref<Widget> page = layouts::load("ui/NewVersionUI/KongMingHelpLayer.json");
    if (!page) return;
    setSize(page->size());
    page->setPosition(size().width / 2, size().height / 2);
    engine::setEnabled(page, "Button_Close", false);  // closes what holds the pages
    addChild(page);
    addChild(make<KongMingHelp>(page));
}
