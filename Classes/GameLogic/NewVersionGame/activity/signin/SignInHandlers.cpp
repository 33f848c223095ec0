/*
 * Handles the server's answers about signing in. The first reply opens the calendar and fills it;
 * the second books the rewards of a sign-in or of a day made up for. setDoneToday keeps the
 * player's data, the mark in the town and the button of today in step, so the state of today
 * should be changed only through it.
 */
#include "activity/signin/NewGameSingIn.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "core/TownMarks.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "msg/KqMAttendence.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

void setDoneToday(bool done) {
    GamePlayer::GetPlayer()->setSignInPoint(done);
    TownMarks::getInstance()->setMainTipShow(MAIN_UI_SIGN_IN, !done);
    if (auto calendar = findScreen<NewGameSingIn>()) calendar->setButtonState(!done);
}

class AttendenceInfoHandler : public HandlerOf<RespAttendenceInfoMsg> {
    void handle(const RespAttendenceInfoMsg& reply) override {
        auto calendar = Town::open<NewGameSingIn>();
        if (!calendar) return;
        calendar->updateData(reply.attendencetimes(), reply.surplustimes());
        calendar->updateMonth(reply.month());
        // Comes after Town::open, so that setDoneToday finds the calendar and can set its button.
        setDoneToday(reply.isattendence() == 1);
    }
};

class AttendenceHandler : public HandlerOf<RespAttendenceMsg> {
    void handle(const RespAttendenceMsg& reply) override {
        switch (reply.status()) {
            case RespAttendenceMsg::ATTENDENCE_SUCC:
                // A balance of 0 is ignored here, while a day made up for takes any balance that
                // is present: if paying has used up the gold, the 0 must reach the player's data.
                // Making up for a day also leaves the state of today alone.
                take(reply, reply.curgold() > 0);
                return setDoneToday(true);
            case RespAttendenceMsg::REISSUE_ATTENDENCE_SUCC: return take(reply, reply.has_curgold());
            case RespAttendenceMsg::ATTENDENCE_FAILED_ALREADY_ATTENDENCE:
                // The server knows of a sign-in that the client may have missed, so button and
                // mark are brought in line before the message.
                setDoneToday(true);
                return GameApi::SendError(761);
            case RespAttendenceMsg::REISSUE_ATTENDENCE_FAILED_ALREADY: return GameApi::SendError(761);
            case RespAttendenceMsg::REISSUE_ATTENDENCE_FAILED_GOLD_NOTENOUGH: return GameApi::SendError(412);
            case RespAttendenceMsg::UNKNOWN_ERROR: return GameApi::SendError(593);
        }
    }

    // The server has given it, whatever has become of the calendar.
    static void take(const RespAttendenceMsg& reply, bool goldIsTold) {
        if (goldIsTold) GamePlayer::GetPlayer()->GetRole()->set_gold(reply.curgold());
        GameBagManager::getIndance()->addItemToBag(reply.vitem(), false);
        if (reply.vgensoul().genid() != 0) GeneralManager::getInstance()->SetGenSoul(reply.vgensoul());
        if (auto calendar = findScreen<NewGameSingIn>()) {
            calendar->updateData(reply.attendencetimes(), reply.surplustimes());
        }
        // The number of sign-ins picks the row: the fifth one tells the rewards of day 5, whatever
        // the date.
        NewGameSingIn::popBox(reply.attendencetimes());
    }
};

}  // namespace

const Handlers<AttendenceInfoHandler, AttendenceHandler> signInHandlers;
