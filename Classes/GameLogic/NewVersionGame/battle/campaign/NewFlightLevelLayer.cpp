/*
 * Lists a chapter's stages in one difficulty and shows the story, gains and prizes of the selected
 * one. Changing the difficulty swaps the map row and rebuilds the list, and each open stage
 * selects itself as it is added, so the last open one ends up selected. A tap on another stage
 * only selects it; a tap on the selected one checks the role's level and writes the stage into
 * fresh sweep data. The remembered difficulty is shared by successive lists, while the selection
 * belongs to this one.
 */
#include "battle/campaign/NewFlightLevelLayer.h"
#include "data/ItemRows.h"

#include "battle/campaign/CampaignProgress.h"
#include "battle/campaign/NewGameSweepData.h"
#include "battle/GameHurdleManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Label.h"
#include "items/Reward.h"
#include "msg/KqMHurdle.pb.h"
#include "vo/KqVHurdle.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr const char* tabs[] = {"Button_normal", "Button_advance", "Button_epic"};
constexpr const char* options[] = {"Normal Mode Level Option!", "Advance Mode Level Option",
                                   "Epic Mode Level Option"};
constexpr int shownPrizes = 2;

// The next list opens where the last one was, unless that was closed.
int lastDifficulty = 1;

// A stage without a record counts as zero stars.
int starsOf(int stage) {
    const VHurdle* record = GameHurdleManager::GetHurdleManagerIndance()->getPassVHurdle(stage);
    return record ? record->star() : 0;
}

}  // namespace

NewFlightLevelLayer::NewFlightLevelLayer(int chapterId) : Screen("NewFlightLevelLayer"), chapter_(chapterId) {
    load("ui/NewVersionUI/NewBattleLayer.json");
    list_ = widget<ScrollView>("ScrollView_level");
    onClick("Button_close", &NewFlightLevelLayer::OnClose);
    onClick("Button_box", &NewFlightLevelLayer::OnBtnGiftBox);
    if (Widget* chest = widget("Button_box")) chest->setTouchEnabled(false);
    // Tabs are indexed from 0 and difficulties from 1, hence the i + 1 here and in showDifficulty.
    for (int i = 0; i < std::ssize(tabs); ++i) {
        onClick(tabs[i], [this, i](Widget*) {
            LOG_INFO("%s", options[i]);
            showDifficulty(i + 1);
        });
    }
    // The remembered difficulty may come from another chapter. If this one has no map for it, the
    // list falls back to 1, because showDifficulty would return without filling anything.
    showDifficulty(CLoadXml::GetXml()->GetNewMapDataForBuildId(chapter_, lastDifficulty) ? lastDifficulty
                                                                                         : 1);
    setVisible("Button_advance", CLoadXml::GetXml()->GetMaxHardLv(chapter_) > 1);
    setVisible("Button_epic", false);
    popUp();
}

// ---- Buttons

void NewFlightLevelLayer::showDifficulty(int difficulty) {
    const NEWMAP_DATA* map = CLoadXml::GetXml()->GetNewMapDataForBuildId(chapter_, difficulty);
    // Leaves before anything is changed, so a difficulty without a map keeps the present list, tab
    // and remembered value.
    if (!map || !list_) return;
    map_ = map;
    lastDifficulty = difficulty;
    // The tab of the difficulty on show can't be used, which spares a needless rebuild.
    for (int i = 0; i < std::ssize(tabs); ++i) setUsable(root(), tabs[i], i + 1 != difficulty);
    const int stars = GameHurdleManager::GetHurdleManagerIndance()->getStarNum(map->data4, map->data5);
    setText("Label_StartNum", itostr(stars) + "/" + itostr(map->data6));
    setPicture("ImageView_topBg", "ui/NewVersionUI/FlightScene/LevelBg/" + map->data12);
    setPicture("ImageView_hlg", "ui/NewVersionUI/Common/" + map->data12);

    list_->removeAllChildren();
    // The selected cell has just been removed with the others, and its id must not be taken for a
    // selection in the new list. addStage counts the open stages anew.
    selected_ = -1;
    openStages_ = 0;
    for (int id = map->data4; id <= map->data5; ++id) {
        if (const FLIGHTLEVEL_CONF* stage = CLoadXml::GetXml()->GetFlightLevelData(id)) addStage(*stage);
    }
    list_->layOut();
    constexpr int fitIn = 5;
    const int count = map->data5 - map->data4 + 1;
    // From five open stages on, the list scrolls by their share of the chapter: 6 of 10 gives 60
    // percent, while 4 of 10 stays at the top with 0. The count comes from the id range, which
    // holds at least one stage once five are open.
    const int percent = openStages_ >= fitIn ? openStages_ * 100 / count : 0;
    list_->scrollToPercent(static_cast<float>(percent), 0.5f, false);
}

