// What the player does about the chosen stage: fight for it, sweep it, buy another attempt.
#include "battle/campaign/CampaignProgress.h"
#include "battle/campaign/CampaignTip.h"
#include "battle/FinalCampaignLayer.h"
#include "battle/FlightMSG.h"
#include "battle/GameHurdleManager.h"
#include "battle/NewGeneralsArray.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/ui/Label.h"
#include "msg/KqMBuyEpicHurdle.pb.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMOpenEpic.pb.h"
#include "vo/KqVHurdle.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr Color white{255, 255, 255}, grey{166, 166, 166};
constexpr int noAttemptsLeft = 1202;

// Serves the requests that carry nothing but a stage, each with the same set_hurdleid.
template <class Request>
void ask(int stage) {
    Request request;
    request.set_hurdleid(stage);
    GameApi::SendMsg(request);
}

}  // namespace

void FinalCampaignLayer::bindActions() {
    onClick("Button_Attack", &FinalCampaignLayer::OnAttack);
    onClick("Button_Buy", &FinalCampaignLayer::OnBuy);
    onClick("Button_SweepOnce", [this](Widget*) { OnSweep(false); });
    onClick("Button_SweepMulti", [this](Widget*) { OnSweep(true); });
    // Energy can change while the map is open, so the colour of the price is checked every second.
    every("energy", 1, [this] { setEnergyShow(); });
}

// ---- What shows

void FinalCampaignLayer::onSelect(int stage) {
    GameApi::playEffect(Sound::click);
    GameApi::removeGuide();
    if (stage == selected_) return;
    selected_ = stage;
    sites_->select(stage);
    setItemShow();
}

void FinalCampaignLayer::setItemShow() {
    const FLIGHTLEVEL_CONF* stage = CLoadXml::GetXml()->GetFlightLevelData(selected_);
    if (stage) card_.show(*stage);
    showActions();
}

// Works out everything about the chosen stage anew from table, record and attempts, so it can be
// called after any change. Without a row for the stage, attempts count as 0 and both ways to fight
// are off.
void FinalCampaignLayer::showActions() {
    const FLIGHTLEVEL_CONF* stage = CLoadXml::GetXml()->GetFlightLevelData(selected_);
    const VHurdle* record = GameHurdleManager::GetHurdleManagerIndance()->getPassVHurdle(selected_);
    const bool open = stage && sites_->isOpen(selected_);
    // A sweep needs a recorded win with all 3 stars; a stage that is open but short of that shows
    // the hint instead.
    const bool sweepable = record && record->winenable() && record->star() == 3;
    attemptsLeft_ = stage ? attempts(selected_) : 0;
    setEnabled("Panel_All_Sweep", sweepable);
    setVisible("ImageView_Sweep_Tips", open && !sweepable);
    setVisible("Label_Rest", open && difficulty_ == campaign::legend);
    setText("Label_SweepMulti", itostr(attemptsLeft_));
    setText("Label_Rest_Times", itostr(attemptsLeft_) + " / " + itostr(stage ? stage->data4 : 0));
    setText("Label_SweepJuan", itostr(sweepTickets_));
    showWayToFight(open, difficulty_ == campaign::legend && attemptsLeft_ == 0);
    // The energy of a single battle. A sweep's reply multiplies this field by its battles, and the
    // next call here sets it back.
    if (stage) GamePlayer::GetPlayer()->m_iSelectedStageEnergy = stage->data3;
    if (stage) setText("Label_Energy", itostr(stage->data3));
    // Must come after Label_Energy is filled, since setEnergyShow reads the price from that label.
    setEnergyShow();
}

// Attack and Buy exclude each other, and a closed stage has neither. The sweep buttons are only
// greyed, not disabled, so that a click still reaches OnSweep and brings the message that no
// attempts are left.
void FinalCampaignLayer::showWayToFight(bool open, bool exhausted) {
    for (const char* name : {"Button_SweepOnce", "Button_SweepMulti"}) {
        if (Widget* button = widget(name)) button->setTint(exhausted ? grey : white);
    }
    setEnabled("Button_Attack", open && !exhausted);
    setEnabled("Button_Buy", open && exhausted);
}

