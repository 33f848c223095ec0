/*
 * Maps each refreshable shop to its request names, the money its redraws cost, a purchase function
 * and a lookup of its offers. A caller gets its row through shopFamily and then calls buy or goods
 * with an offer id. The lookups go to the loaded tables, and the read overloads bring two row
 * layouts into one ShopGoods. moneyPicture stands apart and finds the icon for a kind of money.
 */
#include "shop/ShopFamily.h"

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

// Instantiated once per shop, as the requests differ only in type.
template <class Request>
void buy(int offerId) {
    Request request;
    request.set_id(offerId);
    GameApi::SendMsg(request);
}

std::optional<ShopGoods> read(const MysteryStoreTable* row) {
    if (!row) return {};
    return ShopGoods{{row->kind, row->itemId, row->count}, row->currency, row->price};
}

// Here goods and price are packed as number lists. With data4 giving 2, 1001, 5 and data5 giving
// 4, 300, the reward is kind 2, item 1001, count 5, for 300 of money 4. Any other count of numbers
// makes the offer unknown, which also keeps the indexing below in range.
std::optional<ShopGoods> read(const ArenaShop* row) {
    if (!row) return {};
    std::vector<int> goods, price;
    CLoadXml::intParseUnderlineInt(row->data4, goods);
    CLoadXml::intParseUnderlineInt(row->data5, price);
    if (goods.size() != 3 || price.size() != 2) return {};
    return ShopGoods{{goods[0], goods[1], goods[2]}, price[0], price[1]};
}

const CLoadXml& tables() { return *CLoadXml::GetXml(); }

// Indexed by RefreshType, so the rows must keep the order of that enum.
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

const ShopFamily& shopFamily(RefreshType shop) {
    static constexpr ShopFamily none{"", "", CONSUME_GOLD, [](int) {},
                                     [](int) { return std::optional<ShopGoods>(); }};
    // A negative number turns into a huge size_t, so the single comparison below catches both
    // ends: -1 and 4 both yield none.
    const auto place = static_cast<size_t>(shop);
    return place < std::size(families) ? families[place] : none;
}

std::string moneyPicture(int money) {
    // Tables need not name the first three.
    constexpr const char* pictures[] = {"", "new_zhujiemian_yuanbao_icon.png",
                                        "new_zhujiemian_yinbi_icon.png", "exploit.png"};
    // A table row wins over the built-in names; those serve only kinds 1 to 3 without a row.
    const Money* row = tables().getMoneyInfoById(money);
    const std::string file = row                                                      ? row->data3
                             : money >= CONSUME_GOLD && money <= CONSUME_CONTRIBUTION ? pictures[money]
                                                                                      : "";
    return file.empty() ? "" : "ui/NewVersionUI/Common/" + file;
}
