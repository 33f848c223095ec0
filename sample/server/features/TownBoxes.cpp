// The fifty treasure boxes of the town, and the keys that they take.
#include <algorithm>
#include <random>
#include <utility>

#include "data/ShopRows.h"
#include "Feature.h"
#include "msg/KqMCityBox.pb.h"
#include "msg/KqMEnterGameCmd.pb.h"

namespace {

// Prizes are grouped by openings in tens, so step is also the distance between the keys of two
// neighbouring groups in the box table.
constexpr int boxes = 50, step = 10, key = 50001;

// Each player has one of these as a part. A new day refills resets but leaves opened alone, so a
// half-emptied set of boxes carries over midnight, and only reset() sets it back to zero.
struct TownBoxes {
    int opened = 0, resets = 3, day = 0;
    bool greeted = false;
};

// The day changes when somebody looks, not by a timer. Go through this function rather than
// player.part, or the resets of yesterday are still counted.
TownBoxes& state(Player& player) {
    TownBoxes& found = player.part<TownBoxes>();
    if (found.day != server::today()) {
        found.day = server::today();
        found.resets = 3;
    }
    return found;
}

// The first keys are a present, which must lie in the bag that the game learns of.
const Entering entering{[](Player& player, RespEnterGameMsg& reply) {
    // The order of the two conditions matters: a reply without a role returns before the flag is
    // touched, so the present waits for the first reply that has one.
    if (!reply.has_role() || std::exchange(state(player).greeted, true)) return;
    player.addItem(key, 5);
    // The list is rebuilt from the whole bag, as adding to what it already holds would send the
    // older items twice.
    reply.clear_bagitemlist();
    for (const auto& [position, item] : player.bag) *reply.add_bagitemlist() = item;
}};

void show(Player& player, const ReqOpenUIMsg&, RespOpenUIMsg& reply) {
    const TownBoxes& town = state(player);
    reply.set_boxnum(boxes - town.opened);
    reply.set_keynum(player.itemCount(key));
    reply.set_counttime(town.opened);
    reply.set_surplusresettime(town.resets);
}

// Takes the number of the opening, counted from 1, and rounds it up to its group: 1 to 10 give 10,
// and 11 gives (11 + 9) / 10 * 10 = 20. The result points into the tables, and is null when the
// group has no rows.
const TownBox* drawPrize(int opening) {
    std::mt19937& random = server::chance();
    auto [first, last] = server::tables().getTownBoxMap().equal_range((opening + step - 1) / step * step);
    auto count = std::distance(first, last);
    return count == 0 ? nullptr : &std::next(first, static_cast<long>(random()) % count)->second;
}

VItem keysOf(const Player& player) {
    VItem none;
    none.set_itemid(key);
    none.set_num(0);
    auto keys =
        std::ranges::find_if(player.bag, [](const auto& entry) { return entry.second.itemid() == key; });
    return keys == player.bag.end() ? none : keys->second;
}

// Every refusal comes before the first change to the boxes or the bag. Paying is the last of the
// checks, since a later refusal would have to give the gold back.
void open(Player& player, const ReqRecieveBoxMsg& request, RespRecieveBosMsg& reply) {
    using Reply = RespRecieveBosMsg;
    TownBoxes& town = state(player);
    const TownBox* prize = town.opened < boxes ? drawPrize(town.opened + 1) : nullptr;
    if (!prize) return reply.set_status(Reply::REC_FAILED_UNKNOWERROR);
    if (!player.hasRoom()) return reply.set_status(Reply::REC_FAILED_GRID_NOTENOUGH);
    int needed = server::tables().getKeyWasteByTime(town.opened + 1);
    // Gold fills in for the keys that are lacking: with 3 needed and 1 in the bag, keys is 1 and
    // missing is 2, and the player pays for two.
    int keys = std::min(needed, player.itemCount(key)), missing = needed - keys;
    if (missing > 0 && request.spendgold() == 0) return reply.set_status(Reply::REC_FAILED_KEY_NOTENOUGH);
    if (!player.payGold(missing * server::setting("MainTownbox_key_price"))) {
        return reply.set_status(Reply::REC_FAILED_MONEY_NOTENOUGH);
    }
    // Copied before the keys are taken, so that the reply can still describe their stack when the
    // last key is gone.
    VItem before = keysOf(player);
    player.takeItem(key, keys);
    town.opened++;
    if (prize->kind == 1) {
        for (const VItem& stack : player.addItem(prize->itemId, prize->data4)) *reply.add_vitem() = stack;
    } else {
        player.addSouls(prize->itemId, prize->data4);
        *reply.add_gensoul() = player.soulsOf(prize->itemId);
    }
    // The number is the player's total after the opening, not what is left in that one stack.
    before.set_num(player.itemCount(key));
    *reply.mutable_surpluskey() = before;
    reply.set_surplusgold(player.role.gold());
    reply.set_counttime(town.opened);
    reply.set_surplusbox(boxes - town.opened);
    reply.set_rewardexcelid(prize->data1);
    reply.set_status(Reply::REC_SUCC);
}

void reset(Player& player, const ReqResetCountBoxMsg&, RespResetCountBoxMsg& reply) {
    TownBoxes& town = state(player);
    // The status is chosen before the count goes down. With one reset left this answers success
    // and then reports 0; the next request fails and leaves the opened boxes as they are.
    reply.set_status(town.resets > 0 ? RespResetCountBoxMsg::RESET_SUCC
                                     : RespResetCountBoxMsg::RESET_FAILD_TIME_FULL);
    if (town.resets > 0) {
        town.resets--;
        town.opened = 0;
    }
    reply.set_surplusresettime(town.resets);
}

const Answers answers{show, open, reset};

}  // namespace
