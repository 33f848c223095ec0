// The elder whom a general may meet on the way: thanks, with wine or without.
#include "Feature.h"
#include "msg/KqMRandomEvent.pb.h"

namespace {

constexpr int wine = 50011, wineGold = 50;

struct Elder {
    int general = 0, exp = 0;  // who met him, and what he teaches; wine triples it
};

template <class Reply>
bool teach(Player& player, int generalId, int times, Reply& reply) {
    Elder& elder = player.part<Elder>();
    auto general = player.generals.find(generalId);
    if (general == player.generals.end()) {
        reply.set_status(Reply::THANKS_FAILED_NO_THIS_GENERAL);
        return false;
    }
    player.addGeneralExp(general->second, elder.exp * times);
    reply.set_generalexp(elder.exp * times);
    *reply.mutable_simplegen() = Player::simple(general->second);
    elder = {};
    return true;
}

void thank(Player& player, const ReqThanksElderMsg& request, RespThanksElderMsg& reply) {
    if (player.part<Elder>().general == 0)
        return reply.set_status(RespThanksElderMsg::THANKS_FAILED_NORANDOM);
    if (teach(player, request.genid(), 1, reply)) reply.set_status(RespThanksElderMsg::THANKS_SUCC);
}

void thankWithWine(Player& player, const ReqThanksForWineMsg& request, RespThanksForWineMsg& reply) {
    using Reply = RespThanksForWineMsg;
    if (player.part<Elder>().general == 0) return reply.set_status(Reply::WINE_THANKS_FAILED_NORANDOM);
    if (player.itemCount(wine) == 0) return reply.set_status(Reply::WINE_THANKS_FAILED_NOWINE);
    if (!teach(player, request.genid(), 3, reply)) return;
    player.takeItem(wine, 1);
    reply.set_wineid(wine);
    reply.set_surpluswines(player.itemCount(wine));
    reply.set_status(Reply::WINE_THANKS_SUCC);
}

void buyWine(Player& player, const ReqThanksBuyWineMsg& request, RespThanksBuyWineMsg& reply) {
    using Reply = RespThanksBuyWineMsg;
    if (player.part<Elder>().general == 0) return reply.set_status(Reply::WINE_THANKS_FAILED_NORANDOM);
    if (player.role.gold() < wineGold) return reply.set_status(Reply::WINE_THANKS_FAILED_UNKNOW);
    if (!teach(player, request.genid(), 3, reply)) return;
    player.payGold(wineGold);
    reply.set_surplusmoney(player.role.gold());
    reply.set_status(Reply::WINE_THANKS_SUCC);
}

const Answers answers{thank, thankWithWine, buyWine};

const Order elder{"elder", "GENERAL EXP: this general meets the elder", [](std::istream& in) -> std::string {
                      int general = server::number(in), exp = server::number(in);
                      server::player().part<Elder>() = {general, exp};
                      RespPushRandomEventMsg message;
                      message.add_eventgeneral()->set_generalid(general);
                      message.mutable_eventgeneral(0)->set_addexp(exp);
                      server::push(message);
                      return "ok";
                  }};

}  // namespace
