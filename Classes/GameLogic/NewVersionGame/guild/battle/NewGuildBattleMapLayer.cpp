/*
 * Shows the nine stages of the guild battle and runs its two clocks, one to the start and one to
 * the end. initMap takes a new state: it hides the panels, picks a clock by the times in
 * GuildManager and paints the stages by comparing their numbers with the current one. The current
 * stage is kept in GuildManager, where other screens read it, but the soldiers left are kept here.
 * Until initMap has run soldiers_ is 0, and a click on a stage opens nothing.
 */
#include "guild/battle/NewGuildBattleMapLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Layout.h"
#include "guild/battle/NewGuildLevelInfoLayer.h"
#include "guild/GuildManager.h"

using namespace engine;

namespace {

constexpr int stages = 9;
constexpr Color ahead{166, 166, 166}, reached{255, 255, 255};

}  // namespace

// The division runs in double, so no product can overflow an int, and the fraction is cut off
// rather than rounded: 1 of 3 gives 33, 999 of 1000 gives 99, 1 of 1000 gives 0 though a soldier
// is left. A whole of zero or less gives 0 before anything is divided.
int soldierPercent(int part, int whole) {
    if (whole <= 0) return 0;
    return std::clamp(static_cast<int>(static_cast<double>(part) / whole * 100), 0, 100);
}

NewGuildBattleMapLayer::NewGuildBattleMapLayer() : Screen("NewGuildBattleMapLayer", Covers::all) {
    load("ui/NewVersionUI/NewGuildBattleLayer_Map_1.json");
    for (int stage = 1; stage <= stages; ++stage) {
        onClick("Button_Level" + itostr(stage), [this, stage](Widget*) { onBtnLevel(stage); });
    }
    onClick("Button_HurtRank", &NewGuildBattleMapLayer::onBtnHurtRank);
    onClick("Button_Back", &NewGuildBattleMapLayer::onBtnBack);
    initPrepareMap();
}

void NewGuildBattleMapLayer::onBtnHurtRank() {
    LOG_DEBUG("onBtnHurtRank");
    GameApi::SendMsg("ReqBattleGuildRankShowMsg");
}

void NewGuildBattleMapLayer::reconnected() { GameApi::SendMsg("ReqBattleGuildShowMsg"); }

void NewGuildBattleMapLayer::onBtnBack() { removeFromParent(); }
void NewGuildBattleMapLayer::clickClose() { removeFromParent(); }

// ---- The clocks

void NewGuildBattleMapLayer::initPrepareMap() {
    // Hides whatever a clock may have shown, so that a map set up again keeps no panel of its
    // former state.
    setVeil(false);
    setVisible("Panel_CountDown", false);
    setVisible("Panel_End", false);
    setVisible("Panel_TimeLeft", false);
}

void NewGuildBattleMapLayer::setVeil(bool visible) {
    setVisible("Panel_GrayBg", visible);
    // Touch goes with visibility: the veil catches clicks while it is shown and lets go of them
    // when it is hidden.
    if (Widget* veil = widget("Panel_GrayBg")) veil->setTouchEnabled(visible);
}

// The server decides when the map opens. At an hour when today's times know of no battle there is no clock.
void NewGuildBattleMapLayer::startClocks() {
    GuildManager* store = GuildManager::getGuildManager();
    const int now = GamePlayer::GameTime(), start = store->getBattleStartTime(),
              end = store->getBattleEndTime();  // of this battle, also when the game sleeps over midnight
    // The old timers hold the start or end they captured, so they must go before new ones are set.
    stopTimers();
    // With preparation at 100, start at 200 and end at 300, a time of 150 counts to the start, 200
    // already counts to the end, and 99 or 300 runs no clock.
    if (now < store->getBattlePrepTime() || now >= end) return;
    constexpr float seconds = 0.5f;
    if (now < start) {
        // The timer is set first and the update called by hand after it: the label is filled at
        // once, and if the time has just run out the update can stop the timer by name.
        every("start", seconds, [this, start] { updateRemainTimeToStart(start); });
        updateRemainTimeToStart(start);
    } else {
        every("end", seconds, [this, end] { updateRemainTimeToEnd(end); });
        updateRemainTimeToEnd(end);
    }
}

