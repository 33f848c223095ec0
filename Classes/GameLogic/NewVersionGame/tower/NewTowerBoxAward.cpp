/*
 * Lists what an opened tower box gave, items first and then souls, each as an entry with a tip
 * while it is held. InitData fills the window once after it was created. Closing it is what sends
 * the tower one floor up, so the climb waits until the player has seen the prize.
 */
#include "tower/NewTowerBoxAward.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "items/HeldTip.h"
#include "tower/NewTowerLayer.h"

using namespace engine;

NewTowerBoxAward::NewTowerBoxAward() : Screen("NewTowerBoxAward") {
    load("ui/NewVersionUI/NewTowerBoxAward.json");
    onClick("Button_Close", &NewTowerBoxAward::OnClose);
    onClick("Button_Ok", &NewTowerBoxAward::OnClose);
    popUp();
}

void NewTowerBoxAward::InitData(const RespOpenExquisiteTowerBoxMsg& reply) {
    auto list = widget<ScrollView>("ScrollView_List");
    if (!list) return;
    LOG_DEBUG("iItemCountMax = %i", reply.addvitem_size() + reply.addvgensoul_size());
    // Both loops share this, so the names count on across them: two items and one soul become _1,
    // _2 and _3. Entries are only appended, so a second InitData would add to the first.
    const auto add = [&](const Reward& reward) {
        Ref<Widget> entry = layouts::load("ui/NewVersionUI/NewTowerBoxAwardItem.json");
        if (!entry) return;
        entry->setName("NewTowerBoxAwardItem_" + itostr(static_cast<int>(list->children().size()) + 1));
        reward.showIn(entry);
        showTipWhileHeld(this, entry, reward);
        list->addChild(entry);
    };
    for (const VItem& item : reply.addvitem()) {
        LOG_DEBUG("item id = %d", item.itemid());
        add({Reward::item, item.itemid(), item.num()});
    }
    for (const VGenSoul& soul : reply.addvgensoul()) {
        LOG_DEBUG("soul id = %d", soul.genid());
        add({Reward::souls, soul.genid(), soul.num()});
    }
    constexpr int columns = 4;
    // Needs all entries in place; five of them, for example, take two rows of four columns.
    list->layOut(columns);
    list->scrollToTop();
}

void NewTowerBoxAward::OnClose() { dismiss(); }

void NewTowerBoxAward::closed() {
    // None when the whole tower closes.
    if (auto floors = findScreen<NewTowerLayer>()) floors->FloorAni();
    Screen::closed();
}
