#include "GameLogic/NewVersionGame/shop/ShopFamily.h"

#include <vector>

#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "data/ShopRows.h"
#include "msg/KqMAthleticShop.pb.h"
#include "msg/KqMExquisteTowerShop.pb.h"
#include "msg/KqMGuildShop.pb.h"
#include "msg/KqMMarket.pb.h"

namespace {

template <class Request>
void buy(int offerId) {
    Request request;
    request.set_id(offerId);
    GameApi::SendMsg(request.GetTypeName(), &request);
}

std::optional<ShopGoods> read(const MysteryStoreTable* row) {
    if (!row) return {};
    return ShopGoods{{row->kind, row->itemId, row->count}, row->currency, row->price};
}

std::optional<ShopGoods> read(const ArenaShop* row) {
    if (!row) return {};
    std::vector<int> goods, price;
    CLoadXml::intParseUnderlineInt(row->data4, goods);
    CLoadXml::intParseUnderlineInt(row->data5, price);
    if (goods.size() != 3 || price.size() != 2) return {};
    return ShopGoods{{goods[0], goods[1], goods[2]}, price[0], price[1]};
}

const CLoadXml& tables() { return *CLoadXml::GetXml(); }

constexpr ShopFamily families[] = {
    {"ReqAutoRefreshMarketMsg", "ReqRefreshMarketMsg", CONSUME_GOLD, buy<ReqBuyMarketItemMsg>,
     [](int id) { return read(tables().getMarketItemById(id)); }},
    {"ReqAutoRefreshGuildShopMsg", "ReqRefreshGuildShopMsg", CONSUME_CONTRIBUTION, buy<ReqBuyItemMsg>,
     [](int id) { return read(tables().GetMysteryItemById(id)); }},
    {"ReqAutoRefreshShopMsg", "ReqRefreshShopMsg", CONSUME_ARENA_POINTS, buy<ReqBuyShopItemMsg>,
     [](int id) { return read(tables().getArenaShopById(id)); }},
    {"ReqAutoRefreshExquisteTowerShopMsg", "ReqRefreshExquisteTowerShopMsg", CONSUME_TOWER_COINS,
     buy<ReqBuyExquisteTowerShopItemMsg>, [](int id) { return read(tables().getTowerShopById(id)); }}};

}  // namespace

const ShopFamily& shopFamily(RefreshType shop) { return families[shop]; }

std::string moneyPicture(int money) {
    const Money* row = tables().getMoneyInfoById(money);
    return row ? "ui/NewVersionUI/Common/" + row->data3 : "";
}
