// The lucky lottery and the stones. What was won is in the bag whether anybody still looks or not.
#include "activity/Gains.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "items/GameBagManager.h"
#include "items/RewardArrival.h"
#include "msg/KqMLotteryDraw.pb.h"
#include "msg/KqMStoneReward.pb.h"
#include "shop/lottery/NewAmazingStoneLayer.h"
#include "shop/lottery/NewAwardRecordLayer.h"
#include "shop/lottery/NewLuckyLottery.h"
#include "vo/KqVRole.pb.h"

namespace {

// Null while the screen is closed, so callers must test it and still do whatever does not need the
// screen.
NewLuckyLottery* openLottery() { return findScreen<NewLuckyLottery>(); }
void offerGold() {
    if (auto town = Town::getInstance()) town->OnPrivilegeTip();
}
// Takes the new total, not a change. Pass it a field that the reply really has, since an absent
// one reads as 0 and would empty the purse.
void setGold(int gold) { GamePlayer::GetPlayer()->GetRole()->set_gold(gold); }

// ---- The lucky lottery

class LotteryDrawInfoHandler : public HandlerOf<RespLotteryDrawInfoMsg> {
    // The screen asks for this again after a reconnect and when its count of draws starts afresh,
    // so the reply does not always answer the opening of the lottery.
    void handle(const RespLotteryDrawInfoMsg& reply) override {
        auto lottery = Town::open<NewLuckyLottery>();
        if (lottery) lottery->changeLuckyLotteryData(reply);
    }
};

// Stores come first and the show after them: the item goes to the bag, then the gold and the
// counters change, then the ring runs. A prize that went by mail changes gold and counters too,
// but gets a message instead of the ring.
class LotteryDrawHandler : public HandlerOf<RespLotteryDrawMsg> {
    void handle(const RespLotteryDrawMsg& reply) override {
        switch (reply.status()) {
            case RespLotteryDrawMsg::LOTTERY_DRAW_SUCC_TOBAG:
                GameBagManager::getIndance()->addItemToBag(reply.rewarditem(), false);
                drawn(reply);
                return showPrize(reply.rawardid());
            case RespLotteryDrawMsg::LOTTERY_DRAW_SUCC_TOEMAIL: GameApi::SendError(838); return drawn(reply);
            case RespLotteryDrawMsg::LOTTERY_DRAW_FAILED_TIMEFULL: return GameApi::SendError(812);
            case RespLotteryDrawMsg::LOTTERY_DRAW_FAILED_GOLD_NOTENOUGH: return offerGold();
            case RespLotteryDrawMsg::LOTTERY_DRAW_FAILED_UNKNOW: return GameApi::SendError(813);
        }
    }

    // Shared by both successes. The gold is stored even if the screen has been closed; the
    // counters are left alone then.
    static void drawn(const RespLotteryDrawMsg& reply) {
        if (reply.has_rolegold()) setGold(reply.rolegold());
        if (auto lottery = openLottery()) lottery->changeSurplusTimes(reply);
    }

    // The id is a key of the GetLucky table, not an item: data2 of its row is the item and data3
    // the count. An unknown id ends here without any show, though the item is already in the bag.
    static void showPrize(int id) {
        const auto& prizes = CLoadXml::GetXml()->GetLucky();
        const auto row = prizes.find(id);
        if (row == prizes.end()) return;
        const Reward prize{Reward::item, row->second.data2, row->second.data3};
        // The gain is told once either way: an open screen does it from endDraw when the ring has
        // stopped, a closed one leaves it to the line below.
        if (auto lottery = openLottery()) return lottery->showDraw(prize);
        GameApi::SendError(prize.gained());
    }
};

class ReceiveContinueHandler : public HandlerOf<RespReceiveContinueMsg> {
    void handle(const RespReceiveContinueMsg& reply) override {
        switch (reply.status()) {
            case RespReceiveContinueMsg::RECEIVE_SUCC_TOBAG:
                GameBagManager::getIndance()->addItemToBag(reply.rawarditem(), false);
                GameApi::SendError(1034);
                // Both successes count as an extra taken, so both must reach refreshProp; the
                // message is all that differs.
                [[fallthrough]];
            case RespReceiveContinueMsg::RECEIVE_SUCC_TOEMAIL:
                if (auto lottery = openLottery()) lottery->refreshProp(reply);
                return;
            case RespReceiveContinueMsg::RECEIVE_FAILED_NOT_DRAW: return GameApi::SendError(814);
            case RespReceiveContinueMsg::RECEIVE_FAILED_RECEIVED: LOG_INFO("Failed"); return;
            case RespReceiveContinueMsg::RECEIVE_FAILED_UNKNOW: return GameApi::SendError(813);
        }
    }
};

// Fills the history if it is still open; otherwise the list is dropped and has to be asked for
// again.
class LotteryDrawListHandler : public HandlerOf<RespLotteryListMsg> {
    void handle(const RespLotteryListMsg& reply) override {
        auto history = findScreen<NewAwardRecordLayer>();
        if (history) history->onInitAwardRecordDataView(reply);
    }
};

// ---- Stones

class StoneRewardShowHandler : public HandlerOf<RespStoneRewardShowMsg> {
    void handle(const RespStoneRewardShowMsg& reply) override {
        auto stones = findScreen<NewAmazingStoneLayer>();
        if (stones) stones->showLotteryResult(reply);
    }
};

// Stones cut open come as a list, since one request may cut five. The result is not drawn on the
// stone screen directly; that screen is asked to fetch its state anew.
class StoneRewardHandler : public HandlerOf<RespStoneRewardMsg> {
    void handle(const RespStoneRewardMsg& reply) override {
        // Stands before the switch, so that the gold is corrected whatever the status says.
        if (reply.has_curgold()) setGold(reply.curgold());
        switch (reply.status()) {
            case RespStoneRewardMsg::SUCC:
                for (const VItem& item : reply.vitem()) {
                    // What gains::put returns becomes the count of the reward, so it runs exactly
                    // once for each item, ahead of the message and the arrival that use that
                    // count.
                    const Reward stone{Reward::item, item.itemid(), gains::put(item)};
                    GameApi::SendError(597, stone.name());
                    RewardArrival::show(stone);
                }
                break;
            case RespStoneRewardMsg::SUCC_SEND_TO_MAIL: GameApi::SendError(598); break;
            case RespStoneRewardMsg::FAILED_GOLD_NOT_ENOUGH: offerGold(); break;
            case RespStoneRewardMsg::FAILED_UNKNOW_ERROR: GameApi::SendError(593); break;
        }
        // The winners and the free cuts have changed.
        if (findScreen<NewAmazingStoneLayer>()) {
            // Sent after failures too. The reply goes through StoneRewardShowHandler to
            // showLotteryResult, which sets the buttons, so no free cut is counted on this side.
            NewAmazingStoneLayer::sendStoneRewardShowReq();
        }
    }
};

}  // namespace

// The classes above are out of reach for other files and are named just here, so a new handler
// must be added to this list as well.
const Handlers<LotteryDrawInfoHandler, LotteryDrawHandler, ReceiveContinueHandler, LotteryDrawListHandler,
               StoneRewardShowHandler, StoneRewardHandler>
    lotteryHandlers;