void NewFlightLevelLayer::addStage(const FLIGHTLEVEL_CONF& stage) {
    Ref<Widget> cell = layouts::load("ui/NewVersionUI/NewBattleLevelItem.json");
    if (!cell) return;
    cell->setName("FlightLevelItem_" + itostr(stage.data1));
    cell->setTag(stage.data1);
    const std::string picture = "ui/NewVersionUI/FlightScene/LevelSmallImg/" + itostr(stage.data17) + ".png";
    for (const char* name : {"ImageView_sel", "ImageView_unsel"}) engine::setPicture(cell, name, picture);
    for (const char* name : {"Label_LevelName", "Label_UnLevelName"})
        engine::setText(cell, name, stageName(stage));
    // The images count from 0, so two stars show star0 and star1.
    for (int star = 0; star < 3; ++star) {
        engine::setVisible(cell, "ImageView_star" + itostr(star), star < starsOf(stage.data1));
    }
    engine::setVisible(cell, "Panel_Select", false);
    const bool open = campaign::isReached(stage.data1);
    engine::setVisible(cell, "ImageView_Lock", !open);
    for (int i = 0; i < 3; ++i) engine::setVisible(cell, "ImageView_bound" + itostr(i), open);
    // The cell has to be in the list before select runs, since select finds it there by its tag.
    list_->addChild(cell);
    // A locked stage stays visible but gets no click handler, so it can't reach OnItemSelect.
    if (!open) return;
    ++openStages_;
    cell->setTouchEnabled(true);
    cell->onClick(this, [this](Widget* sender) { OnItemSelect(sender->tag()); });
    select(stage.data1);
}

void NewFlightLevelLayer::OnItemSelect(int id) {
    LOG_INFO("NewFlightLevelLayer::OnItemSelect");
    // Taps are dropped while a request is under way, so neither the selection nor the sweep data
    // changes beneath it.
    if (sending_) return;
    if (id != selected_) return select(id);
    constexpr int levelTooLow = 373;
    const FLIGHTLEVEL_CONF* stage = CLoadXml::GetXml()->GetFlightLevelData(id);
    // A role exactly at the required level passes. The error carries that level as its argument.
    if (GamePlayer::GetPlayer()->GetRole()->level() < stage->data21) {
        return GameApi::SendError(levelTooLow, stage->data21);
    }
    // Old data is thrown away first; otherwise title, tickets or results of an earlier stage would
    // stay beside the new id.
    NewGameSweepData::deleteSelf();
    NewGameSweepData* sweep = NewGameSweepData::getInstance();
    sweep->stage = id;
    sweep->hasThreeStars = starsOf(id) == 3;
}

