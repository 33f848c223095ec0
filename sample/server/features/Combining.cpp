// Lesser items are combined into better ones.
#include <algorithm>

#include "data/ItemRows.h"
#include "Feature.h"
#include "msg/KqMAdvanced.pb.h"

namespace {

// Two requests trade goods and coins for something better: gems are exchanged at a fixed rate, and
// a piece of equipment in the bag turns into another. Both make their checks first, with the
// payment as the last of them, then copy the bag, change it and let tellChanges report what
// differs from the copy. The copy has to come before the first change, or that change would be
// missing from the reply.
template <class Reply>
void tellChanges(const Player& player, const std::map<int, VItem>& before, Reply& reply) {
    for (const VItem& stack : player.changesSince(before)) *reply.add_itemlist() = stack;
    reply.set_rolecoin(player.role.coin());
}

void combineGems(Player& player, const ReqItemAdvancedMsg& request, RespItemAdvancedMsg& reply) {
    using Reply = RespItemAdvancedMsg;
    const COMBIND_GEM_TOOL* recipe = server::tables().GetCombindGemToolInfo(request.itemid());
    if (!recipe) return reply.set_status(Reply::NOT_EXIST_ITEM_ID);
    // data4 gems make one result. With a data4 of 4, 12 gems give 3; 14 leave a remainder and 3
    // give no result, so both are refused.
    const int results = request.itemnum() / recipe->data4;
    if (results < 1 || request.itemnum() % recipe->data4 != 0) return reply.set_status(Reply::ADVANCED_ERR);
    const int owned = player.itemCount(request.itemid());
    if (owned < request.itemnum()) return reply.set_status(Reply::NOT_ENOUGH);
    // A free place is asked for only if some of the gems stay behind and the bag has none of the
    // result yet. Whoever owns 12 and combines 12 frees a place by it.
    if (owned > request.itemnum() && player.itemCount(recipe->data3) == 0 && !player.hasRoom()) {
        return reply.set_status(Reply::BAG_FULL_ERR);
    }
    if (!player.payCoin(results * recipe->data6)) return reply.set_status(Reply::NOT_ENOUGH_MONEY_ERR);
    const std::map<int, VItem> before = player.bag;
    player.takeItem(request.itemid(), request.itemnum());
    player.addItem(recipe->data3, results);
    tellChanges(player, before, reply);
}

void combinePiece(Player& player, const ReqEquipmentAdvancedMsg& request, RespEquipmentAdvancedMsg& reply) {
    using Reply = RespEquipmentAdvancedMsg;
    auto stack = player.bag.find(request.euipmentbagpos());
    // An empty position and an item without a recipe both end as a null recipe and share one
    // status.
    const COMBIND_EQUIP* recipe =
        stack == player.bag.end() ? nullptr : server::tables().GetCombindEquipInfo(stack->second.itemid());
    if (!recipe) return reply.set_status(Reply::NOT_EXIST_ITEM_ID_ERR);
    VItem& piece = stack->second;
    // Only a fully strengthened piece qualifies: with a maximum of 20, level 19 is refused.
    if (piece.equipment().stronglevel() < server::itemRow(piece.itemid())->maxStrongLevel) {
        return reply.set_status(Reply::LEVEL_LIMIT_ERR);
    }
    if (std::ranges::any_of(recipe->materials, [&](const ItemCount& need) {
            return player.itemCount(need.itemId) < need.num;
        })) {
        return reply.set_status(Reply::MAT_NOT_ENOUGH_ERR);
    }
    if (!player.payCoin(recipe->data8)) return reply.set_status(Reply::NOT_ENOUGH_MONEY_ERR);
    const std::map<int, VItem> before = player.bag;
    for (const ItemCount& material : recipe->materials) player.takeItem(material.itemId, material.num);
    // The id is stored twice, in the item and in its equipment part, and both must agree before
    // the refresh. The piece keeps its position in the bag.
    piece.set_itemid(recipe->data2);
    piece.mutable_equipment()->set_itemid(recipe->data2);
    server::refreshEquipment(piece);
    tellChanges(player, before, reply);
}

const Answers answers{combineGems, combinePiece};

}  // namespace
