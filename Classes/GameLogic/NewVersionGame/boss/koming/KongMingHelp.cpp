/*
 * Keeps the last state the server sent for the cottage and draws the zither and the battles from
 * it. A button sends a request or opens the choice of difficulty; the reply comes back through a
 * Resp method, which changes state_ and redraws, or asks the server for a fresh state. A redraw
 * starts update() when a cooldown is running, and update() counts down until the attack side can
 * show. The mark in town is worked out from the same kind of state, also when no screen is open.
 */
#include "boss/koming/KongMingHelp.h"

#include "battle/NewGeneralsArray.h"
#include "boss/koming/NewKomingBattlePopLayer.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/Refusals.h"
#include "core/TownMarks.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/base/Log.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

using namespace refusals;
constexpr int pianoDays = 3, difficultyCount = 4;

// The id of the current wave is -1 once no wave is left, so test this before using the id for a
// table lookup.
bool isOver(const RespKomingEnterMsg& state) { return state.curbattleid() == -1; }

// Serves requests that have no fields to fill, so the name of the message is enough.
void send(const char* button, const char* request) {
    LOG_DEBUG("%s", button);
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg(request);
}

}  // namespace

KongMingHelp* KongMingHelp::open() {
    // A new screen that holds a cottage must be added to this list, or the replies won't reach it.
    // The node itself is found by the name its constructor sets.
    for (const char* name : {"NewKongMingHelpLayer", "NewKomingLayer", "WelfareSystemLayer"}) {
        auto screen = findScreen<Screen>(name);
        auto help = screen ? screen->find<KongMingHelp>("KongMingHelp") : nullptr;
        if (help) return help;
    }
    return nullptr;
}

void KongMingHelp::markTown(const RespKomingEnterMsg& state) {
    // cdtime is a moment in game time, not a length: with 5000 in the state and a game time of
    // 4400, the cooldown still runs for 600 seconds. It counts only for a wave that is still to be
    // beaten.
    const bool rests =
        !isOver(state) && state.battlestatus() == RespKomingEnterMsg::PAINO_LOSS && state.cdtime() > 0;
    TownMarks* town = TownMarks::getInstance();
    town->komingRemainTime = rests ? std::optional(state.cdtime()) : std::nullopt;
    // The mark shows while waves are left, except during a cooldown. One that ends at 5000 lets
    // the mark come on at game time 5000 exactly.
    town->setMainTipShow(MAIN_UI_KOMING,
                         !isOver(state) && (!rests || state.cdtime() <= GamePlayer::GameTime()));
    // What the town was told before is over.
    SpiritManager::getSpiritManager()->m_iKomingTipState = SpiritManager::KOMING_TIP_BY_TIME;
}

// The table holds the waves of all four difficulties, so 40 rows would make 10 waves each.
int KongMingHelp::waves() { return CLoadXml::GetXml()->getKongMingISOMapSize() / difficultyCount; }

KongMingHelp::KongMingHelp(Widget* page) : page_(page) {
    setName("KongMingHelp");
    // Stays off until updateView() switches it on with the first reply, since state_ is still
    // empty.
    engine::setEnabled(page_, "ImageView_Right_Bg", false);
    setText(page_, "LabelAtlas_TotalWave", itostr(waves()));
    setText(page_, "LabelAtlas_waveTotal", itostr(waves()));
    const auto bind = [this](const char* button, void (KongMingHelp::*method)()) {
        if (Widget* found = widget(page_, button)) found->onClick(this, method);
    };
    bind("Button_Tan", &KongMingHelp::OnPiano);
    bind("Button_GetPianoReward", &KongMingHelp::OnGetPianoReward);
    bind("Button_JiTui", &KongMingHelp::OnAttack);
    bind("Button_Get", &KongMingHelp::OnGetKMFlightReward);
    bind("Button_SpeedUp", &KongMingHelp::OnCoolDown);
}

// ---- Buttons

void KongMingHelp::OnPiano() {
    GameApi::removeGuide();
    send("OnPiano", "ReqKomingPianoMsg");
}
void KongMingHelp::OnGetPianoReward() { send("OnGetPianoReward", "ReqKomingRewardMsg"); }
void KongMingHelp::OnGetKMFlightReward() { send("OnGetKMFlightReward", "ReqKomingBattleRewardMsg"); }
void KongMingHelp::OnCoolDown() { send("OnCoolDown", "ReqKomingClearTimeMsg"); }

