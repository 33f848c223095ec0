#include "GameLogic/NewVersionGame/guild/battle/NewGuildBattleMapLayer.h"

#include <algorithm>

#include "core/NewDateAndTimeUtil.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/scene/Action.h"
#include "engine/ui/Layout.h"
#include "GameLogic/NewVersionGame/guild/battle/NewGuildLevelInfoLayer.h"
#include "GameLogic/NewVersionGame/guild/GuildManager.h"

using namespace engine;

namespace {

constexpr int stages = 9;
constexpr Color ahead{166, 166, 166}, reached{255, 255, 255};

}  // namespace

int soldierPercent(int part, int whole) {
    if (whole <= 0) return 0;
    return std::clamp(static_cast<int>(static_cast<double>(part) / whole * 100), 0, 100);
}

NewGuildBattleMapLayer::NewGuildBattleMapLayer() : GuildPopup("NewGuildBattleMapLayer") {
    load("ui/NewVersionUI/NewGuildBattleLayer_Map_1.json");
    for (int stage = 1; stage <= stages; ++stage) {
        onClick("Button_Level" + itostr(stage), [this, stage](Widget*) { onBtnLevel(stage); });
    }
    onClick("Button_HurtRank", [](Widget*) { GameApi::SendMsg("ReqBattleGuildRankShowMsg"); });
    onClick("Button_Back", &NewGuildBattleMapLayer::onBtnClose);
    countDown();
    every("clock", 0.5f, [this] { countDown(); });
}

// How long the battle goes on, as long as today's times tell it.
void NewGuildBattleMapLayer::countDown() {
    const int left = GuildManager::getGuildManager()->getBattleEndTime() - GamePlayer::GameTime();
    const int started = GamePlayer::GameTime() - GuildManager::getGuildManager()->getBattleStartTime();
    setVisible("Panel_CountDown", left > 0 && started >= 0);
    setText("Label_CountDown", NewDateAndTimeUtil::formatGMTime(std::max(left, 0)));
}

void NewGuildBattleMapLayer::initMap(int stage, int soldiers, int allSoldiers) {
    soldiers_ = soldiers;
    GuildManager::getGuildManager()->setCurLevel(stage);
    for (int each = 1; each <= stages; ++each) showStage(each, stage);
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
    engine::setVisible(button, "ImageView_CurBlood", false);
    engine::setVisible(button, "ImageView_CurLevel", false);
}

void NewGuildBattleMapLayer::showSoldiers(Widget* stage, int percent) {
    engine::setVisible(stage, "ImageView_CurBlood", true);
    engine::setPercent(stage, "LoadingBar_CurBlood", static_cast<float>(percent));
    engine::setText(stage, "Label_CurBlood", itostr(percent) + "%");
    Widget* marker = engine::widget(stage, "ImageView_CurLevel");
    if (!marker) return;
    marker->setVisible(true);
    if (marker->hasActions()) return;
    const Vec2 place = marker->position();
    marker->run(
        repeatForever(sequence({engine::moveTo(0.2f, place - Vec2{0, 5}), engine::moveTo(0.2f, place)})));
}

void NewGuildBattleMapLayer::onBtnLevel(int stage) {
    constexpr int notYet = 694;
    const int current = GuildManager::getGuildManager()->getCurLevel();
    if (stage > current) return GameApi::SendError(notYet);
    if (stage == current && soldiers_ != 0) addChild(NewGuildLevelInfoLayer::create(), 1);
}
