/*
 * Lists the day's periods as a row of panels and keeps the state of each up to date once a second.
 * The constructor adds a panel for each period; addToBossList places it, remembers its opening and
 * closing time in entries_ and widens the list. updateRemainTime then goes through entries_ and
 * compares these times with the game clock. The entries hold plain pointers to widgets that the
 * list owns, so both have to be emptied together.
 */
#include "boss/spirit/NewSpiritEntryLayer.h"

#include <algorithm>

#include "boss/spirit/BossFigure.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "data/TownRows.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

NewSpiritEntryLayer::NewSpiritEntryLayer() : Screen("NewSpiritEntryLayer") {
    load("ui/NewVersionUI/NewSpiritChallengeLayer_Entry.json");
    onClick("Button_Close", [this](Widget*) { removeFromParent(); });
    for (const SpiritInfo* period : SpiritManager::periodsOfToday()) {
        if (period) addToBossList(*period);
    }
    updateRemainTime();
    every("remain time", 1, [this] { updateRemainTime(); });
    popUp();
}

void NewSpiritEntryLayer::clearOldData() {
    // The entries go before the widgets they point to, so that the timer never meets a pointer to
    // a removed row.
    entries_.clear();
    if (Widget* list = widget("ScrollView_BossList")) list->removeAllChildren();
}

void NewSpiritEntryLayer::addToBossList(const SpiritInfo& period) {
    Widget* list = widget("ScrollView_BossList");
    Ref<Widget> row = layouts::load("ui/NewVersionUI/NewSpiritChallengeLayer_BossItem.json");
    if (!list || !row) return;
    constexpr float firstScale = 0.62f;
    bosses::show(row, bosses::sideOf(period.data1), firstScale);
    if (Widget* challenge = engine::widget(row, "Button_Challenge")) {
        challenge->onClick(this, &NewSpiritEntryLayer::onBossChallenge);
    }
    // The count is taken before this entry is added, so it is the number of panels to the left:
    // the third one, 300 wide, lands at 600.
    row->setPosition(static_cast<float>(entries_.size()) * row->size().width, 0);
    list->addChild(row);
    entries_.push_back(
        {row, NewDateAndTimeUtil::parseTime(period.data8), NewDateAndTimeUtil::parseTime(period.data9)});
    setSvSize(static_cast<int>(entries_.size()));
}

void NewSpiritEntryLayer::setSvSize(int rows) {
    auto list = widget<ScrollView>("ScrollView_BossList");
    if (!list || entries_.empty()) return;
    const float width = static_cast<float>(rows) * entries_.front().row->size().width;
    // Never narrower than the visible part: two panels of 300 in a list of 900 give 900, four give
    // 1200.
    list->setInnerSize({std::max(width, list->size().width), list->size().height});
}

void NewSpiritEntryLayer::updateRemainTime() {
    constexpr int comesIn = 641, isOver = 642, leavesIn = 651;
    const long now = GamePlayer::GameTime();
    for (const auto& [row, opens, closes] : entries_) {
        // The opening second belongs to the period, the closing second no longer does. With 1000
        // and 4600, the clock at 1000 shows 3600 seconds to go, and at 4600 the period is over.
        // The time computed below is then zero or negative, but the text for that case doesn't use
        // it.
        const bool waits = now < opens, runs = !waits && now < closes;
        const std::string left = NewDateAndTimeUtil::formatGMTime((waits ? opens : closes) - now);
        engine::setText(row, "Label_Time",
                        waits  ? GameApi::GetString(comesIn, left)
                        : runs ? GameApi::GetString(leavesIn, left)
                               : GameApi::GetString(isOver));
        engine::setVisible(row, "ImageView_Status", !waits);
        if (!waits) {
            engine::setPicture(
                row, "ImageView_Status",
                std::string("ui/NewVersionUI/Common/hero_soul_") + (runs ? "begin" : "end") + ".png");
        }
        setUsable(row, "Button_Challenge", runs);
        row->setZ(runs ? 1 : 0);
    }
}

// The request names no boss. That is enough because updateRemainTime leaves the button usable only
// on a panel whose period is running.
void NewSpiritEntryLayer::onBossChallenge() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqSoulsEnterMsg");
}
