// The forge: worn equipment is strengthened and smelted.
#include "Feature.h"
#include "msg/KqMAdvanced.pb.h"
#include "msg/KqMEquipStrengthen.pb.h"
#include "data/ItemRows.h"

namespace {

void strengthen(Player& player, const ReqGenEquipStrengthenMsg& request, RespGenEquipStrengthenMsg& reply) {
    using Reply = RespGenEquipStrengthenMsg;
    auto general = player.generals.find(request.genid());
    if (general == player.generals.end()) return reply.set_status(Reply::UID_ERR);
    VItem* piece = server::wornPiece(general->second, request.equptype());
    if (!piece) return reply.set_status(Reply::EQUIP_NOT_EXIST_ERR);
    if (player.role.level() < server::setting("Strengthen_the_open_grade")) {
        return reply.set_status(Reply::LEVEL_LIMIT_NOT_OPEN);
    }
    const int from = piece->equipment().stronglevel(), to = from + request.strengthentimes();
    if (to <= from || to > server::itemRow(piece->itemid())->maxStrongLevel) {
        return reply.set_status(Reply::CAN_STRENGTHEN_NOT_ENOUGH_ERR);
    }
    if (to > player.role.level()) return reply.set_status(Reply::LEVEL_LIMIT_ERR);
    int cost = 0;
    for (int level = from + 1; level <= to; ++level) cost += server::tables().GetEquipStrongMoney(level);
    if (!player.payCoin(cost)) return reply.set_status(Reply::NOTENOUGH_MONEY_ERR);
    piece->mutable_equipment()->set_stronglevel(to);
    server::refreshEquipment(*piece);
    Player::refreshValues(general->second);
    reply.set_rolecoin(player.role.coin());
    *reply.mutable_geninfo() = general->second;
}

void smelt(Player& player, const ReqEquipSmeltingMsg& request, RespEquipSmeltingMsg& reply) {
    using Reply = RespEquipSmeltingMsg;
    auto general = player.generals.find(request.genid());
    if (general == player.generals.end()) return reply.set_status(Reply::FAILED_UID_ERR);
    VItem* piece = server::wornPiece(general->second, request.equiptype());
    const COMBIND_EQUIP* recipe = piece ? server::tables().GetCombindEquipInfo(piece->itemid()) : nullptr;
    if (!recipe) return reply.set_status(Reply::FAILED_EQUIP_NOT_EXIST);
    if (player.role.level() < server::setting("Melting_open_grade")) {
        return reply.set_status(Reply::FAILED_LEVEL_LIMIT_NOT_OPEN);
    }
    for (const ItemCount& material : recipe->materials) {
        if (player.itemCount(material.itemId) < material.num)
            return reply.set_status(Reply::FAILED_MAT_NOT_ENOUGH);
    }
    if (!player.payCoin(recipe->data8)) return reply.set_status(Reply::FAILED_COIN_NOT_ENOUGH);
    const std::map<int, VItem> before = player.bag;
    for (const ItemCount& material : recipe->materials) player.takeItem(material.itemId, material.num);
    piece->set_itemid(recipe->data2);
    piece->mutable_equipment()->set_itemid(recipe->data2);
    server::refreshEquipment(*piece);
    Player::refreshValues(general->second);
    for (const VItem& stack : player.changesSince(before)) *reply.add_vitems() = stack;
    reply.set_curcoin(player.role.coin());
    *reply.mutable_geninfo() = general->second;
}

const Answers answers{strengthen, smelt};

// To stand at the forge without the way through the bag.
const Order wears{"wears", "GENERAL ITEM [LEVEL]: the general has this piece on",
                  [](std::istream& in) -> std::string {
                      auto general = server::player().generals.find(server::number(in));
                      const int id = server::number(in);
                      const VItemData* row = server::itemRow(id);
                      if (general == server::player().generals.end())
                          throw std::runtime_error("no such general");
                      if (!row || row->equipType == 0) throw std::runtime_error("nothing to wear");
                      VItem* piece = server::wornPiece(general->second, row->equipType);
                      if (!piece) piece = general->second.add_wearitemlist();
                      int level = 1;
                      in >> level;
                      piece->set_itemid(id);
                      piece->set_num(1);
                      piece->mutable_equipment()->set_itemid(id);
                      piece->mutable_equipment()->set_stronglevel(level);
                      server::refreshEquipment(*piece);
                      Player::refreshValues(general->second);
                      return "ok";
                  }};

}  // namespace
