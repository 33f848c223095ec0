/*
 * Answers the server's replies about the beasts, from the altar with its difficulties, extra
 * battles and exchange to the stages with their battles, sweeps and rewards. The remaining battles
 * and buys and the last result are kept in the shared NewFourMatrixEachData, which is written
 * first so that the screens can then be told to update. A battle takes two replies: the check
 * starts it and a later one shows its result. Screens are looked up for each reply and passed over
 * when closed, while items go into the bag regardless.
 */
#include <algorithm>

#include "battle/FlightManager.h"
#include "battle/ShowResult.h"
#include "battle/StartBattle.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "items/GameBagManager.h"
#include "items/Reward.h"
#include "msg/KqMFight.pb.h"
#include "msg/KqMFourBeast.pb.h"
#include "tower/beasts/NewFourMatrix.h"
#include "tower/beasts/NewFourMatrixEach.h"
#include "tower/beasts/NewFourMatrixExchange.h"
#include "tower/beasts/NewFourMatrixSelect.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;
// Used for a battle and for a sweep alike, as both need a battle to be left.
constexpr int noBattleLeft = 1202;

// Null while the stages aren't open, so each use is behind a test.
NewFourMatrixEach* openStages() { return findScreen<NewFourMatrixEach>(); }

// Shared by the exchange, the sweep and the stage rewards. Callers run it before they update a
// screen, so that the screen finds the new items in the bag. An empty list changes nothing.
void addToBag(const google::protobuf::RepeatedPtrField<VItem>& stacks) {
    for (const VItem& stack : stacks) {
        LOG_DEBUG("ItemId:%d", stack.itemid());
        GameBagManager::getIndance()->addItemToBag(stack, false);
    }
}

// ---- The altar

class ShowFourBeastDifficultyHandler : public HandlerOf<RespShowFourBeastDifficultyMsg> {
    void handle(const RespShowFourBeastDifficultyMsg& reply) override {
        if (reply.status() == RespShowFourBeastDifficultyMsg::FAILED_UNKNOWN_ERR) {
            return GameApi::SendError(somethingWentWrong);
        }
        // The player gets no message for this one; it only goes to the log. Any status other than
        // these two failures leads on to the choice of difficulty.
        if (reply.status() == RespShowFourBeastDifficultyMsg::FAILED_LEVEL_LIMIT) {
            LOG_DEBUG("FAILED_LEVEL_LIMIT");
            return;
        }
        if (auto altar = findScreen<NewFourMatrix>()) altar->createSelectLayer(reply);
    }
};

class BuyFourBeastBattleTimesHandler : public HandlerOf<RespBuyFourBeastBattleTimesMsg> {
    void handle(const RespBuyFourBeastBattleTimesMsg& reply) override {
        using Reply = RespBuyFourBeastBattleTimesMsg;
        switch (reply.status()) {
            case Reply::SUCC: {
                // Gold and both counts are optional in the reply. A missing field keeps the old
                // value instead of overwriting it with the default.
                if (reply.has_curgold()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.curgold());
                auto data = NewFourMatrixEachData::getInstance();
                if (reply.has_surplusbattletimes()) data->m_iSurplusBattleTimes = reply.surplusbattletimes();
                if (reply.has_surplusbuytimes()) data->m_iSurplusBuyTimes = reply.surplusbuytimes();
                // The choice and the stages may both show these counts. updateData takes no
                // arguments, so the shared data above has to be written before either call.
                if (auto choice = findScreen<NewFourMatrixSelect>("NewFourMatrix_Select"))
                    choice->updateData();
                if (openStages()) openStages()->updateData();
                return;
            }
            case Reply::FAILED_GOLD_NOT_ENOUGH: return GameApi::SendError(512);
            case Reply::FAILED_UNKNOWN_ERR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_BUY_TIMES_LIMIT: return adviseVip();
        }
    }

    // Whether a higher VIP level may buy more.
    static void adviseVip() {
        // The table holds the allowed buys by VIP level. With 0, 1, 1, 3 and level 1, own is 1 and
        // the 3 further on is greater, so the player is pointed to a higher level. At level 3
        // nothing is greater, and the message is that there is no more today.
        constexpr int higherLevel = 1226, noMoreToday = 859;
        const std::vector<int>& allowed = CLoadXml::GetXml()->getFourBeastBuyTime();
        const int level = GamePlayer::GetPlayer()->GetRole()->viplevel();
        // A level outside the table, or an empty table, would make the index below read out of
        // bounds. Such a player is told there is no more today.
        if (level < 0 || level >= static_cast<int>(allowed.size())) return GameApi::SendError(noMoreToday);
        const int own = allowed[static_cast<size_t>(level)];
        // Looks through the whole rest of the table and not just the next level, since
        // neighbouring levels may allow the same number. Starting at the own entry does no harm,
        // as it is never greater than itself.
        const bool more =
            std::any_of(allowed.begin() + level, allowed.end(), [=](int times) { return times > own; });
        GameApi::SendError(more ? higherLevel : noMoreToday);
    }
};

