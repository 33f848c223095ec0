// Replies about recruiting. What the server has granted goes into the stores at once, whatever has become of
// the screen that asked; the screens only show it.
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "core/TownMarks.h"
#include "generals/GeneralManager.h"
#include "generals/recruit/NewVersionRecruitLayer.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"
#include "msg/kqMRecruitSoulCmd.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;

TownMarks& townMarks() { return *TownMarks::getInstance(); }
// Null when the pub is not open. Callers store the reply all the same and leave out only the
// showing.
NewVersionRecruitLayer* openPub() { return findScreen<NewVersionRecruitLayer>(); }

template <class Soul>
void keepSouls(const Soul& souls) {
    // An id of 0 is what an unset souls message reads as, so there is nothing to store.
    if (souls.genid() > 0) GeneralManager::getInstance()->SetGenSoul(souls);
}

// One result, alone or of ten.
template <class Result>
void keep(const Result& result) {
    if (result.recruitgettype() == Result::RECRUIT_GEN) {
        GeneralManager::getInstance()->SetSimpleGen(result.simplegen());
    } else {
        keepSouls(result.vgensoul());
    }
}

// The tips give the pub's buttons back when they close.
void offerMoney(void (Town::*tip)()) {
    // Without a town there is nowhere to show the tip, and the refusal passes silently.
    if (auto town = Town::getInstance()) (town->*tip)();
}

class RecruitShowHandler : public HandlerOf<RespRecruitShowMsg> {
    void handle(const RespRecruitShowMsg& reply) override {
        // Despite their names, these two are kept as end times: the pub subtracts the game time
        // from them. They are stored before the pub is opened, because RespRecruitShow() draws its
        // countdowns from the marks.
        townMarks().recruitFreeAt[RecruitType_Coin] = reply.lowremaintime();
        townMarks().recruitFreeAt[RecruitType_Gold] = reply.highremaintime();
        townMarks().lowRecruitFreeCount = reply.lowcur();
        auto pub = Town::open<NewVersionRecruitLayer>(Sound::opening);
        if (pub) pub->RespRecruitShow(reply);
    }
};

// Only success touches the stores; a refusal leads to a tip or an error message, and a status not
// listed here does nothing.
class RecruitHandler : public HandlerOf<RespRecruitGeneralMsg> {
    void handle(const RespRecruitGeneralMsg& reply) override {
        switch (reply.status()) {
            case RespRecruitGeneralMsg::RECRUIT_SUCC: return take(reply);
            case RespRecruitGeneralMsg::RECRUIT_FAILED_GOLD_NOT_ENOUGH:
                return offerMoney(&Town::OnPrivilegeTip);
            case RespRecruitGeneralMsg::RECRUIT_FAILED_COIN_NOT_ENOUGH:
                return offerMoney(&Town::OnTreasureTip);
            case RespRecruitGeneralMsg::RECRUIT_ERROR: return GameApi::SendError(systemError);
        }
    }

    static void take(const RespRecruitGeneralMsg& reply) {
        Town::refreshRoutines();
        auto screen = openPub();
        if (screen && reply.recruitgettype() != RespRecruitGeneralMsg::RECRUIT_GEN) {
            // Has to come before keep(), which replaces the stored count with the new total. The
            // popup for souls subtracts this value: with 12 held before and a total of 20 in the
            // reply, it shows 8.
            screen->previousSouls = GeneralManager::getInstance()->soulCount(reply.vgensoul().genid());
        }
        keep(reply);
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        // An absent field would read as 0, so without these checks a reply that leaves out the
        // purse would empty it on screen.
        if (reply.has_gold()) role->set_gold(reply.gold());
        if (reply.has_curcoin()) role->set_coin(reply.curcoin());
        if (reply.has_cooldownendtimesec()) {
            townMarks().recruitFreeAt[reply.recruittype()] = reply.cooldownendtimesec();
        }
        // The free ones are those for coin.
        if (reply.recruittype() == RecruitType_Coin && reply.has_curlowcount()) {
            townMarks().lowRecruitFreeCount = reply.curlowcount();
        }
        // Comes last, because the pub redraws from the role and the marks that were updated above.
        if (screen) screen->RespRecruitGeneral(reply);
    }
};

class RecruitGeneralTenTimesHandler : public HandlerOf<RespRecruitGeneralTenTimesMsg> {
    void handle(const RespRecruitGeneralTenTimesMsg& reply) override {
        switch (reply.status()) {
            case RespRecruitGeneralTenTimesMsg::RECRUIT_SUCC:
                Town::refreshRoutines();
                // All results are stored before the pub is looked for, so they are kept even if
                // the player has left it. Unlike a single recruit, this changes neither the free
                // times nor previousSouls.
                for (const RecruitGeneral& result : reply.recruitgeneral()) keep(result);
                if (reply.has_curgold()) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.curgold());
                if (auto screen = openPub()) screen->RespRecruitGeneralTen(reply);
                return;
            case RespRecruitGeneralTenTimesMsg::RECRUIT_FAILED_GOLD_NOT_ENOUGH:
                return offerMoney(&Town::OnPrivilegeTip);
            case RespRecruitGeneralTenTimesMsg::RECRUIT_ERROR: return GameApi::SendError(systemError);
        }
    }
};

}  // namespace

// Lives as long as the program. The handlers hold no state and look the pub up anew for each
// reply, so none of them keeps a pointer to a closed screen.
const Handlers<RecruitShowHandler, RecruitHandler, RecruitGeneralTenTimesHandler> recruitHandlers;