void NewGuildBattleMapLayer::updateRemainTimeToStart(int start) {
    const int left = start - GamePlayer::GameTime();
    setVeil(left > 0);
    setVisible("Panel_CountDown", left > 0);
    if (left <= 0) {
        // Stopped before the request, else the message would go out again every half second.
        stopTimer("start");
        return GameApi::SendMsg("ReqBattleGuildShowMsg");
    }
    std::string time = NewDateAndTimeUtil::formatGMTime(left);  // "00:05:09" is shown as "05 09"
    // Cuts up to and including the first colon. Without a colon find gives npos, npos + 1 wraps to
    // 0, and the text stays whole.
    time.erase(0, time.find(':') + 1);
    setText("LabelAtlas_183", replace_all(time, ":", " "));
}

void NewGuildBattleMapLayer::updateRemainTimeToEnd(int end) {
    const int left = end - GamePlayer::GameTime();
    setVisible("Panel_TimeLeft", left > 0);
    // The timer may fire a little after the end; max keeps -1 from reaching the formatter.
    setText("Label_CountDown", NewDateAndTimeUtil::formatGMTime(std::max(left, 0)));
    if (left > 0) return;
    stopTimer("end");
    setVeil(true);
    setVisible("Panel_CountDown", false);
    setVisible("Panel_End", true);
    // Only now does the veil get a click handler, so before the end a click on it does not close
    // the map.
    onClick("Panel_GrayBg", &NewGuildBattleMapLayer::clickClose);
}

// ---- The stages

void NewGuildBattleMapLayer::initMap(int stage, int soldiers, int allSoldiers) {
    // Must come before startClocks, since it hides the very panels that the clock shows.
    initPrepareMap();
    startClocks();
    soldiers_ = soldiers;
    GuildManager::getGuildManager()->setCurLevel(stage);
    for (int each = 1; each <= stages; ++each) showStage(each, stage);
    // Without soldiers, or with a stage outside 1 to 9, no stage gets the bar and the marker.
    // Stage 10 would thus paint all nine as reached and mark none.
    if (soldiers == 0 || stage < 1 || stage > stages) return;
    if (Widget* button = widget("Button_Level" + itostr(stage))) {
        showSoldiers(button, soldierPercent(soldiers, allSoldiers));
    }
}

void NewGuildBattleMapLayer::showStage(int stage, int current) {
    Widget* button = widget("Button_Level" + itostr(stage));
    if (!button) return;
    const bool isReached = stage <= current;
    const GuildBattle* row = CLoadXml::GetXml()->getGuildBattleById(stage);
    button->setTint(isReached ? reached : ahead);
    engine::setText(button, "Label_LevelName", row ? row->data2 : "");
    engine::setVisible(button, "ImageView_Th", isReached);
    engine::setVisible(button, "ImageView_NotTh", !isReached);
    // Switched off for each stage, as the one that was current before may still show them; initMap
    // then switches them on for a single stage.
    engine::setVisible(button, "ImageView_CurBlood", false);
    engine::setVisible(button, "ImageView_CurLevel", false);
}

void NewGuildBattleMapLayer::showSoldiers(Widget* stage, int percent) {
    engine::setVisible(stage, "ImageView_CurBlood", true);
    engine::setPercent(stage, "LoadingBar_CurBlood", static_cast<float>(percent));
    addSoldierRationLabel(stage, percent);
    Widget* marker = engine::widget(stage, "ImageView_CurLevel");
    if (!marker) return;
    marker->setVisible(true);
    // A marker that already swings is left alone. Its position would be read in the middle of the
    // swing, and the marker would wander off its place with each new state.
    if (marker->hasActions()) return;
    const Vec2 place = marker->position();
    marker->run(
        repeatForever(sequence({engine::moveTo(0.2f, place - Vec2{0, 5}), engine::moveTo(0.2f, place)})));
}

void NewGuildBattleMapLayer::addSoldierRationLabel(Widget* stage, int percent) {
    engine::setText(stage, "Label_CurBlood", itostr(percent) + "%");
}

void NewGuildBattleMapLayer::onBtnLevel(int stage) {
    constexpr int notYet = 694;
    LOG_DEBUG("level id:%d", stage);
    const int current = GuildManager::getGuildManager()->getCurLevel();
    // With stage 4 current, a click on 5 gives a message, a click on 3 only a debug line, and a
    // click on 4 opens the stage if soldiers are left.
    if (stage > current) return GameApi::SendError(notYet);
    if (stage < current) LOG_DEBUG("less than current level");
    if (stage == current && soldiers_ != 0) addChild(NewGuildLevelInfoLayer::create(), 1);
}