void KongMingHelp::OnAttack() {
    LOG_DEBUG("OnAttack");
    GameApi::removeGuide();
    NewGeneralsArray::playAttackSound();
    // A second tap must not lay another popup over the first.
    if (GamePlayer::GetPlayer()->GetRegisterLayer("NewKomingBattlePopLayer")) return;
    // The popup hangs on the screen around the page, since the page may be nested in a panel. With
    // no Screen above it nothing opens.
    Node* screen = page_;
    while (screen && !dynamic_cast<Screen*>(screen)) screen = screen->parent();
    if (screen) screen->addChild(NewKomingBattlePopLayer::create(state_.curbattleid()), 2);
}

// ---- Replies

void KongMingHelp::RespKongMingEnterMsgCall(const RespKomingEnterMsg& reply) {
    if (reply.status() != RespKomingEnterMsg::SUCC) return GameApi::SendError(levelTooLow);
    state_ = reply;
    GamePlayer::GetPlayer()->setLayerLoaded("NewKongMingHelpLayer", true);
    // The wave that was to be fought is over, or of yesterday.
    auto levels = findScreen<NewKomingBattlePopLayer>();
    // PAINO_LOSS is the status in which a wave waits to be fought; with another one there is no
    // difficulty left to choose.
    if (levels && state_.battlestatus() != RespKomingEnterMsg::PAINO_LOSS) levels->removeFromParent();
    updateView();
}

void KongMingHelp::RespKongPianoMsgCall(const RespKomingPianoMsg& reply) {
    switch (reply.status()) {
        case RespKomingPianoMsg::SUCC:
            if (reply.has_countinuenum()) state_.set_countinuenum(reply.countinuenum());
            state_.set_ispianoedtoday(true);
            // With a count of 3 the reward can be taken; with 1 or 2 the zither button shows but
            // stays unusable, as today's play is done.
            state_.set_pianostatus(state_.countinuenum() == pianoDays ? RespKomingEnterMsg::CAN_REWARD
                                                                      : RespKomingEnterMsg::CONT_PAINO);
            // Having played unlocks the battles, as showBattle() leaves its locked side on this
            // status.
            state_.set_battlestatus(RespKomingEnterMsg::PAINO_LOSS);
            return updateView();
        case RespKomingPianoMsg::REWARD_ERR: return GameApi::SendError("REWARD_ERR");
        case RespKomingPianoMsg::PAINOED_ERR: return GameApi::SendError("PAINOED_ERR");
        case RespKomingPianoMsg::LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
    }
}

void KongMingHelp::RespKomingRewardMsgCall(const RespKomingRewardMsg& reply) {
    constexpr int goldWon = 152;
    switch (reply.status()) {
        case RespKomingRewardMsg::SUCC:
            // Whether the zither can be played next depends on today's play alone, as the reward
            // may be taken before it.
            state_.set_pianostatus(state_.ispianoedtoday() ? RespKomingEnterMsg::CONT_PAINO
                                                           : RespKomingEnterMsg::CAN_PAINO);
            GameApi::SendError(goldWon, reply.goldreward());
            return updateView();
        case RespKomingRewardMsg::NOT_ENOUGH_ERR: return GameApi::SendError("PAINO_NOENOUGH_ERR");
        case RespKomingRewardMsg::REWARDED_ERR: return GameApi::SendError("PAINO_HASGOTREWARD_ERR");
        case RespKomingRewardMsg::LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
    }
}

void KongMingHelp::RespKomingBattleRewardMsgCall(const RespKomingBattleRewardMsg& reply) {
    constexpr int received = 634, bagFull = 160;
    switch (reply.status()) {
        case RespKomingBattleRewardMsg::SUCC:
            SpiritManager::getSpiritManager()->m_iKomingTipState = SpiritManager::KOMING_TIP_OFF;
            GameApi::SendError(received);
            // Only the answer to the new request redraws, through RespKongMingEnterMsgCall(), so
            // no countdown may switch the sides until then.
            stopUpdate();
            // The reply doesn't say what comes next.
            return GameApi::SendMsg("ReqKomingEnterMsg");
        case RespKomingBattleRewardMsg::ERR:
            return GameApi::SendError("RespKomingBattleRewardMsg_Status_ERR");
        case RespKomingBattleRewardMsg::BAG_FULL_ERR: return GameApi::SendError(bagFull);
        case RespKomingBattleRewardMsg::LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
    }
}

void KongMingHelp::OnCoolDownSuccess() {
    SpiritManager::getSpiritManager()->m_iKomingTipState = SpiritManager::KOMING_TIP_ON;
    // Without the zero the next updateView() would start the countdown again from the old moment.
    state_.set_cdtime(0);
    stopUpdate();
    showSide(attack);
}

