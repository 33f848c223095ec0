// The climb of the tower: its state, battles, boxes and resets.
#include <utility>

#include "battle/ShowResult.h"
#include "battle/StartBattle.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "tower/NewTowerEnter.h"
#include "tower/NewTowerLayer.h"
#include "tower/TowerBoard.h"

namespace {

using namespace refusals;

// Null while the climb isn't open. A reply may come after the player has left, so each caller
// tests the pointer before using it.
NewTowerLayer* openFloors() { return findScreen<NewTowerLayer>(); }

// One reply serves three cases: it refreshes a climb that is already open, opens the entrance for
// a role that comes from the town, or opens the climb again after a battle that was won.
class EnterExquisiteTowerHandler : public HandlerOf<RespEnterExquisiteTowerMsg> {
    void handle(const RespEnterExquisiteTowerMsg& reply) override {
        using Reply = RespEnterExquisiteTowerMsg;
        // Of one battle; who comes from the town later begins at the entrance.
        const bool hasWon = std::exchange(GamePlayer::GetPlayer()->m_bTowerReturn, false);
        // The flag of the won battle is already cleared here, so a failed reply uses it up as well
        // and the next entry starts at the entrance.
        switch (reply.status()) {
            case Reply::SUCC: return open(reply, hasWon);
            case Reply::FAILED_UNKNOWN_ERR: return GameApi::SendError(systemError);
            case Reply::FAILED_LEVEL_NOT_ENOUGH: return GameApi::SendError(1003);
        }
    }

    static void open(const RespEnterExquisiteTowerMsg& reply, bool hasWon) {
        // A climb that is closing doesn't count as open. Its refresh would be lost with the
        // screen, so the code goes on and opens a new one.
        if (auto floors = openFloors(); floors && !floors->isClosing()) return floors->refresh(reply);
        if (!hasWon) {
            if (auto entrance = Town::open<NewTowerEnter>()) entrance->InitData(reply);
            return;
        }
        auto floors = Town::open<NewTowerLayer>();
        if (!floors) return;
        // The screen needs its state before it can move up from the current floor, so this comes
        // before FloorAniAfterWin. With curfloor 10, boxOf gives 2 and the role stays; with 7 it
        // gives 0 and the climb begins at once. Floor 25 also gives 0, as boxes end at floor 20.
        floors->InitData(reply);
        // On a floor with a box the role stays until it is opened.
        if (tower::boxOf(reply.curfloor()) == 0) floors->FloorAniAfterWin();
    }
};

// The first half of a battle: the server's yes brings both sides and their places, and only then
// does the battle start. Its result comes later, to ExquisiteTowerBattleHandler.
class ExquisiteTowerBattleCheckHandler : public HandlerOf<RespCheckExquisiteTowerBattleMsg> {
    void handle(const RespCheckExquisiteTowerBattleMsg& reply) override {
        if (reply.status() != RespCheckExquisiteTowerBattleMsg::SUCC) return refuse(reply.status());
        if (!openFloors()) return;  // nobody waits for the battle any more
        // The generals of both sides come first, then the places of both, with the player's own
        // side ahead of the defenders in each pair.
        startBattle(BATTLE_TOWER, reply.mygeninfolist(), reply.defgeninfolist(), reply.mygenposlist(),
                    reply.defgenposlist());
    }

    static void refuse(RespCheckExquisiteTowerBattleMsg::Status status) {
        constexpr int bagIsFull = 160, allHaveFallen = 1375;
        switch (status) {
            case RespCheckExquisiteTowerBattleMsg::FAILED_BAG_NOT_ENOUGH:
                return GameApi::SendError(bagIsFull);
            case RespCheckExquisiteTowerBattleMsg::FAILED_LEVEL_NOT_ENOUGH:
                return GameApi::SendError(levelTooLow);
            case RespCheckExquisiteTowerBattleMsg::FAILED_ALL_DEAD: return GameApi::SendError(allHaveFallen);
            // Each status without a case of its own ends here, so a refusal always gives the
            // player some message.
            default: return GameApi::SendError(tryAgain);
        }
    }
};

class ExquisiteTowerBattleHandler : public HandlerOf<RespExquisiteTowerBattleMsg> {
    void handle(const RespExquisiteTowerBattleMsg& reply) override {
        // What the server doesn't know counts as lost, so that there is a way out of the battle.
        showResult(reply.status() == RespExquisiteTowerBattleMsg::WIN, reply.reward(), reply.simplegenlist());
    }
};

class ResetExquisiteTowerHandler : public HandlerOf<RespResetExquisiteTowerMsg> {
    void handle(const RespResetExquisiteTowerMsg& reply) override {
        using Reply = RespResetExquisiteTowerMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                // Without an open climb there is nothing to rebuild, and the player just gets the
                // message. OnClose has to come before OnTower: the enter handler refreshes a climb
                // that isn't closing instead of opening a new screen.
                if (auto floors = openFloors()) {
                    floors->OnClose();
                    if (auto town = Town::getInstance()) town->OnTower();
                }
                // SendError shows the messages of a success too, here and for an opened box.
                return GameApi::SendError(1097);
            case Reply::FAILED_UNKNOWN_ERR: return GameApi::SendError(systemError);
            case Reply::FAILED_LEVEL_NOT_ENOUGH: return GameApi::SendError(1098);
            case Reply::FAILED_RESET_COUNT_LIMIT: return GameApi::SendError(1099);
        }
    }
};

class OpenExquisiteTowerBoxHandler : public HandlerOf<RespOpenExquisiteTowerBoxMsg> {
    void handle(const RespOpenExquisiteTowerBoxMsg& reply) override {
        using Reply = RespOpenExquisiteTowerBoxMsg;
        switch (reply.status()) {
            case Reply::SUCC:
                // Items and souls are stored before the screen is looked for, so the prize is kept
                // even if the climb was closed in the meantime.
                for (const VItem& item : reply.vitem())
                    GameBagManager::getIndance()->addItemToBag(item, false);
                for (const VGenSoul& soul : reply.vgensoul()) GeneralManager::getInstance()->SetGenSoul(soul);
                if (auto floors = openFloors()) floors->OnBoxFinish(reply);
                return GameApi::SendError(1092);
            case Reply::FAILED_UNKNOWN_ERR: return GameApi::SendError(systemError);
            case Reply::FAILED_LEVEL_NOT_ENOUGH: return GameApi::SendError(1093);
            case Reply::FAILED_BAG_NOT_ENOUGH: return GameApi::SendError(1094);
            case Reply::FAILED_IS_OPENED:  // its prize came while the line was lost, and the climb goes on
                if (auto floors = openFloors()) floors->reconnected();
                return GameApi::SendError(1095);
            case Reply::FAILED_NO_DEFEAT: return GameApi::SendError(1096);
        }
    }
};

}  // namespace

// A handler added above has to be listed here too, since nothing else in these lines refers to the
// classes.
const Handlers<EnterExquisiteTowerHandler, ExquisiteTowerBattleCheckHandler, ExquisiteTowerBattleHandler,
               ResetExquisiteTowerHandler, OpenExquisiteTowerBoxHandler>
    towerHandlers;