class FourBeastExchangeHandler : public HandlerOf<RespFourBeastExchangeMsg> {
    void handle(const RespFourBeastExchangeMsg& reply) override {
        using Reply = RespFourBeastExchangeMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                // The bag takes vitem, while the message below is made from showvitem. They are
                // separate fields, so one can't stand in for the other.
                addToBag(reply.vitem());
                GameApi::SendError(
                    Reward{Reward::item, reply.showvitem().itemid(), reply.showvitem().num()}.gained());
                // Comes after the bag has been filled, so that the offers are updated against what
                // the player now owns.
                if (auto offers = findScreen<NewFourMatrixExchange>("NewFourMatrix_Exchange")) {
                    offers->updateConversionLayer();
                }
                return;
            case Reply::FAILED_UNKNOWN_ERR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_NEED_ITEM_NOT_ENOUGH: return GameApi::SendError(1126);
            case Reply::FAILED_BAG_NOT_ENOUGH: return GameApi::SendError(160);
        }
    }
};

// ---- The stages

class OpenFourBattleHandler : public HandlerOf<RespOpenFourBeastBattleMsg> {
    void handle(const RespOpenFourBeastBattleMsg& reply) override {
        using Reply = RespOpenFourBeastBattleMsg;
        switch (reply.status()) {
            // Here the reply itself brings up the stages, unlike the other handlers, which only
            // update a screen that is already open.
            case Reply::OPEN_SUCC: return NewFourMatrixEach::createNFME(reply);
            case Reply::OPEN_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::OPEN_FAILED_DIFFICULTY_LIMIT: return GameApi::SendError(1376);
            // Ends without a message to the player.
            case Reply::OPEN_FAILED_LV_NOT_ENOUGH: return;
        }
    }
};

// Starts a battle once the server has agreed to it. The result arrives separately, in
// BattleFourBeastNewHandler.
class BattleFourBeastCheckHandler : public HandlerOf<RespBattleFourBeastCheckMsg> {
    void handle(const RespBattleFourBeastCheckMsg& reply) override {
        if (reply.status() != RespBattleFourBeastCheckMsg::SUCC) return refuse(reply.status());
        if (!openStages()) return;  // nobody waits for the battle any more
        // Both lists of fighters come first, then both lists of places, with the player's side
        // ahead of the monsters in each pair.
        startBattle(BATTLE_FOUR_BEASTS, reply.vgeninfolist(), reply.vmonsterlist(),
                    reply.ourvgeneralposlist(), reply.monsterposlist());
    }

    static void refuse(RespBattleFourBeastCheckMsg::Status status) {
        using Reply = RespBattleFourBeastCheckMsg;
        // The same two messages stand as plain numbers elsewhere: 1376 when the stages are opened
        // and 1377 when a sweep is refused. A change here has to be made there too.
        constexpr int earlierFirst = 1377, harderLater = 1376;
        switch (status) {
            case Reply::ATTACK_FAILED_TIMES_FULL: return GameApi::SendError(noBattleLeft);
            // Two different refusals share one message, as the player has to finish something
            // earlier in both cases.
            case Reply::CONT_BAATLE_ERROR:
            case Reply::ATTACK_FAILED_NO_RECEIVE: return GameApi::SendError(earlierFirst);
            case Reply::ATTACK_FAILED_DIFFICULTY_LIMIT: return GameApi::SendError(harderLater);
            case Reply::ATTACK_FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
            // Catches the statuses without a case above, so that no refused battle goes
            // unanswered.
            default: return GameApi::SendError(somethingWentWrong);
        }
    }
};

class BattleFourBeastNewHandler : public HandlerOf<RespBattleFourBeastNewMsg> {
    void handle(const RespBattleFourBeastNewMsg& reply) override {
        // The answer to a result that was sent twice, or to one of a battle that has been left.
        const GamePlayer* player = GamePlayer::GetPlayer();
        // Goes on only while the battle scene is registered and its end screen is not. The first
        // result for a running battle passes; a second one finds FlightEnd and stops here.
        if (player->GetRegisterLayer("FlightEnd") || !player->GetRegisterLayer("FlightScene")) return;
        const bool win = reply.status() == RespBattleFourBeastNewMsg::WIN;
        // The state and the outcome are stored before the result is shown, so that whatever
        // follows the result screen finds them set.
        SpiritManager::getSpiritManager()->m_iFourBeastReturnState = SpiritManager::BEAST_RESULT_CAME;
        NewFourMatrixEachData::getInstance()->m_bLastBattleWin = win;
        // The reward is passed empty, so the result screen has none to show from here.
        // ReceiveHandler puts the rewards of the stages into the bag.
        showLessons(win, VReward(), reply.simplegenlist());
    }
};

