// The elder whom generals may meet on the way: thanks, with wine or without.
#include <algorithm>

#include "data/ActivityRows.h"
#include "Feature.h"
#include "msg/KqMRandomEvent.pb.h"

namespace {

// Three requests lead to the same lesson: plain thanks, thanks with wine from the bag, and wine
// paid for in gold. Each first asks isMet, then lets teach strike the general off the waiting list
// and give him experience; wine or gold is taken only after that has worked. The list is kept in
// the player's Elder part, and the elder order fills it and tells the game.
constexpr int wine = 50011, wineGold = 50;

struct Elder {
    std::vector<int> waiting;  // generals who have met him
};

// Asks whether anybody waits at all; whether the named general does is settled in teach.
bool isMet(Player& player) { return !player.part<Elder>().waiting.empty(); }

// By the general's level; wine loosens his tongue.
template <class Reply>
bool teach(Player& player, int generalId, int lessons, Reply& reply) {
    std::vector<int>& waiting = player.part<Elder>().waiting;
    VGenInfo* general = player.general(generalId);
    // std::erase returns how many entries it removed, so one expression tests and strikes off. An
    // id that was listed twice goes completely and brings one lesson.
    if (!general || std::erase(waiting, generalId) == 0) {
        reply.set_status(Reply::THANKS_FAILED_NO_THIS_GENERAL);
        return false;
    }
    const MENTORING_DATE* lesson = server::tables().GetMentoring(general->level());
    // With a data2 of 300, plain thanks bring 300 and wine brings 600. A level without a row
    // brings 0.
    const int exp = lesson ? lesson->data2 * lessons : 0;
    player.addGeneralExp(*general, exp);
    reply.set_generalexp(exp);
    *reply.mutable_simplegen() = Player::simple(*general);
    return true;
}

void thank(Player& player, const ReqThanksElderMsg& request, RespThanksElderMsg& reply) {
    if (!isMet(player)) return reply.set_status(RespThanksElderMsg::THANKS_FAILED_NORANDOM);
    // On failure teach has already set the status, so only success is left to report.
    if (teach(player, request.genid(), 1, reply)) reply.set_status(RespThanksElderMsg::THANKS_SUCC);
}

void thankWithWine(Player& player, const ReqThanksForWineMsg& request, RespThanksForWineMsg& reply) {
    using Reply = RespThanksForWineMsg;
    if (!isMet(player)) return reply.set_status(Reply::WINE_THANKS_FAILED_NORANDOM);
    if (player.itemCount(wine) == 0) return reply.set_status(Reply::WINE_THANKS_FAILED_NOWINE);
    if (!teach(player, request.genid(), 2, reply)) return;
    // Comes after teach, so that naming a general who does not wait costs no wine.
    player.takeItem(wine, 1);
    reply.set_wineid(wine);
    reply.set_surpluswines(player.itemCount(wine));
    reply.set_status(Reply::WINE_THANKS_SUCC);
}

void buyWine(Player& player, const ReqThanksBuyWineMsg& request, RespThanksBuyWineMsg& reply) {
    using Reply = RespThanksBuyWineMsg;
    if (!isMet(player)) return reply.set_status(Reply::WINE_THANKS_FAILED_NORANDOM);
    // The purse is only looked at here, because a lesson cannot be taken back once teach has given
    // it. 50 gold is enough, 49 is not.
    if (player.role.gold() < wineGold) return reply.set_status(Reply::WINE_THANKS_FAILED_NOWINE);
    if (!teach(player, request.genid(), 2, reply)) return;
    player.payGold(wineGold);
    reply.set_surplusmoney(player.role.gold());
    reply.set_status(Reply::WINE_THANKS_SUCC);
}

const Answers answers{thank, thankWithWine, buyWine};

const Order elder{"elder", "GENERAL …: these generals meet the elder", [](std::istream& in) -> std::string {
                      std::vector<int>& waiting = server::player().part<Elder>().waiting;
                      // Throws out the earlier list and demands at least one id; the loop below
                      // adds further ones until the input ends or is no number.
                      waiting.assign(1, server::number(in));
                      for (int id; in >> id;) waiting.push_back(id);
                      RespPushRandomEventMsg message;
                      for (int id : waiting) message.add_eventgeneral()->set_generalid(id);
                      server::push(message);
                      return "ok";
                  }};

}  // namespace
