// Sweeps, attempts and their purchase. The battles themselves are in battle/CampaignBattleHandlers.cpp.
#include "battle/campaign/NewGameSweep.h"
#include "battle/FinalCampaignLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "items/GameBagManager.h"
#include "msg/KqMBuyEpicHurdle.pb.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMOpenEpic.pb.h"
#include "msg/KqMZanDor.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;

// Null when the map is not open. Replies can arrive after it was closed, so the handlers test this
// before they use it.
FinalCampaignLayer* map() { return findScreen<FinalCampaignLayer>(); }

// Answers requestSweep. Most refusals are just told, but a full bag and missing tickets open a
// question on the map, and agreeing to it sends the sweep again.
class HurdleRaidHandler : public HandlerOf<RespRaidHurdleMsg> {
    void handle(const RespRaidHurdleMsg& reply) override {
        using Reply = RespRaidHurdleMsg;
        LOG_INFO("HurdleRaidHandler::ParseMsg");
        // Past this line the cases and show() can use map() without testing it.
        if (!map() || !reply.has_status()) return;
        switch (reply.status()) {
            case Reply::SUCC: return show(reply);
            case Reply::NOT_WIN_ERR: return GameApi::SendError(816);
            case Reply::VIP_LEVEL_LIMIT: return map()->vipLimitTip();
            case Reply::NOT_VIP_ERR: return GameApi::SendError(821);
            case Reply::HURDLE_ID_ERR: return GameApi::SendError(818);
            case Reply::RAID_CD_LIMIT_ERR: return GameApi::SendError(819);
            case Reply::NO_BATTLE_SOLDIER_ERR: return GameApi::SendError(820);
            case Reply::ENERGY_LIMIT_ERR: return GameApi::SendError(817);
            case Reply::BAG_NOT_ENOUGH_ERR: return map()->addBagTip();
            case Reply::RAID_FAILED_BOOK_NOT_ENOUGH: return map()->addYuanBaoSweepTip();
            case Reply::RAID_FAILED_RAID_FULL:
                return GameApi::SendError("RespRaidHurdleMsg_Status_RAID_FAILED_RAID_FULL");
            case Reply::RAID_FAILED_UNKNOW:
                return GameApi::SendError("RespRaidHurdleMsg_Status_RAID_FAILED_UNKNOW");
            case Reply::RAID_FAILED_GOLD_NOT_ENOUGH: return GameApi::SendError(1232);
            case Reply::RAID_FAILED_MODE_ERROR: return GameApi::SendError(tryAgain);
        }
    }

    static void show(const RespRaidHurdleMsg& reply) {
        // An older result still on the screen goes first, so that two never lie on each other.
        if (auto last = GamePlayer::GetPlayer()->GetRegisterLayer("NewGameSweep")) last->removeFromParent();
        // Comes before the count of battles and before NewGameSweep::create(), which gets no
        // arguments.
        NewGameSweepData::getInstance()->setMsgDataEnd(reply);
        // A new level tells what was there before; the map sets it right with its next state.
        const auto battles = static_cast<int>(NewGameSweepData::getInstance()->sweeps.size());
        // From the energy of one battle to that of the sweep: 6 a battle and 10 battles make 60.
        GamePlayer::GetPlayer()->m_iSelectedStageEnergy *= battles;
        // Last, because these are totals.
        GameBagManager* bag = GameBagManager::getIndance();
        for (const VItem& item : reply.vitem()) {
            // A total of 0 means that the item is used up, so its place in the bag is emptied
            // instead of filled.
            if (item.num() < 1) {
                bag->setItemNumToBag(item.pos(), 0, bag->isMaterial(item.itemid()));
            } else {
                bag->addItemToBag(item, false);
            }
        }
        map()->addChild(NewGameSweep::create(), 100);
        // The reply to this brings the new attempts and tickets, and through showActions also the
        // energy of a single battle again.
        map()->refreshSweepShow();
        Town::refreshRoutines();
    }
};

