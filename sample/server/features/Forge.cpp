// The forge: worn equipment is strengthened and smelted.
#include "data/ItemRows.h"
#include "Feature.h"
#include "msg/KqMAdvanced.pb.h"
#include "msg/KqMEquipStrengthen.pb.h"

namespace {

// Works on pieces that a general is wearing: strengthening buys levels for coins, smelting turns a
// piece into another for materials and coins. Both look up the general and the piece, test the
// role's level and make the payment the last check. Afterwards the piece is refreshed first, then
// the general's values, and only then is the general copied into the reply, so that it shows the
// finished state. The wears order puts a piece on directly and refreshes in the same order.
void strengthen(Player& player, const ReqGenEquipStrengthenMsg& request, RespGenEquipStrengthenMsg& reply) {
    using Reply = RespGenEquipStrengthenMsg;
    VGenInfo* general = player.general(request.genid());
    if (!general) return reply.set_status(Reply::UID_ERR);
    VItem* piece = server::wornPiece(*general, request.equptype());
    if (!piece) return reply.set_status(Reply::EQUIP_NOT_EXIST_ERR);
    if (player.role.level() < server::setting("Strengthen_the_open_grade")) {
        return reply.set_status(Reply::LEVEL_LIMIT_NOT_OPEN);
    }
    const int from = piece->equipment().stronglevel(), to = from + request.strengthentimes();
    // The first half refuses a request for zero or fewer steps. The maximum itself can be reached:
    // with 20 as the limit, 18 and two steps pass, three do not.
    if (to <= from || to > server::itemRow(piece->itemid())->maxStrongLevel) {
        return reply.set_status(Reply::CAN_STRENGTHEN_NOT_ENOUGH_ERR);
    }
    // A second ceiling besides the item's own: a role of level 15 gets no piece to 16.
    if (to > player.role.level()) return reply.set_status(Reply::LEVEL_LIMIT_ERR);
    int cost = 0;
    // Each step is priced by the level it reaches. From 5 to 8 the prices of 6, 7 and 8 are added
    // up; 5 is already there.
    for (int level = from + 1; level <= to; ++level) cost += server::tables().GetEquipStrongMoney(level);
    // The steps are paid in one sum, so a purse that covers two of three buys none.
    if (!player.payCoin(cost)) return reply.set_status(Reply::NOTENOUGH_MONEY_ERR);
    piece->mutable_equipment()->set_stronglevel(to);
    server::refreshEquipment(*piece);
    Player::refreshValues(*general);
    reply.set_rolecoin(player.role.coin());
    *reply.mutable_geninfo() = *general;
}

void smelt(Player& player, const ReqEquipSmeltingMsg& request, RespEquipSmeltingMsg& reply) {
    using Reply = RespEquipSmeltingMsg;
    VGenInfo* general = player.general(request.genid());
    if (!general) return reply.set_status(Reply::FAILED_UID_ERR);
    VItem* piece = server::wornPiece(*general, request.equiptype());
    // Nothing worn and nothing to make of it both give a null recipe and the same answer.
    const COMBIND_EQUIP* recipe = piece ? server::tables().GetCombindEquipInfo(piece->itemid()) : nullptr;
    if (!recipe) return reply.set_status(Reply::FAILED_EQUIP_NOT_EXIST);
    if (player.role.level() < server::setting("Melting_open_grade")) {
        return reply.set_status(Reply::FAILED_LEVEL_LIMIT_NOT_OPEN);
    }
    // Looks at the whole recipe before anything is taken, so a shortage in its last entry leaves
    // the earlier materials in the bag. The counts come from the bag, while the piece itself is on
    // the general.
    for (const ItemCount& material : recipe->materials) {
        if (player.itemCount(material.itemId) < material.num)
            return reply.set_status(Reply::FAILED_MAT_NOT_ENOUGH);
    }
    if (!player.payCoin(recipe->data8)) return reply.set_status(Reply::FAILED_COIN_NOT_ENOUGH);
    // Made after the last refusal and before the first take. The smelted piece is not part of it
    // and reaches the game through geninfo.
    const std::map<int, VItem> before = player.bag;
    for (const ItemCount& material : recipe->materials) player.takeItem(material.itemId, material.num);
    // Only the ids are exchanged here; the strengthening level is not written.
    piece->set_itemid(recipe->data2);
    piece->mutable_equipment()->set_itemid(recipe->data2);
    server::refreshEquipment(*piece);
    Player::refreshValues(*general);
    for (const VItem& stack : player.changesSince(before)) *reply.add_vitems() = stack;
    reply.set_curcoin(player.role.coin());
    *reply.mutable_geninfo() = *general;
}

const Answers answers{strengthen, smelt};

// To stand at the forge without the way through the bag.
const Order wears{"wears", "GENERAL ITEM [LEVEL]: the general has this piece on",
                  [](std::istream& in) -> std::string {
                      VGenInfo* general = server::player().general(server::number(in));
                      const int id = server::number(in);
                      const VItemData* row = server::itemRow(id);
                      if (!general) throw std::runtime_error("no such general");
                      // An equipType of 0 marks an item that cannot be worn.
                      if (!row || row->equipType == 0) throw std::runtime_error("nothing to wear");
                      // The type decides the place: a piece of the same type is overwritten where
                      // it is, and only an empty place gets a new entry.
                      VItem* piece = server::wornPiece(*general, row->equipType);
                      if (!piece) piece = general->add_wearitemlist();
                      // Stays 1 if the order ends after the item.
                      int level = 1;
                      in >> level;
                      piece->set_itemid(id);
                      piece->set_num(1);
                      piece->mutable_equipment()->set_itemid(id);
                      piece->mutable_equipment()->set_stronglevel(level);
                      server::refreshEquipment(*piece);
                      Player::refreshValues(*general);
                      return "ok";
                  }};

}  // namespace
