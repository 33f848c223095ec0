// The server allows a battle for a stage of the campaign, and says what its outcome brings.
#include "battle/campaign/NewFlightLevelLayer.h"
#include "battle/GameHurdleManager.h"
#include "battle/ShowResult.h"
#include "battle/StartBattle.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "vo/KqVOpen.pb.h"

namespace {

// Answers the request to fight a stage: on success the battle starts from the lists in the reply,
// otherwise a numbered text gives the reason.
class FinalCheckHurdleBattleHandler : public HandlerOf<RespFinalCheckHurdleBattleMsg> {
    void handle(const RespFinalCheckHurdleBattleMsg& reply) override {
        using Reply = RespFinalCheckHurdleBattleMsg;
        // Comes before the status is read, so a refusal or a reply without a status also clears
        // the stage screen's flag.
        if (auto stages = findScreen<NewFlightLevelLayer>()) stages->setIsSendMsg(false);
        if (!reply.has_status()) return;
        switch (reply.status()) {
            case Reply::SUCC: return fight(reply);
            case Reply::CONT_BAATLE_ERROR: return GameApi::SendError(312);
            case Reply::NO_HURDLE_ERROR: return GameApi::SendError(310);
            case Reply::BAG_FULL_ERROR: return GameApi::SendError(313);
            case Reply::ENERGY_LIMIT_ERROR:
                GameApi::SendError(315);
                // After the energy text the town offers to buy more. Where there is no town, text
                // 817 is shown instead.
                if (auto town = Town::getInstance()) return town->OnBuyEnargy();
                return GameApi::SendError(817);
            case Reply::LEVEL_LIMIT: return GameApi::SendError(316);
            case Reply::ZANDOR_ATTACK_FAILED_TIMEFULL: return GameApi::SendError(823);
        }
    }

    static void fight(const RespFinalCheckHurdleBattleMsg& reply) {
        // The reply isn't asked which kind of stage it is for: the battle counts as a variant if
        // NewZandorLayer is registered at this moment.
        const bool isVariant = GamePlayer::GetPlayer()->GetRegisterLayer("NewZandorLayer");
        startBattle(isVariant ? BATTLE_HURDLE_VARIANT : BATTLE_HURDLE, reply.geninfolist(),
                    reply.vmonsterlist(), reply.ourvgenposlist(), reply.monstervgenposlist());
    }
};

// Handles the outcome of a stage. A reply without a status counts as a defeat, which still shows
// the result but changes nothing in the player's data.
class FinalHurdleBatleHandler : public HandlerOf<RespFinalHurdleBattleNewMsg> {
    void handle(const RespFinalHurdleBattleNewMsg& reply) override {
        const bool win = reply.has_status() && reply.status() == RespFinalHurdleBattleNewMsg::WIN;
        // The answer to a result that was sent twice.
        if (GamePlayer::GetPlayer()->GetRegisterLayer("FlightEnd")) return;
        // Goes before the result is shown, so that the screen already finds the new role and
        // hurdle data.
        if (win) takeOver(reply);
        showLessons(win, reply.reward(), reply.simplegenlist());
    }

    // Copies only the fields that were sent; an absent one would read as its default and overwrite
    // good data.
    static void takeOver(const RespFinalHurdleBattleNewMsg& reply) {
        GamePlayer* player = GamePlayer::GetPlayer();
        if (reply.has_hurdle()) GameHurdleManager::GetHurdleManagerIndance()->addPassHurdle(reply.hurdle());
        if (reply.has_laverecoverenergytime()) {
            // The time left is kept along with the moment it runs out: 300 left at game time 1000
            // makes 1300 the due time.
            player->m_iEnergyRecoverLeft = reply.laverecoverenergytime();
            player->m_iEnergyRecoverDue = GamePlayer::GameTime() + reply.laverecoverenergytime();
        }
        if (reply.has_role()) player->SetRole(reply.role());
        if (reply.has_openbattlegeneralposnum()) {
            player->GetOpen()->set_openbattlegeneralnum(reply.openbattlegeneralposnum());
        }
    }
};

}  // namespace

const Handlers<FinalCheckHurdleBattleHandler, FinalHurdleBatleHandler> campaignBattleHandlers;
