// Energy that is bought, or that the server tells of unasked.
#include <algorithm>

#include "data/ShopRows.h"
#include "Feature.h"
#include "msg/KqMBuyEnergy.pb.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMRoleRecoverEnergy.pb.h"

namespace {

// Sells energy in portions, as often in a day as the VIP level allows and at a price that climbs
// with the purchases. The day's count sits in the player's EnergyBought part and is reached
// through bought, which starts it afresh on a new day. offer names the terms, buy carries them
// out, and the entering reply repeats the count. The energy order sets the amount directly and
// leaves the count alone.
constexpr int portion = 60, firstPrice = 50, topVipLevel = 12;

struct EnergyBought {
    int times = 0, day = 0;
};

EnergyBought& bought(Player& player) {
    EnergyBought& state = player.part<EnergyBought>();
    // No timer is needed: the first look on another day clears the count.
    if (state.day != server::today()) state = {0, server::today()};
    return state;
}

int limit(int vipLevel) {
    const VIP_Level* level = server::tables().GetVipLevel(vipLevel);
    return level ? level->data3 : 0;
}
// The VIP level can be lowered after purchases: a limit of 3 with 5 bought gives 0 and not -2,
// which the test for 0 in buy relies on.
int timesLeft(Player& player) { return std::max(limit(player.role.viplevel()) - bought(player).times, 0); }
// Integer division raises the price at every second purchase: 50, 50, 100, 100, 150.
int price(Player& player) { return firstPrice * (1 + bought(player).times / 2); }

void offer(Player& player, const ReqBuyEnergyInfo&, RespBuyEnerygInfo& reply) {
    int vipLevel = player.role.viplevel();
    reply.set_status(timesLeft(player) > 0 ? RespBuyEnerygInfo::BUY_ENERGY_SUCC
                                           : RespBuyEnerygInfo::BUY_ENERGY_FIALED_FULLTIME);
    reply.set_needgold(price(player));
    reply.set_buyenergy(portion);
    // At the top level -1 stands for no next one.
    reply.set_nextviplv(vipLevel < topVipLevel ? vipLevel + 1 : -1);
    reply.set_nextvipbuytime(limit(vipLevel + 1));
    reply.set_buytime(timesLeft(player));
}

void buy(Player& player, const ReqBuyEnergy&, RespBuyEnergy& reply) {
    if (timesLeft(player) == 0) {
        reply.set_status(RespBuyEnergy::BUY_ENERGY_FIALED_TIMEFULL);
    } else if (!player.payGold(price(player))) {
        reply.set_status(RespBuyEnergy::BUY_ENERGY_FIALED_MONEY_NOTENOUGH);
    } else {
        // Counted only after paying, since price reads the same counter. Counted earlier, the
        // second purchase would cost 100 instead of 50.
        bought(player).times++;
        player.role.set_energy(player.role.energy() + portion);
        reply.set_status(RespBuyEnergy::BUY_ENERGY_SUCC);
    }
    // Set on each branch, so a refusal also brings the current figures.
    reply.set_rolegold(player.role.gold());
    reply.set_roleenergy(player.role.energy());
    reply.set_boughtenergy(bought(player).times);
    reply.set_surplusbuyenergy(timesLeft(player));
}

const Answers answers{offer, buy};

const Entering entering{[](Player& player, RespEnterGameMsg& reply) {
    reply.set_boughtenergy(bought(player).times);
    reply.set_surplusbuyenergy(timesLeft(player));
}};

const Order energy{"energy", "N: the role has so much, and the game is told",
                   [](std::istream& in) -> std::string {
                       Player& player = server::player();
                       player.role.set_energy(server::number(in));
                       RespRoleRecoverEnergyMsg message;
                       message.set_roleenergy(player.role.energy());
                       message.set_laverecoverenergytime(player.secondsToNextEnergy());
                       server::push(message);
                       return "ok";
                   }};

}  // namespace
