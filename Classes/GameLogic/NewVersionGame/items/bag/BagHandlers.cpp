// Replies about the stock. What the server has done goes into the stores at once, whatever has become of the
// screen that asked; an open screen only shows it.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "data/ShopRows.h"
#include "generals/GeneralManager.h"
#include "items/bag/ItemUse.h"
#include "items/bag/NewBackpackGenUser.h"
#include "items/bag/NewBackpackLayer.h"
#include "items/bag/NewBackpackPrompt.h"
#include "items/GameBagManager.h"
#include "items/RewardArrival.h"
#include "msg/KqMAddBagGird.pb.h"
#include "msg/KqMItemOpenGift.pb.h"
#include "msg/KqMItemSell.pb.h"
#include "msg/KqMItemSortBag.pb.h"
#include "msg/KqMItemUseSpecial.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace {

GameBagManager& stock() { return *GameBagManager::getIndance(); }
VRole& role() { return *GamePlayer::GetPlayer()->GetRole(); }
NewBackpackLayer* bagScreen() { return findScreen<NewBackpackLayer>(); }

void closePrompt() {
    if (auto prompt = findScreen<NewBackpackPrompt>()) prompt->OnClose();
}

class SellItemHandler : public HandlerOf<RespItemSellMsg> {
    void handle(const RespItemSellMsg& reply) override {
        switch (reply.status()) {
            case RespItemSellMsg::SUCC:
                GameApi::SendError(99, reply.total());
                // Coins and gold come as new totals, so they replace the old ones and are left
                // alone where the reply lacks them.
                if (reply.has_coin()) role().set_coin(reply.coin());
                if (reply.has_gold()) role().set_gold(reply.gold());
                return takeSold(reply);
            case RespItemSellMsg::CONT_TRADE_ERR: return GameApi::SendError(46);
            case RespItemSellMsg::NOT_EXIST: return GameApi::SendError(47);
            case RespItemSellMsg::NOT_ENOUGH: return GameApi::SendError(44);
            case RespItemSellMsg::UNKNOWN_ERR: return;
        }
    }

    // What the player has said counts, where he was asked; the number left is that of a sale without
    // questions.
    static void takeSold(const RespItemSellMsg& reply) {
        const bool material = reply.bagtype() == 2;
        auto prompt = findScreen<NewBackpackPrompt>();
        // Relies on the bag screen being open whenever the prompt is.
        const VItem* asked = prompt ? bagScreen()->chosenStack() : nullptr;
        // The prompt counts only if it is about the very stack that was sold, in the same bag; by
        // now the player may have chosen another, whose number has nothing to do with this sale.
        if (asked && asked->pos() == reply.pos() && bagScreen()->showsMaterials() == material) {
            // With 10 in the stack and 4 entered, 6 remain. The number has to be read before the
            // prompt closes.
            stock().removeItemToBag(reply.pos(), prompt->GetInputNum(), material);
            prompt->OnClose();
        } else {
            stock().setItemNumToBag(reply.pos(), reply.num(), material);
        }
    }
};

class ItemSortBagHandler : public HandlerOf<RespItemSortBagMsg> {
    void handle(const RespItemSortBagMsg& reply) override {
        // The reply brings the whole bag in its new order. Without clearing first, stacks would
        // stay behind at places that are now empty. The screen is told last, when everything lies
        // where it belongs.
        stock().removeAllItemToBag();
        for (const VItem& stack : reply.itemlist()) stock().addItemToBag(stack, false);
        if (auto screen = bagScreen()) screen->ItemSortBagReqCalledBack();
    }
};

class OpenGiftHandler : public HandlerOf<RespItemOpenGiftMsg> {
    void handle(const RespItemOpenGiftMsg& reply) override {
        switch (reply.status()) {
            case RespItemOpenGiftMsg::SUCC:
                GameApi::SendError(98);
                // The stores are filled before the prompt closes and the screen is told, so the
                // screen finds the contents already in the bag.
                takeOut(reply);
                closePrompt();
                if (auto screen = bagScreen()) screen->OpenGiftReqCalledBack();
                return;
            case RespItemOpenGiftMsg::IS_NOT_GIFT: return GameApi::SendError("Is Not Gift!");
            case RespItemOpenGiftMsg::NOT_ENOUGH_POS_ERROR: return GameApi::SendError(160);
            case RespItemOpenGiftMsg::ROLE_LESS_LEVEL_ERROR: return GameApi::SendError(332);
        }
    }

    static void takeOut(const RespItemOpenGiftMsg& reply) {
        for (const VItem& stack : reply.itemlist()) {
            // The inner call does the storing, and what it returns is shown as the number won. It
            // runs before show can turn the reward away, so a thing without a picture still
            // reaches the bag.
            RewardArrival::show({Reward::item, stack.itemid(), stock().addItemToBag(stack, false)});
        }
        GeneralManager* generals = GeneralManager::getInstance();
        for (const VGenSoul& soul : reply.vgensoul()) {
            // Souls come as a new total, so the gain is the difference, and the old number has to
            // be read before the store takes the new one: 12 before and 20 now show as 8. No gain
            // shows nothing.
            const int had = generals->soulCount(soul.genid());
            RewardArrival::show({Reward::souls, soul.genid(), soul.num() - had});
            generals->SetGenSoul(soul);
        }
    }
};