void NewFlightLevelLayer::select(int id) {
    // Visits the cell that loses the selection and the one that gains it. On a fresh list the
    // first is -1, and an id without a cell is passed over.
    for (int other : {selected_, id}) {
        Node* cell = list_->childWithTag(other);
        if (!cell) continue;
        engine::setVisible(cell, "Panel_Select", other == id);
        engine::setVisible(cell, "Panel_UnSelect", other != id);
        Widget* enter = engine::widget(cell, "ImageView_ClickEnter");
        // Stopped in both cases: the old cell must cease blinking, and the new one must not run
        // two blinks at once.
        if (enter) enter->stopActions();
        if (enter && other == id) enter->run(repeatForever(sequence({blink(0.5f, 1), delay(0.2f)})));
    }
    selected_ = id;

    const FLIGHTLEVEL_CONF* stage = CLoadXml::GetXml()->GetFlightLevelData(id);
    for (const char* name : {"Label_introduce", "Label_introduce2"}) {
        if (auto story = widget<Label>(name)) {
            story->setArea(600, 100);
            story->setText(stage->data16);
        }
    }
    setText("LabelAtlas_exp", itostr(stage->data13));
    setText("LabelAtlas_coin", itostr(stage->data12));
    const auto prizes = GameHurdleManager::GetHurdleManagerIndance()->getRewardItemData(id);
    for (int i = 0; i < shownPrizes; ++i) {
        const std::string number = itostr(i + 1);
        Widget* icon = widget("ImageView_prop" + number);
        if (!icon) continue;
        // A stage with fewer prizes than places hides the spare icons and takes their touch away,
        // because an earlier stage may have left them showing.
        const bool exists = i < std::ssize(prizes);
        icon->setVisible(exists);
        icon->setTouchEnabled(exists);
        if (!exists) continue;
        const RewardItemData& prize = prizes[static_cast<size_t>(i)];
        setPicture("ImageView_prop" + number, "ui/NewVersionUI/Item/" + prize.item->icon);
        setText("Label_propNum" + number, "x" + itostr(prize.count));
        // The reward is copied into the handler, as the list of prizes is gone once this method
        // returns.
        icon->onClick(this, [this, reward = Reward{Reward::item, prize.item->itemId, prize.count}](Widget*) {
            if (Ref<Node> tip = reward.tip()) addChild(tip, 2);
        });
    }
}

// Asks the server to start the battle for the current selection, so a stage must have been
// selected before.
void NewFlightLevelLayer::newHelpEnterFlight() const {
    ReqBattleHurdleMsg request;
    request.set_hurdleid(selected_);
    GameApi::SendMsg(request);
}

// What the stars of the whole chapter are worth.
void NewFlightLevelLayer::OnBtnGiftBox() {
    Widget* chest = load("ui/NewVersionUI/NewBattleAwardInfo.json", Margins::covered, 10086);
    engine::setText(chest, "LabelAtlas_coin", itostr(map_->data9));
    engine::setText(chest, "LabelAtlas_ingot", itostr(map_->data7));
    engine::setText(chest, "LabelAtlas_power", itostr(map_->data8));
    Node* layer = chest->parent();
    if (Widget* close = engine::widget(chest, "Button_awardClose")) {
        // Takes away the chest's parent rather than the chest alone, so the whole layer goes.
        close->onClick(this, [layer](Widget*) { layer->removeFromParent(); });
    }
    Widget* prize = engine::widget(chest, "ImageView_GetHurdReward");
    const int stars = GameHurdleManager::GetHurdleManagerIndance()->getStarNum(map_->data4, map_->data5);
    // Reaching the required number is enough: with 30 required, 29 stars leave the picture
    // untouchable and 30 make it react and change colour.
    if (!prize || stars < map_->data6) return;
    prize->setTouchEnabled(true);
    prize->onClick(this, [](Widget*) { LOG_INFO("NewFlightLevelLayer::OnGetHurdReward"); });
    prize->run(repeatForever(sequence({tintBy(1, 0, 255, 255), tintBy(1, 255, 0, 0)})));
}

void NewFlightLevelLayer::OnClose() {
    lastDifficulty = 1;
    close();
}
