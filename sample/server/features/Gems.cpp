// Gems in worn equipment: holes are drilled for gold, gems set into them and taken out again for coin.
#include <algorithm>

#include "data/ItemRows.h"
#include "data/TextRows.h"
#include "Feature.h"
#include "msg/KqMEquipGemSet.pb.h"
#include "msg/KqMEquipHoles.pb.h"
#include "msg/KqMGenEquipGemUnSetMsg.pb.h"

namespace {

// Turns an item row into the gem record kept in a piece of equipment. A missing attribute or text
// row leaves that field of the gem unset instead of failing.
VGem gemOf(const VItemData& item) {
    constexpr int attributeNames = 178;
    VGem gem;
    gem.set_itemid(item.itemId);
    gem.set_level(item.quality);
    gem.set_type(static_cast<EGemType>(item.attrType));
    if (const GEM_ATTR* row = server::tables().GetGemAttr(item.quality)) {
        // Attribute types count from 1 and the values from 0, so type 3 reads the value at index
        // 2. A type outside the row makes at() throw.
        gem.set_gemvalue(row->values.at(static_cast<size_t>(item.attrType - 1)));
    }
    if (const TEXT_DATA* text = server::tables().GetTextData(attributeNames + item.attrType)) {
        gem.set_gemaddname(text->data3);
    }
    return gem;
}

void set(Player& player, const ReqGenEquipGemSetMsg& request, RespGenEquipGemSetMsg& reply) {
    using Reply = RespGenEquipGemSetMsg;
    constexpr int gemType = 2;
    VGenInfo* general = player.general(request.genid());
    if (!general) return reply.set_status(Reply::GENID_ERR);
    VItem* piece = server::wornPiece(*general, request.equptype());
    if (!piece) return reply.set_status(Reply::EQUP_NOT_EXIST);
    // The request names a place in the bag, not an item. An empty place, an item without a row and
    // an item that is no gem all end in the same GEM_POS_ERR.
    auto stack = player.bag.find(request.gembagpos());
    const VItemData* item = stack == player.bag.end() ? nullptr : server::itemRow(stack->second.itemid());
    if (!item || item->itemType != gemType) return reply.set_status(Reply::GEM_POS_ERR);
    VEquipment& equipment = *piece->mutable_equipment();
    // A piece holds one gem of each attribute type, whatever the gem's level.
    if (std::ranges::any_of(equipment.gemlist(),
                            [&](const VGem& other) { return other.type() == item->attrType; })) {
        return reply.set_status(Reply::SAME_GEM_TYPE_ERR);
    }
    // Holes are counted, not numbered: a piece with two holes and two gems is full, and one
    // without holes takes none.
    if (equipment.gemlist_size() >= equipment.hole()) return reply.set_status(Reply::NOT_ENOUGH_HOLE_ERR);
    *equipment.add_gemlist() = gemOf(*item);
    player.takeItem(item->itemId, 1);
    // Must follow the change to the gem list and precede the copy into the reply, or the client
    // would get the general's values from before.
    Player::refreshValues(*general);
    reply.set_gembagpos(request.gembagpos());
    *reply.mutable_geninfo() = *general;
}

void unset(Player& player, const ReqGenEquipGemUnSetMsg& request, RespGenEquipGemUnSetMsg& reply) {
    using Reply = RespGenEquipGemUnSetMsg;
    VGenInfo* general = player.general(request.genid());
    if (!general) return reply.set_status(Reply::GENID_ERR);
    VItem* piece = server::wornPiece(*general, request.equptype());
    if (!piece) return reply.set_status(Reply::EQUP_NOT_EXIST);
    auto& gems = *piece->mutable_equipment()->mutable_gemlist();
    auto gem = std::ranges::find(gems, request.gemitemid(), &VGem::itemid);
    if (gem == gems.end()) return reply.set_status(Reply::GEM_ITEM_ID_ERR);
    // Room is asked for only when the player holds none of this gem yet. The check stands before
    // the payment, so a full bag costs no coin.
    if (player.itemCount(gem->itemid()) == 0 && !player.hasRoom())
        return reply.set_status(Reply::BAG_FULL_ERR);
    // The price goes by the gem's level; a level without a row costs nothing.
    const GEM_REMOVE_COST* cost = server::tables().GetGemRemoveCost(gem->level());
    if (!player.payCoin(cost ? cost->data2 : 0)) return reply.set_status(Reply::NOT_ENOUGH_COIN);
    // Erasing invalidates the iterator, so the next line takes the item id from the request and
    // not from the gem.
    gems.erase(gem);
    *reply.mutable_gemitem() = player.addItem(request.gemitemid(), 1).back();
    Player::refreshValues(*general);
    reply.set_rolecoin(player.role.coin());
    *reply.mutable_geninfo() = *general;
}

void drill(Player& player, const ReqGenEquipHolesMsg& request, RespGenEquipHolesMsg& reply) {
    using Reply = RespGenEquipHolesMsg;
    VGenInfo* general = player.general(request.genid());
    if (!general) return reply.set_status(Reply::GENID_ERR);
    VItem* piece = server::wornPiece(*general, request.equptype());
    if (!piece) return reply.set_status(Reply::EQUIP_NOT_EXSIT);
    // The hole to be drilled also names its price: a piece with two holes looks up "Drilling
    // equipment_3".
    const int next = piece->equipment().hole() + 1;
    if (next > server::setting("Drilling equipment_MaxNum")) return reply.set_status(Reply::HOLES_MAX_LIMIT);
    if (!player.payGold(server::setting("Drilling equipment_" + std::to_string(next)))) {
        return reply.set_status(Reply::GOLD_NOT_ENOUGH);
    }
    // Reached only once the gold is paid, so a refused drilling leaves the piece as it was.
    piece->mutable_equipment()->set_hole(next);
    reply.set_rolegold(player.role.gold());
    *reply.mutable_genitem() = *piece;
}

const Answers answers{set, unset, drill};

}  // namespace
