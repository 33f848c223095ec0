// Recharges and the VIP level that they bring.
#include "Feature.h"
#include "msg/KqMPushRoleVip.pb.h"
#include "msg/KqMRoleVip.pb.h"

namespace {

struct Recharge {
    int total = 0;  // gold ever recharged
};

int vipLevelFor(int total) {
    int level = 0;
    while (const VIP_Level* next = server::tables().GetVipLevel(level + 1)) {
        if (next->data2 > total) break;
        ++level;
    }
    return level;
}

void show(Player& player, const ReqShowRechargeInfoMsg&, RespShowRechargeInfoMsg& reply) {
    reply.set_hasboughtmonthcard(false);
    reply.set_todayhasgotmonthcard(false);
    reply.set_monthcardsurplusday(0);
    reply.set_monthcardrenew(false);
    reply.set_addupgold(player.part<Recharge>().total);
    reply.set_viplevel(player.role.viplevel());
    reply.set_curgold(player.role.gold());
}

const Answers answers{show};

const Order recharge{"recharge", "GOLD: it is paid, credited, and the game is told",
                     [](std::istream& in) -> std::string {
                         Player& player = server::player();
                         int gold = server::number(in);
                         RespPushRoleVipMsg message;
                         message.set_beforerechargeviplevel(player.role.viplevel());
                         player.part<Recharge>().total += gold;
                         player.role.set_gold(player.role.gold() + gold);
                         player.role.set_viplevel(vipLevelFor(player.part<Recharge>().total));
                         message.set_afterrechargeviplevel(player.role.viplevel());
                         message.set_consumermb(gold / 10);
                         message.set_gaingold(gold);
                         message.set_curgold(player.role.gold());
                         message.set_status(RespPushRoleVipMsg::RECHARGE);
                         server::push(message);
                         return "ok";
                     }};

}  // namespace
