#include "GameLogic/NewVersionGame/tower/NewTowerBoxShopLayer.h"

#include "core/GameApi.h"
#include "msg/KqMExquisteTowerShop.pb.h"

using namespace engine;

NewTowerBoxShopLayer::NewTowerBoxShopLayer() : RefreshableShop("NewTowerBoxShopLayer", REFRESH_TOWER_SHOP) {
    load("ui/NewVersionUI/NewTowerShopLayer.json");
    onClick("Button_Close", &NewTowerBoxShopLayer::onBtnClose);
    onClick("Button_Refresh", &NewTowerBoxShopLayer::onBtnRefresh);
    constexpr int offers = 6, columns = 3;
    Widget* shelf = widget("ImageView_24");
    for (int slot = 0; shelf && slot < offers; ++slot) {
        Ref<Widget> cell = layouts::load("ui/NewVersionUI/NewTowerShopWidget.json");
        if (!cell) break;
        const auto column = static_cast<float>(slot % columns), row = static_cast<float>(slot / columns);
        cell->setName("TowerOffer_" + itostr(slot + 1));
        cell->setPosition(column * cell->size().width,
                          shelf->size().height - (row + 1) * cell->size().height);
        shelf->addChild(cell);
        const auto part = [&](const char* name) { return engine::widget(cell, name); };
        addSlot({.cell = part("ImageView_PerWdtBg"),
                 .room = part("ImageView_PropBg"),
                 .picture = part("ImageView_Prop"),
                 .frame = part("ImageView_Equality"),
                 .name = part("Label_PropName"),
                 .count = part("Label_PropNum"),
                 .price = part("Label_NumGoal"),
                 .money = part("ImageView_Money"),
                 .soldOut = part("ImageView_SoldAll")});
    }
    root()->setEnabled(false);
}

void NewTowerBoxShopLayer::InitMethod(const RespOpenExquisteTowerShopMsg& reply) {
    setCoins(reply.curexquisitecoin());
    refreshShopItems(reply.vguildshopitemlist());
    if (root()->isEnabled()) return;
    root()->setEnabled(true);
    popUp();
}

void NewTowerBoxShopLayer::initPerCostAndTime(const RespOpenExquisteTowerShopMsg& reply) {
    setRedrawPrice(reply.freshconsume());
    setText("LabelAtlas_Use_YuanBao", itostr(reply.freshconsume()));
    showNextRefresh(reply.nextfreshtime());
}

void NewTowerBoxShopLayer::reFreshGoodsData(const RespRefreshExquisteTowerShopMsg& reply) {
    if (reply.has_curexquisitecoin()) setCoins(reply.curexquisitecoin());
    refreshShopItems(reply.vguildshopitemlist());
}

void NewTowerBoxShopLayer::reconnected() { GameApi::SendMsg("ReqOpenExquisteTowerShopMsg"); }

void NewTowerBoxShopLayer::setCoins(int coins) {
    coins_ = coins;
    setText("Label_MyJi", itostr(coins));
}

int NewTowerBoxShopLayer::balance(int money) const {
    return money == CONSUME_TOWER_COINS ? coins_ : RefreshableShop::balance(money);
}

void NewTowerBoxShopLayer::onBtnClose() {
    GameApi::playEffect(Sound::closing);
    close();
}