// Answers refreshSweepShow. Both failures are only logged, and the map keeps the counts it shows.
class OpenHurdleTypeHandler : public HandlerOf<RespOpenEpicMsg> {
    void handle(const RespOpenEpicMsg& reply) override {
        switch (reply.has_status() ? reply.status() : 0) {
            case RespOpenEpicMsg::OPEN_SUCC:
                if (map()) map()->setSweepDataEpic(reply);
                return;
            case RespOpenEpicMsg::OPEN_FAILED_PER_NOPASS:
                return LOG_INFO("RespOpenEpicMsg_Status_OPEN_FAILED_PER_NOPASS");
            case RespOpenEpicMsg::OPEN_FAILED_UNKNOW:
                return LOG_INFO("RespOpenEpicMsg_Status_OPEN_FAILED_UNKNOW");
        }
    }
};

// First of two steps of a purchase: OnBuy asks whether it is possible, and only success opens the
// question. Agreeing to that sends the request which BuyEpicHurdleCountHandler answers.
class BuyEpicHurdleCheckHandler : public HandlerOf<RespBuyEpicHurdleCheckMsp> {
    void handle(const RespBuyEpicHurdleCheckMsp& reply) override {
        using Reply = RespBuyEpicHurdleCheckMsp;
        constexpr int lastLevelToRaise = 11;
        const int vipLevel = GamePlayer::GetPlayer()->GetRole()->viplevel();
        switch (reply.has_status() ? reply.status() : 0) {
            case Reply::CHECK_SUCC:
                if (map()) map()->addBuyEpicTip();
                return;
            case Reply::BUY_FAILED_NOT_VIP: return GameApi::SendError(1225);
            case Reply::BUY_FAILED_COUNT_FULL:
                // The text depends on the VIP level: up to 11 it is 1226, from 12 on 1230.
                return GameApi::SendError(vipLevel > lastLevelToRaise ? 1230 : 1226);
            case Reply::BUY_FAILED_GOLD_NOTNULL: return GameApi::SendError(1227);
            case Reply::UNKNOW_ERROR: return GameApi::SendError(tryAgain);
        }
    }
};

// Second step, after the player has agreed. Any status but success gives the same general refusal.
class BuyEpicHurdleCountHandler : public HandlerOf<RespBuyEpicHurdleMsp> {
    void handle(const RespBuyEpicHurdleMsp& reply) override {
        if (!reply.has_status()) return;
        if (reply.status() != RespBuyEpicHurdleMsp::BUY_SUCC) return GameApi::SendError(tryAgain);
        // The server sends the gold that is left, not the price, so it replaces the old figure. It
        // is taken over even if the map has been closed; only the new attempt needs the map.
        if (reply.has_surplusmoney()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.surplusmoney());
        if (map()) map()->setBuyEpicSuccess();
    }
};

// What the server once worked out itself is fought on the screen now.
class HurdleBattleHandler : public HandlerOf<RespBattleHurdleMsg> {
    void handle(const RespBattleHurdleMsg&) override {}
};

// Brings tickets and attempts without naming a stage; the map applies them to the one chosen at
// that moment.
class EnterBattleInfoHandler : public HandlerOf<RespZanDorReadyInfoMsg> {
    void handle(const RespZanDorReadyInfoMsg& reply) override {
        if (map()) map()->setSweepData(reply.sweepbook(), reply.surplustime());
    }
};

class OpenZandrInfoHandler : public HandlerOf<RespZandorInfoMsg> {
    void handle(const RespZandorInfoMsg&) override {}
};

}  // namespace

// The handler classes are local to this file and used nowhere else in it, so a new one has no
// effect until it is added to this list.
const Handlers<HurdleRaidHandler, OpenHurdleTypeHandler, BuyEpicHurdleCheckHandler, BuyEpicHurdleCountHandler,
               HurdleBattleHandler, EnterBattleInfoHandler, OpenZandrInfoHandler>
    campaignHandlers;
