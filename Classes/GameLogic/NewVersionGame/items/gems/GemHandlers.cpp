// Replies about gems in worn equipment: set into a hole, taken out again, and a new hole. A reply without a
// status is no success.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "generals/GeneralManager.h"
#include "generals/WornEquipment.h"
#include "items/GameBagManager.h"
#include "items/gems/Gems.h"
#include "msg/KqMEquipGemSet.pb.h"
#include "msg/KqMEquipHoles.pb.h"
#include "msg/KqMGenEquipGemUnSetMsg.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace {

GameBagManager& bag() { return *GameBagManager::getIndance(); }

template <class Reply>
void keepGeneral(const Reply& reply) {
    if (!reply.has_geninfo()) return;
    GeneralManager::getInstance()->SetSimpleGen(GeneralManager::genInforToSimpleGen(reply.geninfo()));
}

void keepDrilled(const ReqGenEquipHolesMsg& request, const VItem& piece) {
    const VSimpleGen* known = GeneralManager::getInstance()->GetSimpleGen(request.genid());
    if (!known) return;
    VSimpleGen general = *known;
    const VItem* worn = worn::inSlot(general, request.equptype());
    for (VItem& each : *general.mutable_wearitemlist()) {
        if (&each == worn && each.itemid() == piece.itemid()) each = piece;
    }
    GeneralManager::getInstance()->SetSimpleGen(general);
}

class GenEquipGemSetHandler : public HandlerOf<RespGenEquipGemSetMsg> {
    void handle(const RespGenEquipGemSetMsg& reply) override {
        using Reply = RespGenEquipGemSetMsg;
        if (!reply.has_status()) return;
        switch (reply.status()) {
            case Reply::SUCC:
                bag().removeItemToBag(reply.gembagpos(), 1, false);
                keepGeneral(reply);
                return GameApi::SendError(1118);
            case Reply::EQUP_NOT_EXIST: return GameApi::SendError(1113);
            case Reply::GEM_POS_ERR: return GameApi::SendError(1114);
            case Reply::SAME_GEM_TYPE_ERR: return GameApi::SendError(1115);
            case Reply::NOT_ENOUGH_HOLE_ERR: return GameApi::SendError(1116);
            case Reply::GENID_ERR: return GameApi::SendError(1117);
        }
    }
};

class GenEquipGemUnSetHandler : public HandlerOf<RespGenEquipGemUnSetMsg> {
    void handle(const RespGenEquipGemUnSetMsg& reply) override {
        using Reply = RespGenEquipGemUnSetMsg;
        if (!reply.has_status()) return;
        switch (reply.status()) {
            case Reply::SUCC:
                if (reply.has_rolecoin()) GamePlayer::GetPlayer()->GetRole()->set_coin(reply.rolecoin());
                bag().addItemToBag(reply.gemitem(), false);
                keepGeneral(reply);
                return GameApi::SendError(1128);
            case Reply::EQUP_NOT_EXIST: return GameApi::SendError(1119);
            case Reply::GENID_ERR: return GameApi::SendError(1121);
            case Reply::GEM_ITEM_ID_ERR: return GameApi::SendError(1120);
            case Reply::BAG_FULL_ERR: return GameApi::SendError(1122);
            case Reply::NOT_ENOUGH_COIN:
                if (auto town = Town::getInstance()) town->OnTreasure();
                return;
        }
    }
};

class GenEquipHolesHandler : public HandlerOf<RespGenEquipHolesMsg> {
    void handle(const RespGenEquipHolesMsg& reply) override {
        using Reply = RespGenEquipHolesMsg;
        if (!reply.has_status()) return;
        switch (reply.status()) {
            case Reply::SUCC:
                if (reply.has_rolegold()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.rolegold());
                keepDrilled(asked<ReqGenEquipHolesMsg>(), reply.genitem());
                return GameApi::SendError(1108);
            case Reply::EQUIP_NOT_EXSIT: return GameApi::SendError(1112);
            case Reply::HOLES_MAX_LIMIT: return GameApi::SendError(1109);
            case Reply::GOLD_NOT_ENOUGH:
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case Reply::GENID_ERR: return GameApi::SendError(1111);
        }
    }
};

}  // namespace

void gems::ReqHole(int generalId, int slot) {
    ReqGenEquipHolesMsg request;
    request.set_genid(generalId);
    request.set_equptype(static_cast<EEqupType>(slot));
    GameApi::SendMsg(request);
}

void gems::ReqGemSet(int generalId, int slot, int bagPosition) {
    ReqGenEquipGemSetMsg request;
    request.set_genid(generalId);
    request.set_equptype(static_cast<EEqupType>(slot));
    request.set_gembagpos(bagPosition);
    GameApi::SendMsg(request);
}

void gems::ReqGemUnSet(int generalId, int slot, int gemItemId) {
    ReqGenEquipGemUnSetMsg request;
    request.set_genid(generalId);
    request.set_equptype(static_cast<EEqupType>(slot));
    request.set_gemitemid(gemItemId);
    GameApi::SendMsg(request);
}

bool gems::awaitsReply() {
    return GameApi::awaitsReply("ReqGenEquipHolesMsg") || GameApi::awaitsReply("ReqGenEquipGemSetMsg") ||
           GameApi::awaitsReply("ReqGenEquipGemUnSetMsg");
}

const Handlers<GenEquipGemSetHandler, GenEquipGemUnSetHandler, GenEquipHolesHandler> gemHandlers;
