/*
 * Fills a popup with one offer and buys that offer on a tap. What the labels and pictures need is
 * read once, in the constructor, so a later change of stock or money does not show here. For the
 * purchase itself the shop and the offer's id are enough, and onItemBuy hands them to the shop's
 * family.
 */
#include "shop/refreshable/ShopBuyTip.h"

#include "core/FontStroke.h"
#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"

using namespace engine;

namespace {

std::string description(const Reward& goods) {
    // Whatever is not an item is looked up as a general, and a missing row of either sort gives an
    // empty text.
    if (goods.kind == Reward::item) {
        const VItemData* item = GameBagManager::getIndance()->getOneVItemData(goods.id);
        return item ? item->desc : "";
    }
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(goods.id);
    return general ? general->data7 : "";
}

int owned(const Reward& goods) {
    if (goods.kind != Reward::item) return GeneralManager::getInstance()->soulCount(goods.id);
    return GameBagManager::getIndance()->getItemTotalNumById(goods.id);
}

}  // namespace

ShopBuyTip::ShopBuyTip(RefreshType shop, int offerId, const ShopGoods& offer, bool payable)
    : Screen("NewMarket_Tips"), shop_(shop), offerId_(offerId) {
    load("ui/NewVersionUI/NewMarket_Tips.json");
    setPicture("ImageView_Quality", offer.goods.frame());
    setPicture("ImageView_Item", offer.goods.picture());
    fitIcon(widget("ImageView_Item"), widget("ImageView_ItemBg"));
    setText("Label_ItemName", offer.goods.name());
    setText("Label_Desc", description(offer.goods));
    setText("Label_Own", itostr(owned(offer.goods)));
    setText("Label_BuyNum", itostr(offer.goods.count));
    setText("Label_Currency", itostr(offer.price));
    setPicture("ImageView_currency", moneyPicture(offer.money));
    for (const char* label : {"Label_ItemName", "Label_Own", "Label_BuyNum", "Label_Currency"}) {
        FontStroke::getInstance()->setUILabelStroke(widget(label), 1, {0, 0, 0, 255});
    }
    // A price that cannot be paid is tinted and no more: the button stays connected, and a tap
    // still reaches the family's buy.
    if (Widget* price = widget("Label_Currency"); price && !payable) price->setTint(shortColor);
    onClick("Button_Close", &ShopBuyTip::close);
    onClick("Button_Buy", &ShopBuyTip::onItemBuy);
    popUp();
}

void ShopBuyTip::onItemBuy() {
    if (shop_ == REFRESH_ARENA_SHOP) LOG_DEBUG("ARENA_BUYS");
    if (shop_ == REFRESH_TOWER_SHOP) LOG_DEBUG("TOWER_BUYS");
    shopFamily(shop_).buy(offerId_);
    close();
}