// A battle that the server has worked out. Its record is kept; there is no scene that plays it.
class BattleFourBeastHandler : public HandlerOf<respBattleFourBeastMsg> {
    void handle(const respBattleFourBeastMsg& reply) override {
        // With the stages closed the record is dropped, and the one of an earlier battle stays as
        // it was.
        if (reply.status() != respBattleFourBeastMsg::SUCC || !openStages()) return;
        FlightManager* record = FlightManager::getFlightManagerIndance();
        record->SetFightData(reply.fightmsg());
        record->setFlightType(FLIGHT_TYPE_FOUR_BEASTS);
        // Replaces the generals of the previous record. Appending would mix those of two battles.
        record->getUpdateSimpleGen()->assign(reply.simplegenlist().begin(), reply.simplegenlist().end());
        NewFourMatrixEachData::getInstance()->m_bLastBattleWin = reply.fightmsg().result();
    }
};

// A sweep gives the rewards of stages without fighting them. Its items are stored even if the
// stages have been closed, and only the display depends on the screen.
class SweepFourBeastHandler : public HandlerOf<RespSweepFourBeastMsg> {
    void handle(const RespSweepFourBeastMsg& reply) override {
        using Reply = RespSweepFourBeastMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                // Stored ahead of updateData below, which reads the count from the shared data. A
                // reply without the field leaves the count alone.
                if (reply.has_surplusbattletimes()) {
                    NewFourMatrixEachData::getInstance()->m_iSurplusBattleTimes = reply.surplusbattletimes();
                }
                addToBag(reply.vitems());
                if (auto stages = openStages()) {
                    stages->updateData();
                    stages->playReward(reply);
                }
                // Stands outside the test for the stages, because the town's routines change with
                // the sweep whether or not that screen is open.
                Town::refreshRoutines();
                return;
            // Nothing is put into the bag here, since the reward goes by mail.
            case Reply::SUCC_REWARD_MAIL:  // the stages are done all the same
                if (auto stages = openStages()) stages->reconnected();
                return GameApi::SendError(838);
            case Reply::FAILED_TIMES_OVER: return GameApi::SendError(noBattleLeft);
            case Reply::FAILED_NOT_PASS: return GameApi::SendError(1377);
            case Reply::FAILED_LEVEL_LIMIT: return GameApi::SendError(45);
            case Reply::FAILED_UNKNOWN_ERR: return;
        }
    }
};

class ReceiveHandler : public HandlerOf<RespReceiveMsg> {
    void handle(const RespReceiveMsg& reply) override {
        using Reply = RespReceiveMsg;
        switch (reply.status()) {
            case Reply::REC_SUCC:
                // The items are kept even when the stages are closed; getReward only brings the
                // open screen up to date.
                addToBag(reply.rewarditem());
                if (openStages()) openStages()->getReward();
                return;
            case Reply::REC_FAILED_GRID_NOTENOUGH: return GameApi::SendError(1208);
            case Reply::REC_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::REC_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
            // Neither of these gives the player a message. Status_Name turns the status into its
            // name, so the log tells the two apart.
            case Reply::REC_FAILED_NOWIN:
            case Reply::REC_FAILED_ALREADY:
                LOG_DEBUG("%s", Reply::Status_Name(reply.status()).c_str());
                return;
        }
    }
};

class ResetHandler : public HandlerOf<RespResetMsg> {
    void handle(const RespResetMsg& reply) override {
        if (reply.status() == RespResetMsg::RESET_FAILED_LEVEL_LIMIT_NOT_OPEN) {
            return GameApi::SendError(levelTooLow);
        }
        // Any status but the level limit gets here, and an open screen then resets its stages.
        if (openStages()) openStages()->resetLevel();
    }
};

}  // namespace

// Names each handler defined above. One that is left out would be a class that nothing here uses.
const Handlers<ShowFourBeastDifficultyHandler, BuyFourBeastBattleTimesHandler, FourBeastExchangeHandler,
               OpenFourBattleHandler, BattleFourBeastCheckHandler, BattleFourBeastNewHandler,
               BattleFourBeastHandler, SweepFourBeastHandler, ReceiveHandler, ResetHandler>
    beastHandlers;
