/*
 * Takes the server's answers about recharging, gift packs and the monthly card. Each handler first
 * brings the role's gold or level up to date and then tells the recharge screen, if it is open, so
 * that what is drawn rests on the new values. The role, the town's mark and the messages are
 * handled even without that screen. SendError carries good news as well as refusals, so a call to
 * it does not mean that something failed.
 */
#include "activity/Gains.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "core/TownMarks.h"
#include "engine/base/Log.h"
#include "items/RewardArrival.h"
#include "msg/KqMPushRoleVip.pb.h"
#include "shop/vip/NewGameVIP.h"
#include "social/FriendManager.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;

void setGold(int gold) { GamePlayer::GetPlayer()->GetRole()->set_gold(gold); }
NewGameVIP* openScreen() { return findScreen<NewGameVIP>(); }

class ShowRechargeInfoHandler : public HandlerOf<RespShowRechargeInfoMsg> {
    void handle(const RespShowRechargeInfoMsg& reply) override {
        if (auto recharging = Town::open<NewGameVIP>()) recharging->InitMsg(reply);
    }
};

class BuyVipSpreeItemHandler : public HandlerOf<RespBuyVipSpreeItemMsg> {
    void handle(const RespBuyVipSpreeItemMsg& reply) override {
        switch (reply.status()) {
            case RespBuyVipSpreeItemMsg::SUCC:
                if (reply.has_curgold()) setGold(reply.curgold());
                GameApi::SendError(1015);
                // The item is put among the role's goods as part of this call, and the result is
                // the count that is shown.
                RewardArrival::show({Reward::item, reply.vitem().itemid(), gains::put(reply.vitem())});
                // The screen is not told which pack was bought; it marks the one whose button was
                // tapped last.
                if (auto screen = openScreen()) screen->SetCurGiftHaveBuy();
                return;
            case RespBuyVipSpreeItemMsg::LACK_OF_GOLD:
                // Too little gold leads to the recharge offer and not to a mere message.
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case RespBuyVipSpreeItemMsg::HAD_BOUGHT_THE_ITEM: return GameApi::SendError(691);
            case RespBuyVipSpreeItemMsg::FAILED_UNKNOW_ERROR: return GameApi::SendError(systemError);
        }
    }
};

class GetMonthCardGoldHandler : public HandlerOf<RespGetMonthCardGoldMsg> {
    void handle(const RespGetMonthCardGoldMsg& reply) override {
        switch (reply.status()) {
            case RespGetMonthCardGoldMsg::SUCC:
                GameApi::SendError(1034);
                if (reply.has_curgold()) {
                    RewardArrival::show(
                        {Reward::gold, 0, reply.curgold() - GamePlayer::GetPlayer()->GetRole()->gold()});
                    setGold(reply.curgold());
                }
                // Cleared here and not just in the screen, since showMonthCard does nothing
                // without a cell for the card.
                TownMarks::getInstance()->setMainTipShow(MAIN_UI_PAY, false);
                if (auto screen = openScreen()) screen->RespGetMonthCard(reply.monthcardsurpluscangetday());
                return;
            case RespGetMonthCardGoldMsg::FAILED_UNKNOW_ERROR: return GameApi::SendError(systemError);
            case RespGetMonthCardGoldMsg::FAILED_DUE_MONTH_CARD: return GameApi::SendError(1069);
            case RespGetMonthCardGoldMsg::FAILED_TODAY_HAS_GOT: return GameApi::SendError(1070);
        }
    }
};

// A recharge has been credited, or an item gave gold.
class IHandler364 : public HandlerOf<RespPushRoleVipMsg> {
    void handle(const RespPushRoleVipMsg& push) override {
        LOG_INFO("364");
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        // The level is stored before the steps below, as the number of friends and the energy
        // offer are asked for anew under it.
        if (push.has_afterrechargeviplevel()) role->set_viplevel(push.afterrechargeviplevel());
        if (push.has_curgold()) role->set_gold(push.curgold());
        FriendManager::getFriendManager()->updateMaxFriendNum();
        // An open recharge screen is closed, not redrawn; its lists still show the state before
        // this push.
        if (auto screen = openScreen()) screen->OnClose();
        // What it offers depends on the VIP level.
        if (GamePlayer::GetPlayer()->GetRegisterLayer("NewEnargyErrorLayer")) {
            GameApi::SendMsg("ReqBuyEnergyInfo");
        }
        const int before = push.beforerechargeviplevel(), after = push.afterrechargeviplevel();
        // The box opens for a real rise, from 3 to 5 for instance, and gets both levels. Gold
        // without a new level skips it.
        if (auto town = Town::getInstance(); town && after > before) {
            town->popUpVipLevelBox(before, after);
        }
        // A recharge names the money paid and the gold gained; for any other status the gold alone
        // is told.
        if (push.status() == RespPushRoleVipMsg::RECHARGE) {
            GameApi::SendError(1063, itostr(push.consumermb()), itostr(push.gaingold()));
        } else {
            GameApi::SendError(1066, itostr(push.gaingold()));
        }
    }
};

}  // namespace

const Handlers<ShowRechargeInfoHandler, BuyVipSpreeItemHandler, GetMonthCardGoldHandler, IHandler364>
    vipHandlers;
