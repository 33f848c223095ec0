// Equipment goes from the bag to a general and back.
#include <algorithm>

#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "Feature.h"
#include "msg/KqMItemUnwear.pb.h"
#include "msg/KqMItemWear.pb.h"
#include "msg/KqMShowAllWearItemMsg.pb.h"

namespace {

// The piece that the general wore there; without an item when the slot was empty.
VItem takeOff(VGenInfo& general, int slot) {
    auto& pieces = *general.mutable_wearitemlist();
    // A worn item doesn't say where it sits; the slot comes from its row in the item table. Items
    // without a row are passed over and stay on the general.
    auto piece = std::ranges::find_if(pieces, [=](const VItem& item) {
        const VItemData* row = server::itemRow(item.itemid());
        return row && row->equipType == slot;
    });
    if (piece == pieces.end()) return {};
    // Copied first, because erasing ends the life of the piece that the iterator points to.
    VItem taken = *piece;
    pieces.erase(piece);
    return taken;
}

// Gives the first reason against wearing the piece, or SUCC. A null piece stands both for an empty
// place in the bag and for an item without a row. The null test must stay first, as the later ones
// read the row.
RespItemWearMsg::Status judge(const VGenInfo& general, const VItemData* piece) {
    using Reply = RespItemWearMsg;
    constexpr int equipment = 1;
    if (!piece) return Reply::NOT_EXIST_ERR;
    if (piece->itemType != equipment) return Reply::CONT_WEAR_ERR;
    const GEN_ID_CONFIG* row = server::tables().GetGenIDConfig(general.genid());
    if (!row || piece->genType != row->data4) return Reply::PROFESSION_TYPE_ERROR;
    // The needed level itself is enough: a piece for level 20 fits a general of level 20 and is
    // refused at 19.
    return piece->needLevel > general.level() ? Reply::EQUIP_QUALITY_DISABLE : Reply::SUCC;
}

// Swaps a piece from the bag with whatever the general wears in the same slot. Nothing is changed
// until judge() has agreed.
void wear(Player& player, const ReqItemWearMsg& request, RespItemWearMsg& reply) {
    VGenInfo* general = player.general(request.genid());
    if (!general) return reply.set_status(RespItemWearMsg::UID_ERR);
    auto stack = player.bag.find(request.bagpos());
    const VItemData* piece = stack == player.bag.end() ? nullptr : server::itemRow(stack->second.itemid());
    reply.set_status(judge(*general, piece));
    if (reply.status() != RespItemWearMsg::SUCC) return;

    // Both are copies, since the next line erases the stack. That also frees its place before the
    // replaced piece is put into the bag, which is why no room is asked for here, unlike in
    // unwear().
    const VItem chosen = stack->second, replaced = takeOff(*general, piece->equipType);
    player.bag.erase(stack);
    *general->add_wearitemlist() = chosen;
    // Comes after the change of equipment and before the general is copied into the reply, so the
    // game gets the new values.
    Player::refreshValues(*general);
    *reply.mutable_geninfo() = *general;
    *reply.mutable_item() = replaced.itemid() != 0 ? player.putIntoBag(replaced) : replaced;
    reply.set_curcoin(player.role.coin());
}

void unwear(Player& player, const ReqItemUnwearMsg& request, RespItemUnwearMsg& reply) {
    VGenInfo* general = player.general(request.genid());
    if (!general) return reply.set_status(RespItemUnwearMsg::UID_ERR);
    // Asked before the piece comes off; otherwise a full bag would leave it neither on the general
    // nor in the bag.
    if (!player.hasRoom()) return reply.set_status(RespItemUnwearMsg::BAG_FULL_ERR);
    const VItem taken = takeOff(*general, request.equptype());
    // takeOff() gives an item with id 0 for an empty slot and leaves the general as it was, so
    // returning here is enough.
    if (taken.itemid() == 0) return reply.set_status(RespItemUnwearMsg::NOT_EXIST_ERR);
    Player::refreshValues(*general);
    *reply.mutable_geninfo() = *general;
    *reply.mutable_item() = player.putIntoBag(taken);
}

void showAll(Player& player, const ReqShowAllWearItemMsg&, RespShowAllWearItemMsg& reply) {
    for (const auto& [id, general] : player.generals) *reply.add_geninfolist() = general;
}

const Answers answers{wear, unwear, showAll};

}  // namespace
