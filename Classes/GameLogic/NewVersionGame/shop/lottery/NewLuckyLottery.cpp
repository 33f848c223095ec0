/*
 * Runs the lucky lottery: eight shuffled prizes, the counters of the day and the extra that
 * several draws earn. Buttons send requests, and the replies come back through the change, refresh
 * and show methods. A drawn prize is held in drawn_ while the ring runs, and endDraw turns it into
 * a popup and a message. Panel_Hui lies over the prizes as a stage: it catches touches during the
 * ring and the popup and is disabled otherwise.
 */
#include "shop/lottery/NewLuckyLottery.h"

#include <algorithm>
#include <utility>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Action.h"
#include "items/GameTipsManager.h"
#include "items/NewEquipTipLayer.h"
#include "items/Reward.h"
#include "msg/KqMLotteryDraw.pb.h"
#include "shop/lottery/NewAwardRecordLayer.h"

using namespace engine;

namespace {

constexpr int slots = 8, drawsForExtra = 6;
// Holds each slot number from 1 to 8 once, so showDraw finds a place for whichever slot has won.
constexpr int round[slots] = {1, 2, 3, 5, 8, 7, 6, 4};  // the slots as the ring passes them

}  // namespace

NewLuckyLottery::NewLuckyLottery() : Screen("NewLuckyLottery") {
    load("ui/NewVersionUI/NewLuckyLottery_Main.json");
    BindData();
    onClick("Button_Close", &NewLuckyLottery::onClose);
    onClick("Button_Lottery", &NewLuckyLottery::onOneHundredGet);
    onClick("Button_Award_History", &NewLuckyLottery::onGetHistory);
    onClick("Button_Ling", &NewLuckyLottery::onGetAward);
    // Reads extra_ at the moment of the touch, so it follows the extra that waits now. The prizes
    // in BindData keep their id by value instead, as theirs does not change.
    onClick("ImageView_GetProp", [this](Widget*) { showTip(extra_); });
    onClick("Panel_Hui", &NewLuckyLottery::endDraw);
    // Must start disabled, or the stage would take the touches meant for the prizes.
    setEnabled("Panel_Hui", false);
    popUp();
}

// Another order each time.
void NewLuckyLottery::BindData() {
    const auto& prizes = CLoadXml::GetXml()->GetLuckyLottery();
    std::vector<int> order;
    for (const auto& [slot, row] : prizes) order.push_back(row.data2);
    // Shuffles from the back: the entry at i - 1 changes places with one picked from the bounds 0
    // and i - 1. An empty or single list skips the loop.
    for (size_t i = order.size(); i > 1; --i) {
        std::swap(order[i - 1], order[static_cast<size_t>(randomOn(0, static_cast<int>(i) - 1))]);
    }
    // Cut after the shuffle, so with more than eight rows chance also decides which are shown. The
    // index in prizes_ plus one is the slot number in the widget names.
    order.resize(std::min<size_t>(order.size(), slots));
    prizes_ = order;
    for (size_t i = 0; i < order.size(); ++i) {
        const std::string slot = itostr(static_cast<int>(i) + 1);
        const Reward prize{Reward::item, order[i], 1};
        setPicture("ImageView_Prop_" + slot, prize.picture());
        setPicture("ImageView_Equality" + slot, prize.frame());
        onClick("ImageView_Prop_" + slot, [this, id = prize.id](Widget*) { showTip(id); });
    }
}

void NewLuckyLottery::showTip(int itemId) {
    auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(itemId);
    if (!tip) return;
    addChild(tip, 2);
    tip->setMidPosition();
}

// ---- Buttons

void NewLuckyLottery::onOneHundredGet() {
    LOG_DEBUG("NewLuckyLottery::onOneHundredGet");
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqLottryDrawMsg");
}

void NewLuckyLottery::onGetAward() {
    LOG_DEBUG("NewLuckyLottery::onGetAward");
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqReceiveContinueMsg");
}

void NewLuckyLottery::onGetHistory() {
    LOG_DEBUG("NewLuckyLottery::onGetHistory");
    GameApi::playEffect(Sound::click);
    if (findScreen<NewAwardRecordLayer>()) return;
    addChild(NewAwardRecordLayer::create(), 10);
    // Sent after the screen has been added, because the handler drops the list if it finds no
    // history screen.
    GameApi::SendMsg("ReqLotteryListMsg");
}

void NewLuckyLottery::onClose() {
    LOG_DEBUG("NewLuckyLottery::onClose");
    dismiss();
}

// ---- Replies

void NewLuckyLottery::changeLuckyLotteryData(const RespLotteryDrawInfoMsg& reply) {
    hasTimes_ = reply.hastimes();
    surplusTimes_ = reply.surplustimes();
    recContinueTimes_ = reply.reccontinuetimes();
    setText("LabelAtlas_TodayTotal", itostr(reply.extraawardtimes()));
    showExtra(reply.extraaward());
    showProgress();
}

// Without the field nothing is known to have changed, so the counters stay.
void NewLuckyLottery::changeSurplusTimes(const RespLotteryDrawMsg& reply) {
    if (!reply.has_surplustimes()) return;
    // A draw lowers the number, say from 5 to 4. If it stays or rises, say from 0 to 9, counting
    // has begun anew and the total, the extras taken and the extra itself are out of date, so all
    // are asked for again.
    const bool newDay = reply.surplustimes() >= surplusTimes_;  // nothing of the old one counts any more
    surplusTimes_ = reply.surplustimes();
    showProgress();
    if (newDay) GameApi::SendMsg("ReqLotteryDrawInfoMsg");
}

