// Replies of the forge. What the server has done goes into the stores at once; the open forge shows it.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "generals/GeneralManager.h"
#include "items/combine/NewCombindLayer.h"
#include "items/forge/NewForgeLayer.h"
#include "items/forge/NewStrongPanel.h"
#include "items/GameBagManager.h"
#include "msg/KqMAdvanced.pb.h"
#include "msg/KqMEquipStrengthen.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace {

void offerCoin() {
    // Without a town there is nowhere to make the offer, and the call passes silently.
    if (auto town = Town::getInstance()) town->OnTreasureTip();
}

template <class Reply>
void keepGeneral(const Reply& reply) {
    // A reply without the general leaves the stored one as it was.
    if (!reply.has_geninfo()) return;
    GeneralManager::getInstance()->SetSimpleGen(GeneralManager::genInforToSimpleGen(reply.geninfo()));
}

// The purse and the general are stored before the panel is told, because RespStrong() reads the
// stronger piece from the store and subtracts the value that the panel showed last. With 120 on
// show and 135 in the reply, it announces a gain of 15.
class GenEquipStrengthenHandler : public HandlerOf<RespGenEquipStrengthenMsg> {
    void handle(const RespGenEquipStrengthenMsg& reply) override {
        using Reply = RespGenEquipStrengthenMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                if (reply.has_rolecoin()) GamePlayer::GetPlayer()->GetRole()->set_coin(reply.rolecoin());
                keepGeneral(reply);
                // SendError also carries good news: this number goes out on success.
                GameApi::SendError(1104);
                // The request can also come from the large forge. No small panel is open then, and
                // that forge redraws itself when it sees the stores change.
                if (auto panel = findScreen<NewStrongPanel>()) panel->RespStrong();
                return;
            case Reply::EQUIP_NOT_EXIST_ERR: return GameApi::SendError(1105);
            case Reply::NOTENOUGH_MONEY_ERR: return offerCoin();
            case Reply::LEVEL_LIMIT_ERR: return GameApi::SendError(1103);
            case Reply::UID_ERR: return GameApi::SendError(1107);
            case Reply::LIMIT_ERR: return GameApi::SendError(1129);
            case Reply::LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(1337);
            // These two end without a word to the player, and the stores stay untouched.
            case Reply::CAN_STRENGTHEN_NOT_ENOUGH_ERR:
            case Reply::UNKNOWN_ERR: return;
        }
    }
};

// Two failures have an answer of their own, and any other status but success is dropped before a
// store is touched. After success the purse, the used materials and the general go in first, since
// the forge reads the smelted piece back from the store to tell what was gained.
class GenEquipSmeltingHandler : public HandlerOf<RespEquipSmeltingMsg> {
    void handle(const RespEquipSmeltingMsg& reply) override {
        using Reply = RespEquipSmeltingMsg;
        if (reply.status() == Reply::FAILED_COIN_NOT_ENOUGH) return offerCoin();
        if (reply.status() == Reply::FAILED_MAT_NOT_ENOUGH) return GameApi::SendError(1126);
        if (reply.status() != Reply::SUCC) return;
        if (reply.has_curcoin()) GamePlayer::GetPlayer()->GetRole()->set_coin(reply.curcoin());
        // The stacks come with a bag position and a number, and no id is looked at here, unlike in
        // keepCombined().
        for (const VItem& stack : reply.vitems()) {
            GameBagManager::getIndance()->setItemNumToBag(stack.pos(), stack.num(), true);
        }
        keepGeneral(reply);
        // This has to come before the forge's next redraw, which would replace the old value that
        // the gain is measured from.
        if (auto forge = findScreen<NewForgeLayer>()) forge->RespCombindEquip();
    }
};

// What combining has changed in the bag, and the purse. Gives the screen that shows it, when it is open.
template <class Reply>
NewCombindLayer* keepCombined(const Reply& reply) {
    GameBagManager& bag = *GameBagManager::getIndance();
    if (reply.has_rolecoin()) GamePlayer::GetPlayer()->GetRole()->set_coin(reply.rolecoin());
    // What was made may be the first of its kind, and what was used up comes without its id.
    for (const VItem& stack : reply.itemlist()) {
        // The presence of an id picks the path: a stack with one is handed over whole, a stack
        // without one can be found by its position alone.
        if (stack.has_itemid()) {
            bag.addItemToBag(stack, false);
        } else {
            bag.setItemNumToBag(stack.pos(), stack.num(), false);
        }
    }
    // The lookup comes last, so the bag and the purse are up to date before a caller touches the
    // screen, and they are updated even when it is closed.
    return findScreen<NewCombindLayer>();
}

// Shares keepCombined() with the equipment handler below. The two differ in their status names and
// in the method that the open screen is given: this one ends in RespCombindGemTool(), the other in
// RespCombindEquip().
class ItemAdvancedHandler : public HandlerOf<RespItemAdvancedMsg> {
    void handle(const RespItemAdvancedMsg& reply) override {
        using Reply = RespItemAdvancedMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                if (auto screen = keepCombined(reply)) screen->RespCombindGemTool();
                return;
            case Reply::NOT_EXIST_ITEM_ID: return GameApi::SendError(1131);
            case Reply::NOT_ENOUGH: return GameApi::SendError(1126);
            case Reply::ADVANCED_ERR: return GameApi::SendError(1132);
            case Reply::BAG_FULL_ERR: return GameApi::SendError(1133);
            // Lack of coin leads to the offer of coin, where the other failures get a message.
            case Reply::NOT_ENOUGH_MONEY_ERR: return offerCoin();
        }
    }
};

// Has one failure more than the item handler, a level limit. The remaining failures use the same
// message numbers as there.
class EquipmentAdvancedHandler : public HandlerOf<RespEquipmentAdvancedMsg> {
    void handle(const RespEquipmentAdvancedMsg& reply) override {
        using Reply = RespEquipmentAdvancedMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                if (auto screen = keepCombined(reply)) screen->RespCombindEquip();
                return;
            case Reply::NOT_EXIST_ITEM_ID_ERR: return GameApi::SendError(1131);
            case Reply::MAT_NOT_ENOUGH_ERR: return GameApi::SendError(1126);
            case Reply::NOT_ENOUGH_MONEY_ERR: return offerCoin();
            case Reply::BAG_FULL_ERR: return GameApi::SendError(1133);
            case Reply::LEVEL_LIMIT_ERR: return GameApi::SendError(1130);
        }
    }
};

}  // namespace

// The handler classes are local to this file, so this list is the one place that can name them. A
// new handler has to be added here as well.
const Handlers<GenEquipStrengthenHandler, GenEquipSmeltingHandler, ItemAdvancedHandler,
               EquipmentAdvancedHandler>
    forgeHandlers;
