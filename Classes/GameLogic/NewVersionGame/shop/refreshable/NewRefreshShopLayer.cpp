/*
 * Fills the popup with the price and the picture of the money, and on a yes sends the request that
 * the shop's family names.
 */
#include "shop/refreshable/NewRefreshShopLayer.h"

#include "core/GameApi.h"
#include "core/widgets/Line.h"

NewRefreshShopLayer::NewRefreshShopLayer(int price, RefreshType shop, ConsumeType money)
    : Screen("NewRefreshShopLayer"), shop_(shop) {
    load("ui/NewVersionUI/NewRefreshShop.json");
    setText("LabelAtlas_Num", itostr(price));
    setPicture("ImageView_Type", moneyPicture(money));
    setInMiddle(root(), {"Label_Before", "ImageView_Type", "LabelAtlas_Num", "Label_After"}, 6);
    onClick("Button_Confirm", &NewRefreshShopLayer::onBtnConfirm);
    onClick("Button_Cancel", &NewRefreshShopLayer::close);
    onClick("Button_Close", &NewRefreshShopLayer::close);
    popUp();
}

void NewRefreshShopLayer::onBtnConfirm() {
    // A family may have an empty request; then nothing is sent and the popup just closes.
    const std::string_view request = shopFamily(shop_).refreshRequest;
    if (!request.empty()) GameApi::SendMsg(request);
    close();
}