void FinalCampaignLayer::setEnergyShow() {
    const bool enough =
        GamePlayer::GetPlayer()->GetRole()->energy() >= strtoi(engine::text(root(), "Label_Energy"));
    for (const char* name : {"Label_Energy", "Label_Minus"}) {
        if (auto label = widget<Label>(name)) label->setColor(enough ? white : shortColor);
    }
}

// ---- Attempts

int& FinalCampaignLayer::attempts(int stage) {
    // Attempts are stored from the first stage of the map on: if that is 101, stage 103 has index
    // 2. A stage outside the map makes at() throw, also one below the first, whose negative
    // difference becomes a huge index.
    return attempts_.at(static_cast<size_t>(stage - map_->data4));
}

void FinalCampaignLayer::refreshSweepShow() {
    ReqOpenEpicMsg request;
    // The last three digits of the chapter, then the difficulty as the final digit: chapter 2003
    // with difficulty 3 gives 33.
    request.set_hurdletypeid(chapter_ % 1000 * 10 + difficulty_);
    GameApi::SendMsg(request);
}

void FinalCampaignLayer::setSweepDataEpic(const RespOpenEpicMsg& reply) {
    // The shorter of both lists sets the limit, so neither is read past its end when the server
    // tells of more or fewer stages than the map has.
    const auto told = std::min(attempts_.size(), static_cast<size_t>(reply.epichrudles_size()));
    for (size_t i = 0; i < told; ++i) {
        const int stage = map_->data4 + static_cast<int>(i);
        // Stages rise with i, so all after the first unreached one are unreached too and keep the
        // count they had.
        if (stage > campaign::lastReached(*map_)) break;
        attempts_[i] = reply.epichrudles(static_cast<int>(i)).surplustimes();
        const FLIGHTLEVEL_CONF* row = CLoadXml::GetXml()->GetFlightLevelData(stage);
        sites_->showAttempts(stage, attempts_[i], row ? row->data4 : 0);
    }
    // Set before showActions, which writes the tickets on the screen.
    sweepTickets_ = reply.booknum();
    showActions();
}

void FinalCampaignLayer::setSweepData(int sweepTickets, int attemptsLeft) {
    sweepTickets_ = sweepTickets;
    attemptsLeft_ = attemptsLeft;
    setText("Label_SweepJuan", itostr(sweepTickets));
    setText("Label_SweepMulti", itostr(attemptsLeft));
    sites_->showAttempts(selected_, attemptsLeft);
    showWayToFight(true, attemptsLeft == 0);
    setEnergyShow();
}

// ---- Fighting

void FinalCampaignLayer::OnAttack() {
    NewGeneralsArray::playAttackSound();
    GameApi::removeGuide();
    addChild(
        NewGeneralsArray::create(ShowGenPosType_Campaign, {this, &FinalCampaignLayer::OnGenArrayCalledBack}),
        2);
}

void FinalCampaignLayer::OnGenArrayCalledBack() {
    if (difficulty_ == campaign::legend && attemptsLeft_ <= 0) {
        return CampaignTip::tell(this, GameApi::GetString(noAttemptsLeft));
    }
    // Has to be settled before the battle, because a victory makes the stage a won one. A first
    // clear needs the last stage of the map, not yet won, and a chapter whose legend is still
    // closed.
    const bool endsChapter = selected_ == map_->data5 && !campaign::isWon(selected_);
    *FinalCampaignLayerData::getInstance() = {
        .chapter = chapter_,
        .difficulty = difficulty_,
        .stage = selected_,
        .isFirstClear = endsChapter && !campaign::isLegendOpen(chapter_),
        .returnsToStage = true,
    };
    FlightMSG::getFlightMSGIndance()->hurdleId = selected_;
    ask<ReqFinalCheckHurdleBattleMsg>(selected_);
}

