// The bag: selling, sorting, using, opening gifts, and more cells.
#include <random>

#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "data/ShopRows.h"
#include "Feature.h"
#include "Guild.h"
#include "msg/KqMAddBagGird.pb.h"
#include "msg/KqMItemOpenGift.pb.h"
#include "msg/KqMItemSell.pb.h"
#include "msg/KqMItemSortBag.pb.h"
#include "msg/KqMItemUseSpecial.pb.h"

namespace {

// Compared with the itemType of an item's row, so the numbers have to match the item table.
enum ItemType { specialUse = 4, giftBox = 6 };

// Materials share the one bag map with the other items, their keys shifted by Player::materials.
// An empty position gives nullptr, which the handlers turn into their refusals.
VItem* stackAt(Player& player, int position, bool material) {
    auto found = player.bag.find(material ? Player::materials + position : position);
    return found == player.bag.end() ? nullptr : &found->second;
}

// Back comes what is left.
int takeFrom(Player& player, VItem& stack, int count, bool material) {
    // The count isn't checked here: callers make sure that it lies between 1 and the stack's
    // number.
    const int left = stack.num() - count;
    stack.set_num(left);
    // An emptied stack leaves the map, so `stack` and pointers to it are dead once 0 has been
    // returned. Handlers therefore take whatever else they need from the stack first.
    if (left == 0) player.bag.erase(material ? Player::materials + stack.pos() : stack.pos());
    return left;
}

// ---- Selling and sorting

int priceOf(const VItem& stack, const VItemData& row) {
    // Strengthened equipment is priced by quality and level from its own table; with level 0 the
    // row's plain price counts.
    const int level = stack.equipment().stronglevel();
    return level > 0 ? server::tables().getEquipPrice(row.quality, level) : row.price;
}

void sell(Player& player, const ReqItemSellMsg& request, RespItemSellMsg& reply) {
    const bool material = request.bagtype() == 2;
    VItem* stack = stackAt(player, request.pos(), material);
    const VItemData* row = stack ? server::itemRow(stack->itemid()) : nullptr;
    // The client names both position and item. If the two disagree, as after a sort it hasn't seen
    // yet, nothing is sold.
    if (!row || stack->itemid() != request.itemid()) return reply.set_status(RespItemSellMsg::NOT_EXIST);
    if (!row->canSell) return reply.set_status(RespItemSellMsg::CONT_TRADE_ERR);
    if (request.num() < 1 || request.num() > stack->num()) {
        return reply.set_status(RespItemSellMsg::NOT_ENOUGH);
    }
    // The price has to be worked out before takeFrom, which may erase the stack. Three pieces at
    // 40 bring 120 coin.
    const int total = priceOf(*stack, *row) * request.num();
    player.role.set_coin(player.role.coin() + total);
    reply.set_pos(request.pos());
    reply.set_bagtype(request.bagtype());
    reply.set_num(takeFrom(player, *stack, request.num(), material));
    reply.set_total(total);
    reply.set_coin(player.role.coin());
    reply.set_gold(player.role.gold());
}

void sort(Player& player, const ReqItemSortBagMsg&, RespItemSortBagMsg& reply) {
    player.sortBag();
    // The whole map goes out, materials included, because sorting may have moved any stack.
    for (const auto& [key, item] : player.bag) *reply.add_itemlist() = item;
}

// ---- Using

enum Use { roleExp = 1, generalExp, coin, arenaPoints, gold, souls, energy = 9, contribution = 11 };

// Picks each general of the table with equal chance. The distribution includes both ends, hence
// the size less one, and the table must not be empty.
int someGeneral() {
    const auto& generals = server::tables().GetGenIDConfigData();
    std::mt19937& random = server::chance();
    const int index = std::uniform_int_distribution(0, static_cast<int>(generals.size()) - 1)(random);
    return std::next(generals.begin(), index)->first;
}

// Every refusal, also those inside the branches for a missing general or guild, returns before
// anything is granted or taken. The stack is reduced last, after the effect.
void use(Player& player, const ReqItemSpecialUseMsg& request, RespItemSpecialUseMsg& reply) {
    using Reply = RespItemSpecialUseMsg;
    VItem* stack = stackAt(player, request.bagpos(), false);
    const VItemData* row = stack ? server::itemRow(stack->itemid()) : nullptr;
    if (!row) return reply.set_status(Reply::NOT_EXIST);
    if (row->itemType != specialUse) return reply.set_status(Reply::CONT_USE_ERR);
    if (request.num() < 1) return reply.set_status(Reply::NUM_ERR);
    if (request.num() > stack->num()) return reply.set_status(Reply::NOT_ENOUGH);
    if (player.role.level() < row->needLevel) return reply.set_status(Reply::ROLE_LESS_LEVEL_ERROR);
    // The whole batch is applied as one sum: data12 of 50 used three times gives 150.
    const int amount = row->data12 * request.num();
    VRole& role = player.role;
    if (row->useType == generalExp) {
        VGenInfo* general = player.general(request.genid());
        if (!general) return reply.set_status(Reply::UID_ERR);
        player.addGeneralExp(*general, amount);
        *reply.mutable_geninfo() = *general;
    } else if (row->useType == contribution) {
        if (!server::guild(player).exists()) return reply.set_status(Reply::NO_GUILD);
        player.contribution += amount;
        reply.set_curexploit(player.contribution);
    } else if (row->useType == souls) {
        // One draw serves the whole batch, so the souls of several items used together go to a
        // single general.
        const int general = someGeneral();
        player.addSouls(general, amount);
        *reply.mutable_gensoul() = player.soulsOf(general);
    } else if (row->useType == roleExp) {
        player.addExp(amount);
    } else if (row->useType == coin) {
        role.set_coin(role.coin() + amount);
    } else if (row->useType == arenaPoints) {
        player.arenaPoints += amount;
    } else if (row->useType == gold) {
        role.set_gold(role.gold() + amount);
    } else if (row->useType == energy) {
        role.set_energy(role.energy() + amount);
    }
    // What is left goes into the reply; 0 means that the cell has become empty.
    reply.set_num(takeFrom(player, *stack, request.num(), false));
    reply.set_usenum(request.num());
    *reply.mutable_role() = role;
}

// ---- Gifts

struct Gift {
    int box;
    std::vector<std::pair<int, int>> items;
};

// Contents by the item id of the box, as pairs of item and count. An item is a gift exactly when
// it is listed here; its itemType isn't asked.
const std::vector<Gift> gifts = {
    {60001, {{30001, 5}, {30021, 1}}},
    {60002, {{30061, 2}, {30001, 10}, {20011, 5}, {20012, 5}, {20051, 10}}},
    {60003, {{30051, 1}, {30002, 5}}},
    {60004, {{30003, 3}, {40105, 1}}},
};

void openGift(Player& player, const ReqItemOpenGiftMsg& request, RespItemOpenGiftMsg& reply) {
    using Reply = RespItemOpenGiftMsg;
    VItem* stack = stackAt(player, request.bagpos(), false);
    const VItemData* row = stack ? server::itemRow(stack->itemid()) : nullptr;
    // Without a row the search is skipped and the end stands for "no gift", so an empty cell and
    // an ordinary item get the same refusal.
    auto gift = row ? std::ranges::find(gifts, row->itemId, &Gift::box) : gifts.end();
    if (gift == gifts.end()) return reply.set_status(Reply::IS_NOT_GIFT);
    if (player.role.level() < row->needLevel) return reply.set_status(Reply::ROLE_LESS_LEVEL_ERROR);
    // Room is asked for one cell per kind of item, while the box itself is still in the bag.
    if (!player.hasRoom(static_cast<int>(gift->items.size()))) {
        return reply.set_status(Reply::NOT_ENOUGH_POS_ERROR);
    }
    // A full copy, since the bag is about to change in place. Taken before the box goes, it lets
    // changesSince compare across both the removal and the additions.
    const std::map<int, VItem> before = player.bag;
    takeFrom(player, *stack, 1, false);
    for (const auto& [item, count] : gift->items) player.addItem(item, count);
    for (const VItem& item : player.changesSince(before)) *reply.add_itemlist() = item;
}

// ---- More cells

constexpr int cellsAtOnce = 5, cellsPrice = 20;

// Counts purchases without a day beside it, so the VIP limit applies to the total and not to a
// single day.
struct CellPurchases {
    int count = 0;
};

void buyCells(Player& player, const ReqAddBagGirdMsg&, RespAddBagGirdMsg& reply) {
    using Reply = RespAddBagGirdMsg;
    // A reference into the player's own state: the increment below is kept with the player.
    int& count = player.part<CellPurchases>().count;
    const VIP_Level* vip = server::tables().GetVipLevel(player.role.viplevel());
    if (player.bagSize >= Player::largestBag) {
        return reply.set_status(Reply::BUYGIRD_FRILED_REACHED_GIRD_MAX);
    }
    // A VIP level without a row sets no limit on purchases; the largest bag still does.
    if (vip && count >= vip->data28) return reply.set_status(Reply::BUYGIRD_REACHED_MAX_ADD_BAG_TIMES);
    // Payment is the last condition because it takes the gold; a check placed after it could
    // refuse a player who has already paid.
    if (!player.payGold(cellsPrice)) return reply.set_status(Reply::BUYGIRD_FAILED_MONEY_NOT_ENOUGH);
    ++count;
    player.bagSize += cellsAtOnce;
    reply.set_num(player.bagSize);
    reply.set_surplusmoney(player.role.gold());
    reply.set_status(Reply::BUYGIRD_SUCC);
}

// The handlers are local to the file, so they are reached through this object; a new handler has
// to be added to the list.
const Answers answers{sell, sort, use, openGift, buyCells};

}  // namespace
