/*
 * Sells one item of the item shop in a chosen quantity. The constructor shows the item and works
 * out the most that may be bought at once; the step buttons all go through setQuantity, which
 * keeps the number in range and the total in step. Buying sends a request, and the popup stays
 * until the reply closes it.
 */
#include "shop/goods/NewPropPopLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "data/ItemRows.h"
#include "items/GameBagManager.h"
#include "items/Reward.h"
#include "msg/KqMItemBuy.pb.h"

using namespace engine;

NewPropPopLayer::NewPropPopLayer(const VShopItem& offer) : Screen("NewPropPopLayer"), offer_(offer) {
    load("ui/NewVersionUI/NewShopCenterLayer_1.json");
    const GameBagManager* bag = GameBagManager::getIndance();
    // Serves only to find the picture, frame and name; the count of 1 isn't the quantity bought.
    const Reward goods{Reward::item, offer.itemid(), 1};
    setPicture("ImageView_Prop_Pic", goods.picture());
    setPicture("ImageView_Prop_Quality", goods.frame());
    setText("Label_Prop_Name", goods.name());
    setText("Label_Own", itostr(bag->countItemNumToBag(offer.itemid(), false)));
    setText("Label_Own_Num", itostr(offer.sellprice()));
    if (const VItemData* item = bag->getOneVItemData(offer.itemid())) {
        setText("Label_Prop_Introduce", item->desc);
        // At least 1, because std::clamp in setQuantity needs an upper bound no lower than its
        // lower one. An item the tables don't know keeps the default limit.
        limit_ = std::max(item->maxNum, 1);
    }
    for (const char* button : {"Button_Left_1", "Button_Left_2", "Button_Right_1", "Button_Right_2"}) {
        setVisible(button, limit_ > 1);
    }
    // Must come after the limit is known, as it clamps against it.
    setQuantity(1);

    onClick("Button_Left_1", &NewPropPopLayer::onSubOne);
    onClick("Button_Left_2", &NewPropPopLayer::onSubToOne);
    onClick("Button_Right_1", &NewPropPopLayer::onAddOne);
    onClick("Button_Right_2", &NewPropPopLayer::onAddToNintyNine);
    onClick("Button_Buy", &NewPropPopLayer::onClickBuy);
    popUp(Outside::closes);
}

void NewPropPopLayer::onSubOne() { setQuantity(quantity_ - 1); }
// Steps back by ten only from 21 upwards: 25 becomes 15, while 20 drops straight to 1.
void NewPropPopLayer::onSubToOne() { setQuantity(quantity_ > 20 ? quantity_ - 10 : 1); }
void NewPropPopLayer::onAddOne() { setQuantity(quantity_ + 1); }
// May overshoot, and the clamp cuts it off: with a limit of 99, 95 becomes 99.
void NewPropPopLayer::onAddToNintyNine() { setQuantity(quantity_ + 10); }

void NewPropPopLayer::setQuantity(int quantity) {
    // The buttons rely on this instead of checking for themselves; one less than 1 stays 1.
    quantity_ = std::clamp(quantity, 1, limit_);
    setText("Label_Pro_Num", itostr(quantity_));
    setText("Label_Cur_Money", itostr(quantity_ * offer_.sellprice()));
}

// The request names item, quantity and shop but no price; the reply brings the gold that remains.
void NewPropPopLayer::onClickBuy() {
    ReqItemBuyMsg request;
    request.set_itemid(offer_.itemid());
    request.set_num(quantity_);
    request.set_shopid(offer_.shopid());
    GameApi::SendMsg(request);
}
