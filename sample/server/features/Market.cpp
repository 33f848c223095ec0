// The market of the town.
#include "data/ShopRows.h"
#include "Feature.h"
#include "msg/KqMMarket.pb.h"
#include "Shop.h"

namespace {

// Gives each player a market shelf, whose drawing, showing and selling are done by server::Shelf.
// Every handler reaches it through market(), which first lets it draw new goods if that is due.
// goods() is handed along to turn ids of the market table into goods.
constexpr int redrawPrice = 50;

// Empty, but a type of its own, since a player's parts are told apart by type.
struct Market : server::Shelf {};

std::optional<server::Goods> goods(int id) { return server::goodsOf(server::tables().getMarketItemById(id)); }

Market& market(Player& player) {
    Market& found = player.part<Market>();
    found.drawWhenDue(goods);
    return found;
}

void open(Player& player, const ReqMarketInfoMsg&, RespMarketInfoMsg& reply) {
    market(player).show(reply);
    reply.set_nextfreshtime(Market::nextDraw());
    reply.set_freshconsume(redrawPrice);
    reply.set_status(RespMarketInfoMsg::OPEN_SUCC);
}

void redraw(Player& player, const ReqAutoRefreshMarketMsg&, RespAutoRefreshMarketMsg& reply) {
    // Draws nothing itself: market() has done so if it was time, and whoever asks early sees the
    // same goods.
    market(player).show(reply);
    reply.set_nextfreshtime(Market::nextDraw());
    reply.set_status(RespAutoRefreshMarketMsg::AUTO_REFRESH_SUCC);
}

void payForRedraw(Player& player, const ReqRefreshMarketMsg&, RespRefreshMarketMsg& reply) {
    const bool paid = player.payGold(redrawPrice);
    reply.set_status(paid ? RespRefreshMarketMsg::REFRESH_SUCC
                          : RespRefreshMarketMsg::REFRESH_FAILED_GOLD_NOTENOUGH);
    // Draws at once, without regard to the time. If the payment failed, the goods stay and are
    // shown again.
    if (paid) market(player).draw(goods);
    market(player).show(reply);
    reply.set_surplusgold(player.role.gold());
}

void buy(Player& player, const ReqBuyMarketItemMsg& request, RespBuyMarketItemMsg& reply) {
    // The last argument names the status for the kind of money that was short.
    market(player).sell<RespBuyMarketItemMsg>(player, request.id(), goods, reply, [](int money) {
        return money == MONEY_GOLD   ? RespBuyMarketItemMsg::BUY_FAILED_GOLD_NOTENOUGH
               : money == MONEY_COIN ? RespBuyMarketItemMsg::BUY_FAILED_COIN_NOTENOUGH
                                     : RespBuyMarketItemMsg::BUY_FAILED_JUNGONG_NOTENOUGH;
    });
    reply.set_surplusgold(player.role.gold());
    reply.set_surpluscoin(player.role.coin());
    reply.set_surpluscontribute(player.contribution);
}

const Answers answers{open, redraw, payForRedraw, buy};

}  // namespace