class UseItemHandler : public HandlerOf<RespItemSpecialUseMsg> {
    void handle(const RespItemSpecialUseMsg& reply) override {
        using Reply = RespItemSpecialUseMsg;
        switch (reply.status()) {
            case Reply::SUCC: return take(reply);
            case Reply::CONT_USE_ERR: return GameApi::SendError(42);
            case Reply::NOT_EXIST: return GameApi::SendError(43);
            case Reply::NOT_ENOUGH: return GameApi::SendError(44);
            case Reply::ROLE_LESS_LEVEL_ERROR: return GameApi::SendError(45);
            case Reply::USE_NUM_LIMIT_ERR: return GameApi::SendError(1086);
            case Reply::NUM_ERR: return GameApi::SendError(1087);
            case Reply::UID_ERR: return GameApi::SendError(1088);
            case Reply::NO_GUILD: return GameApi::SendError(1089);
        }
    }

    // Works in a fixed order: the stack, then copies of the old values, then the stores, and only
    // then the message, which compares old with new. The prompt and the picker of generals come
    // last.
    static void take(const RespItemSpecialUseMsg& reply) {
        const ItemInUse used = itemInUse();
        const VItem* stack = stock().getOneItemToBag(used.position, false);
        // The reply doesn't name its stack, so the remembered use has to. After a sort something
        // else may lie at that place; the item id is compared so that another stack doesn't get
        // this number.
        if (reply.has_num() && stack && stack->itemid() == used.itemId) {
            stock().setItemNumToBag(used.position, reply.num(), false);
        }
        // A copy, not a reference, because the role itself is replaced in the next line and the
        // message needs the values from before.
        const VRole before = role();
        if (reply.has_role()) GamePlayer::GetPlayer()->SetRole(reply.role());
        GeneralManager& generals = *GeneralManager::getInstance();
        // Has to be reckoned before the new total is stored below, or the gain would always be 0.
        const int souls = reply.gensoul().num() - generals.soulCount(reply.gensoul().genid());
        // Id 0 is what an absent message yields, so there is nothing to store then.
        if (reply.gensoul().genid() != 0) generals.SetGenSoul(reply.gensoul());
        if (reply.has_geninfo()) generals.SetSimpleGen(GeneralManager::genInforToSimpleGen(reply.geninfo()));
        if (const VItemData* item = stock().getOneVItemData(used.itemId)) tell(*item, reply, before, souls);
        closePrompt();
        // The picker counts one more for this general; it ignores an id for which it has no cell.
        if (auto picker = findScreen<NewBackpackGenUser>()) {
            picker->updateGenExpPrompt(reply.geninfo().genid());
        }
    }

    static void tell(const VItemData& item, const RespItemSpecialUseMsg& reply, const VRole& before,
                     int souls) {
        // The item's worth times the number used: three uses of an item worth 50 make 150.
        const int amount = item.data12 * reply.usenum();
        // Use types 1, 4 and 11 tell this reckoned amount. Types 3, 5 and 9 tell what the role has
        // really gained, so 1000 coins before and 1600 now give 600. Use types without a case here
        // pass without a message.
        switch (item.useType) {
            case 1: return GameApi::SendError(1078, amount);
            case 3: return GameApi::SendError(1079, role().coin() - before.coin());
            case 4: return GameApi::SendError(1080, amount);
            case 5: return GameApi::SendError(1081, role().gold() - before.gold());
            case 6: {
                const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(reply.gensoul().genid());
                // The message needs the general's text from the table, so without a row nothing is
                // said.
                if (general) GameApi::SendError(1082, general->data2, souls);
                return;
            }
            case 9: return GameApi::SendError(1083, role().energy() - before.energy());
            case 11:
                // The guild contribution is a total and is set only if the reply has it; the
                // message tells the amount of this use all the same.
                if (reply.has_curexploit())
                    GamePlayer::GetPlayer()->GetGuild()->set_contribute(reply.curexploit());
                return GameApi::SendError(1085, amount);
        }
    }
};

class AddBagGirdHandler : public HandlerOf<RespAddBagGirdMsg> {
    void handle(const RespAddBagGirdMsg& reply) override {
        switch (reply.status()) {
            case RespAddBagGirdMsg::BUYGIRD_SUCC: return take(reply);
            case RespAddBagGirdMsg::BUYGIRD_FAILED_MONEY_NOT_ENOUGH:
                // Lack of money leads to the town's own tip instead of a message, and to nothing
                // where there is no town.
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case RespAddBagGirdMsg::BUYGIRD_FRILED_REACHED_GIRD_MAX: return GameApi::SendError(129);
            case RespAddBagGirdMsg::BUYGIRD_FAILED_UNKNOW_ERROR: return GameApi::SendError(236);
            case RespAddBagGirdMsg::BUYGIRD_REACHED_MAX_ADD_BAG_TIMES: {
                // The message names a number from the row of the player's VIP level, or 0 if that
                // level has no row.
                const VIP_Level* vip = CLoadXml::GetXml()->GetVipLevel(role().viplevel());
                return GameApi::SendError(555, vip ? vip->data28 : 0);
            }
        }
    }

    static void take(const RespAddBagGirdMsg& reply) {
        GameApi::SendError(511);
        // Has to be read before the new number is set. With 30 open cells the positions 1 to 30
        // were open, so 30, counted from 0, is the first new one.
        const int firstNewCell = stock().getOpenBagPosNum();
        if (reply.has_num()) stock().setOpenBagPosNum(reply.num());
        if (reply.has_surplusmoney()) role().set_gold(reply.surplusmoney());
        if (auto screen = bagScreen()) screen->AddBagGirdMsgCalledBack(firstNewCell);
    }
};

}  // namespace

const Handlers<SellItemHandler, ItemSortBagHandler, OpenGiftHandler, UseItemHandler, AddBagGirdHandler>
    bagHandlers;