void NewLuckyLottery::refreshProp(const RespReceiveContinueMsg& reply) {
    // The reply brings no new count of extras, so it is kept here; showProgress then takes six
    // draws off the progress.
    ++recContinueTimes_;
    showProgress();
    // Has to come before showExtra, which overwrites extra_ with the next one. At 0 no extra is
    // known and there is nothing to show.
    if (extra_ != 0) showGetGoodsAnimation({Reward::item, extra_, 1});
    const auto& extras = CLoadXml::GetXml()->GetContinue();
    const auto next = extras.find(reply.newrandomid());
    showExtra(next == extras.end() ? 0 : next->second.data2);
}

// With 20 draws a day, 7 left and 1 extra taken, 13 are drawn and the progress is 13 - 6 = 7, so
// the extra can be taken; afterwards it is 1. Just after a new day the old count of extras can
// make it negative, which is shown as 0.
void NewLuckyLottery::showProgress() {
    const int drawn = hasTimes_ - surplusTimes_;
    const int progress = drawn - drawsForExtra * recContinueTimes_;
    setText("Label_TodayTotal", itostr(hasTimes_));
    setText("Label_TodayFirst", itostr(drawn));
    setText("LabelAtlas_TodayFirst", itostr(std::max(progress, 0)));
    setEnabled("Button_Ling", progress >= drawsForExtra);
}

void NewLuckyLottery::showExtra(int itemId) {
    extra_ = itemId;
    const Reward extra{Reward::item, itemId, 1};
    setPicture("ImageView_GetProp", extra.picture());
    setPicture("ImageView_Equlityget", extra.frame());
}

void NewLuckyLottery::reconnected() { GameApi::SendMsg("ReqLotteryDrawInfoMsg"); }

// ---- The prize

void NewLuckyLottery::showDraw(const Reward& prize) {
    // Without this, drawn_ would be overwritten and the earlier prize never announced.
    endDraw();  // of an earlier one
    // Set before the checks, since endDraw announces what is in drawn_. If the ring, the stage or
    // the slot is missing, the prize is still shown, just without the run.
    drawn_ = prize;
    Widget *ring = widget("ImageView_Ring"), *stage = widget("Panel_Hui");
    const auto slot = std::ranges::find(prizes_, prize.id);
    if (!ring || !stage || slot == prizes_.end()) return endDraw();
    const int last = static_cast<int>(slot - prizes_.begin()) + 1;
    // Turns the slot into its place on the ring. For prizes_[4], last is 5 and stop is 3; the run
    // then has the steps 0 to 11, one full round and more, and 11 % 8 = 3 leads back to slot 5.
    const auto stop = std::ranges::find(round, last) - std::begin(round);
    std::vector<Ref<NodeAction>> steps{show()};
    for (int step = 0; step <= slots + stop; ++step) {
        const Widget* cell = widget("ImageView_Equality" + itostr(round[step % slots]));
        if (!cell) return endDraw();
        // Grows from 0 to 1 over the run. Squared, it keeps the ring quick for long and slows it
        // towards the end: 0.03 seconds at first, 0.0475 halfway, 0.1 at the last cell.
        const float slower = static_cast<float>(step) / static_cast<float>(slots + stop);
        steps.push_back(place(cell->position()));
        steps.push_back(delay(0.03f + 0.07f * slower * slower));
    }
    steps.push_back(delay(0.2f));
    steps.push_back(call({this, &NewLuckyLottery::endDraw}));
    ring->run(sequence(std::move(steps)));
    // Also removes the popup that endDraw may just have put there for an earlier prize.
    stage->removeAllChildren();
    stage->setOpacity(1);  // takes touches, but does not hide the prizes
    stage->setEnabled(true);
}

// Reached by a touch, by the end of the run, by the next draw and when the ring cannot run. A
// count of 0 means that no draw is pending, so a second call, such as a touch during the popup,
// does nothing.
void NewLuckyLottery::endDraw() {
    if (drawn_.count == 0) return;
    // Cleared before anything is shown, so the prize is announced once.
    const Reward prize = std::exchange(drawn_, {});
    if (Widget* ring = widget("ImageView_Ring")) {
        ring->stopActions();
        ring->setVisible(false);
    }
    showGetGoodsAnimation(prize);
    GameApi::SendError(prize.gained());
}

void NewLuckyLottery::showGetGoodsAnimation(const Reward& prize) {
    Widget* stage = widget("Panel_Hui");
    Ref<Widget> popup = layouts::load("ui/NewVersionUI/NewLuckyLotteryAnimate.json");
    if (!stage || !popup) return;
    GameApi::playEffect(Sound::prize);
    prize.showIn(popup);
    engine::setText(popup, "Label_Name", prize.name());
    popup->setAnchor({0.5f, 0.5f});
    popup->setScale(0);
    const Vec2 middle{stage->size().width / 2, stage->size().height / 2 - 60};  // below the tip stack
    // Starts 80 lower than it ends. On a stage 600 high it moves from 160 to 240.
    popup->setPosition(middle.x, middle.y - 80);
    stage->removeAllChildren();  // an earlier one that still stands there
    stage->setEnabled(true);
    // showDraw leaves the stage at opacity 1, so it has to be brought back for the popup.
    stage->run(fadeIn(0.15f));
    stage->addChild(popup);
    // Takes 0.3 + 0.2 + 0.1 + 1 = 1.6 seconds. The stage must then be disabled, or it would go on
    // catching the touches for the prizes.
    popup->run(sequence({easeSineIn(together({engine::moveTo(0.3f, middle), scaleTo(0.3f, 1.5f)})),
                         easeSineIn(scaleTo(0.2f, 0.8f)), easeSineIn(scaleTo(0.1f, 1.8f)), delay(1),
                         call({this, [stage] { stage->setEnabled(false); }}), removeSelf()}));
}