// ---- What shows

void KongMingHelp::updateView() {
    // showBattle() starts the countdown again if one is due; otherwise an old one could keep
    // switching the sides.
    stopUpdate();
    for (const char* side : {"Panel_Piano", "ImageView_Right_Bg"}) engine::setEnabled(page_, side, true);
    for (const char* wave : {"LabelAtlas_CurTime", "LabelAtlas_curWave"}) {
        setText(page_, wave, itostr(state_.curbattleid()));
    }
    setText(page_, "LabelAtlas_CurDay", itostr(state_.countinuenum()));
    setText(page_, "LabelAtlas_TotalDay", itostr(pianoDays));
    showPiano();
    showBattle();
    markTown(state_);
}

void KongMingHelp::showPiano() {
    const auto status = state_.pianostatus();
    const bool canPlay = status == RespKomingEnterMsg::CAN_PAINO;
    const bool canTake = status == RespKomingEnterMsg::CAN_REWARD;
    const bool hasTaken = status == RespKomingEnterMsg::HAS_GOT_REWARD;
    // CONT_PAINO keeps the button enabled but unusable, and HAS_GOT_REWARD does the same for the
    // reward button.
    engine::setEnabled(page_, "Button_Tan", canPlay || status == RespKomingEnterMsg::CONT_PAINO);
    engine::setEnabled(page_, "Button_GetPianoReward", canTake || hasTaken);
    setUsable(page_, "Button_Tan", canPlay);
    setUsable(page_, "Button_GetPianoReward", canTake);
}

void KongMingHelp::showBattle() {
    const std::string pictures = "ui/NewVersionUI/Common/new_kongmingqiuyuan_";
    const bool isLocked = state_.battlestatus() == RespKomingEnterMsg::NO_PAINOED;
    const bool isBeaten = state_.battlestatus() == RespKomingEnterMsg::PAINO_WIN;
    const bool goesOn = !isOver(state_) && !isLocked;
    engine::setVisible(page_, "ImageView_Right_1", goesOn);
    engine::setVisible(page_, "ImageView_DayEndKey", goesOn);
    setPicture(page_, "ImageView_Right_Title",
               pictures + (goesOn && isBeaten ? "zhandouyougong_text.png" : "jituichengnei_text.png"));
    // Locked comes before over, so an id of -1 without a play still shows the lock. Both leave
    // before the table lookup.
    if (isLocked) return showSide(locked);
    if (isOver(state_)) return showSide(dayEnd);

    const KongMingISO* wave = CLoadXml::GetXml()->GetKongMingData(state_.curbattleid());
    setText(page_, "Label_431", wave ? "x" + itostr(wave->data11) : "");
    showSide(isBeaten ? reward : attack);
    if (isBeaten || state_.cdtime() <= 0) return;
    startUpdate();
    // Called at once so that the cooldown side shows its time without waiting for a tick. If the
    // moment has already passed, update() falls back to the attack side.
    update(0);
}

void KongMingHelp::showSide(Side side) {
    engine::setEnabled(page_, "Panel_FlightLock", side == locked);
    engine::setEnabled(page_, "Panel_FlightOpen", side != locked);
    engine::setEnabled(page_, "Panel_JiTui", side == attack);
    engine::setEnabled(page_, "Panel_FlightCD", side == coolDown);
    engine::setEnabled(page_, "Panel_GetReward", side == reward);
    engine::setEnabled(page_, "Panel_DayEnd", side == dayEnd);
}

void KongMingHelp::update(float) {
    const int left = state_.cdtime() - GamePlayer::GameTime();
    if (left <= 0) {
        stopUpdate();
        return showSide(attack);
    }
    // With 3725 seconds left this gives 1 hour, 2 minutes and 5 seconds.
    const int hours = left / 3600, minutes = left / 60 % 60, seconds = left % 60;
    setText(page_, "Label_WarTime", NewDateAndTimeUtil::formatDuration(left));
    setText(page_, "LabelAtlas_Hour", NewDateAndTimeUtil::twoDigits(hours));
    setText(page_, "LabelAtlas_Minute", NewDateAndTimeUtil::twoDigits(minutes));
    setText(page_, "LabelAtlas_Second", NewDateAndTimeUtil::twoDigits(seconds));
    setText(page_, "Label_Yuanbaobao", "x" + itostr((minutes + 1) * 2));
    showSide(coolDown);
}