// ---- Sweeping

void FinalCampaignLayer::OnSweep(bool many) {
    GameApi::playEffect(Sound::opening);
    const auto letTouch = [this](bool on) {
        for (const char* name : {"Button_SweepOnce", "Button_SweepMulti"}) {
            if (Widget* button = widget(name)) button->setTouchEnabled(on);
        }
    };
    // Both buttons rest for a second, so a double tap sends one request. This also holds when only
    // the message about attempts follows.
    letTouch(false);
    after("sweep", 1, [letTouch] { letTouch(true); });
    if (attemptsLeft_ == 0) return CampaignTip::tell(this, GameApi::GetString(noAttemptsLeft));
    // Remembered because the questions after a refusal send the same sweep again through
    // requestSweep.
    sweepsMany_ = many;
    requestSweep(false, withTickets);
}

// The first try goes with tickets and respects a full bag. A refusal can lead to addBagTip or
// addYuanBaoSweepTip, whose confirmation calls this again on other terms. The payment is kept so
// that vipLimitTip can choose its words.
void FinalCampaignLayer::requestSweep(bool despiteFullBag, Payment payment) {
    payment_ = payment;
    ReqRaidHurdleMsg request;
    request.set_hurdleid(selected_);
    request.set_multiple(sweepsMany_ ? 1 : 0);
    request.set_isforceraid(despiteFullBag);
    request.set_status(payment == withGold ? ReqRaidHurdleMsg::COST_GOLD_MULTIPLE
                                           : ReqRaidHurdleMsg::NORMAL_MULTIPLE);
    GameApi::SendMsg(request);
}

void FinalCampaignLayer::addBagTip() {
    CampaignTip::ask(this, "", {this, [this] { requestSweep(true, withTickets); }});
}

void FinalCampaignLayer::addYuanBaoSweepTip() {
    constexpr int goldForTickets = 1231;
    // The text names the tickets that gold has to replace: 10 attempts with 4 tickets lack 6, a
    // single sweep lacks 1.
    const int missing = sweepsMany_ ? attemptsLeft_ - sweepTickets_ : 1;
    // Agreeing to gold also passes true for the full bag.
    CampaignTip::ask(this, GameApi::GetString(goldForTickets, missing),
                     {this, [this] { requestSweep(true, withGold); }});
}

void FinalCampaignLayer::addSweepTicketTip() {
    constexpr int ticketsShort = 1201;
    CampaignTip::tell(this, GameApi::GetString(ticketsShort));
}

void FinalCampaignLayer::vipLimitTip() {
    constexpr int notSoMany = 1211, notForGold = 737;
    CampaignTip::tell(this, GameApi::GetString(payment_ == withGold ? notForGold : notSoMany));
}

// ---- One more attempt at a legend

void FinalCampaignLayer::OnBuy() {
    // Kept apart from selected_, since another stage may be chosen before the check, the question
    // and the purchase are through.
    buyTarget_ = selected_;
    ask<ReqBuyEpicHurdleCheckMsg>(buyTarget_);
}

void FinalCampaignLayer::addBuyEpicTip() {
    GameApi::playEffect(Sound::opening);
    CampaignTip::ask(this, "", {this, [this] { ask<ReqBuyEpicHurdleMsg>(buyTarget_); }},
                     "ui/NewVersionUI/NewCampaignLayer_Confirm.json");
}

void FinalCampaignLayer::setBuyEpicSuccess() {
    // The map shown may not hold the bought stage, and attempts() would throw for it. The new
    // attempt shows at once; the request below then brings the server's own counts.
    if (buyTarget_ >= map_->data4 && buyTarget_ <= map_->data5) {
        sites_->showAttempts(buyTarget_, ++attempts(buyTarget_));
    }
    refreshSweepShow();
}
