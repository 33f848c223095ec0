/*
 * Opens the campaign screen and keeps it in step with the chapter, difficulty and stage being
 * looked at. The static ways in check whether the player may go there, then openChapter hangs a
 * new screen into the town. From then on each change of page or difficulty goes through
 * showChapter, which sets the shared state (map_, chapter_, difficulty_, selected_) and rebuilds
 * what depends on it. FinalCampaignLayerData outlives the screen, so openChapter and shown() use
 * it to pick up where a battle left off.
 */
#include "battle/FinalCampaignLayer.h"

#include "battle/campaign/CampaignProgress.h"
#include "battle/campaign/CampaignTip.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "generals/NewMentoringLayer.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr int firstChapter = 1001, lastChapter = 1012;
constexpr int notReached = 375;

bool isLevelReached(int chapter) {
    return GamePlayer::GetPlayer()->GetRole()->level() >= campaign::levelOf(chapter);
}

const NEWMAP_DATA* mapOf(int chapter, int difficulty) {
    return CLoadXml::GetXml()->GetNewMapDataForBuildId(chapter, difficulty);
}

// The chapter can be entered by way of this stage; a text says why not.
bool mayEnter(int chapter, int difficulty, int stage) {
    // The tests run in this order because a missing map has no usable stage: OnStage passes 0
    // then, and the first branch refuses before isReached is asked. The normal map must exist even
    // when legend is wanted. The text doubles as the result, empty meaning yes.
    constexpr int noSuchChapter = 1091, levelTooLow = 1203;
    std::string refusal;
    if (!mapOf(chapter, campaign::normal) || !mapOf(chapter, difficulty)) {
        refusal = GameApi::GetString(noSuchChapter);
    } else if (!campaign::isReached(stage)) {
        refusal = GameApi::GetString(notReached);
    } else if (!isLevelReached(chapter)) {
        refusal = GameApi::GetString(levelTooLow, campaign::levelOf(chapter));
    }
    GameApi::playEffect(refusal.empty() ? Sound::opening : Sound::click);
    if (!refusal.empty()) GameApi::SendError(refusal);
    return refusal.empty();
}

}  // namespace

FinalCampaignLayerData* FinalCampaignLayerData::getInstance() {
    static FinalCampaignLayerData data;
    return &data;
}

// ---- Ways in

namespace {

// Does nothing without a town or while a campaign screen is registered, so there is one at a time.
// After a battle the remembered chapter and difficulty replace the arguments.
void openChapter(int chapter, int difficulty, int stage) {
    auto town = Town::getInstance();
    if (!town || GamePlayer::GetPlayer()->GetRegisterLayer("FinalCampaignLayer")) return;
    FinalCampaignLayerData* last = FinalCampaignLayerData::getInstance();
    if (last->returnsToStage) {
        if (GamePlayer::GetPlayer()->GetRegisterLayer("NewFlightLevelLayer")) return;
        chapter = last->chapter;
        difficulty = last->difficulty;
        // As long as the chapter goes on, the newest stage is what comes next.
        const NEWMAP_DATA* map = mapOf(chapter, difficulty);
        // Once the chapter's last stage (data5) is won, the player gets the stage just fought
        // again. Before that 0 is passed, and showChapter picks the last one reached.
        stage = map && campaign::isWon(map->data5) ? last->stage : 0;
    }
    last->chapter = chapter;
    town->addChild(make<FinalCampaignLayer>(chapter, difficulty, stage), Town::featureZ);
}

}  // namespace

void FinalCampaignLayer::EnterLatestWar(int difficulty) {
    // Goes from the newest chapter down and takes the first that has a map, a reached first stage
    // and a low enough level. If 1005 fails on level alone and 1004 passes, 1004 opens. OnStage
    // then checks once more.
    for (int chapter = lastChapter; chapter >= firstChapter; --chapter) {
        const NEWMAP_DATA* map = mapOf(chapter, difficulty);
        // Who is too low for the newest chapter still has the one before.
        if (!map || !campaign::isReached(map->data4) || !isLevelReached(chapter)) continue;
        return OnStage(chapter, difficulty);
    }
    GameApi::SendError(notReached);
}

// The first stage of the normal map is the gate even for legend. A legend that is still closed is
// therefore not refused here; the constructor falls back to normal for it.
void FinalCampaignLayer::OnStage(int chapter, int difficulty) {
    const NEWMAP_DATA* map = mapOf(chapter, campaign::normal);
    if (mayEnter(chapter, difficulty, map ? map->data4 : 0)) openChapter(chapter, difficulty, 0);
}

void FinalCampaignLayer::OnStage(int hurdleId) {
    // The stage id alone yields chapter and difficulty, and the same stage is selected when the
    // screen opens.
    const int chapter = CLoadXml::GetXml()->GetNewMapBuildId(hurdleId);
    const int difficulty = campaign::difficultyOf(hurdleId);
    if (mayEnter(chapter, difficulty, hurdleId)) openChapter(chapter, difficulty, hurdleId);
}

FinalCampaignLayer::FinalCampaignLayer(int chapter, int difficulty, int stage)
    : Screen("FinalCampaignLayer"), card_(this, load("ui/NewVersionUI/FinalCampaignLayer.json")) {
    useAnimations("Ani/zhangyi_jianzhu_bg/zhangyi_jianzhu_bg.ExportJson");
    load("ui/NewVersionUI/FinalCampaignBg.json", Margins::open, 0);
    // Stays hidden: initScrollView only reads its position, to place the real map there.
    setVisible("ScrollView_Map", false);
    onClick("Button_Close", &FinalCampaignLayer::CallClose);
    onClick("Button_Normal", &FinalCampaignLayer::OnNormal);
    onClick("Button_Legend", &FinalCampaignLayer::OnLegend);
    onClick("Button_Left", [this](Widget*) { turnPage(-1); });
    onClick("Button_Right", [this](Widget*) { turnPage(1); });
    blinkBetween(widget("Button_Left"));
    blinkBetween(widget("Button_Right"));
    for (const char* name : {"ImageView_Bg_Left", "ImageView_Bg_Right"}) {
        if (Widget* area = widget(name)) area->onTouch(this, &FinalCampaignLayer::onSwipe);
    }
    bindActions();

    // A stage of the legend map means nothing on the normal one, so it is dropped together with
    // the difficulty. OnLegend has to come after showChapter, because its refusal reads
    // difficulty_ and map_.
    const bool closedLegend = difficulty == campaign::legend && !campaign::isLegendOpen(chapter);
    showChapter(chapter, closedLegend ? campaign::normal : difficulty, closedLegend ? 0 : stage);
    if (closedLegend) OnLegend();  // says what is missing
    GamePlayer::GetPlayer()->setLayerLoaded("FinalCampaignLayer", true);
}

// ---- The chapter

void FinalCampaignLayer::showChapter(int chapter, int difficulty, int stage) {
    const NEWMAP_DATA* map = mapOf(chapter, difficulty);
    // Without a map nothing has been touched yet, and the page stays as it was.
    if (!map) return;
    CampaignTip::closeOpen();
    map_ = map;
    chapter_ = chapter;
    difficulty_ = difficulty;
    constexpr int withoutLimit = 10;
    // One entry for each stage from data4 to data5: 101 to 112 gives 12. The max keeps a reversed
    // range from turning into a huge size. Legend starts at 0 until the attempts asked for by
    // refreshSweepShow are known.
    attempts_.assign(static_cast<size_t>(std::max(map->data5 - map->data4 + 1, 0)),
                     difficulty == campaign::normal ? withoutLimit : 0);
    selected_ = stage != 0 ? stage : campaign::lastReached(*map);
    // A stage from another map, or none reached, ends as 0, which means that no stage can be
    // fought. The calls below read selected_ and map_, so both must be settled by now.
    if (selected_ < map->data4 || selected_ > map->data5) selected_ = 0;
    initScrollView();
    showNavigation();
    setItemShow();
    refreshSweepShow();
}

void FinalCampaignLayer::initScrollView() {
    if (mapLayer_) mapLayer_->removeFromParent();
    Widget* root =
        load("ui/NewVersionUI/FinalCampaignMap_" + itostr(map_->data14) + ".json", Margins::open, 0);
    // The parent is kept, not the root, so that the next chapter can remove everything that load
    // has added.
    mapLayer_ = root->parent();
    const Widget* place = widget("ScrollView_Map");
    sites_ = std::make_unique<CampaignMap>(root, place ? place->position() : Vec2{}, *map_,
                                           Handler<int>(this, &FinalCampaignLayer::onSelect));
    sites_->bringIntoView(selected_);
    sites_->select(selected_);
    if (GameApi::IsTheNewGuide("Click_campaign1")) sites_->holdStill();
    // Won stages out of those on this map, such as 5/12.
    setText("Label_Num", itostr(sites_->wonStages()) + "/" + itostr(map_->data5 - map_->data4 + 1));
}

void FinalCampaignLayer::showNavigation() {
    constexpr Color white{255, 255, 255}, grey{166, 166, 166};
    setPicture("ImageView_Title", "ui/NewVersionUI/campaign/" + map_->data12);
    if (Widget* button = widget("Button_Normal"))
        button->setTint(difficulty_ == campaign::normal ? white : grey);
    if (Widget* button = widget("Button_Legend"))
        button->setTint(difficulty_ == campaign::legend ? white : grey);
    const NEWMAP_DATA* next = mapOf(chapter_ + 1, difficulty_);
    setEnabled("Button_Left", chapter_ > firstChapter);
    // Right needs a map of the same difficulty, its first stage reached and the level for it.
    // onSwipe and shown() read the enabled state of this button instead of testing again, so it
    // must be set for each chapter.
    setEnabled("Button_Right", next && campaign::isReached(next->data4) && isLevelReached(chapter_ + 1));
}

void FinalCampaignLayer::OnNormal() {
    GameApi::playEffect(Sound::closing);
    showChapter(chapter_, campaign::normal);
}

// What is to be won first.
std::string FinalCampaignLayer::wayToLegend() const {
    constexpr int legendIsClosed = 1214;
    const FLIGHTLEVEL_CONF* last = CLoadXml::GetXml()->GetFlightLevelData(map_->data5);
    // Names the last stage of the map on display; the name stays empty if the tables lack that
    // stage.
    return GameApi::GetString(legendIsClosed, map_->data2, last ? stageName(*last) : "");
}

void FinalCampaignLayer::OnLegend() {
    if (difficulty_ != campaign::legend && !campaign::isLegendOpen(chapter_)) {
        return GameApi::SendError(wayToLegend());
    }
    GameApi::playEffect(Sound::closing);
    showChapter(chapter_, campaign::legend);
}

void FinalCampaignLayer::turnPage(int chapters) {
    GameApi::playEffect(Sound::click);
    // Keeps the difficulty and leaves the stage to showChapter, which stops at a missing map but
    // tests neither progress nor level. Callers have to see to those.
    showChapter(chapter_ + chapters, difficulty_);
}

void FinalCampaignLayer::onSwipe(Widget* area, TouchEvent event) {
    constexpr float shortest = 100;
    if (event != TouchEvent::released && event != TouchEvent::cancelled) return;
    // Positive when the finger went left, which leads to the next chapter. From 600 to 450 gives
    // 150 and turns the page; 80 is too short. A disabled arrow blocks the swipe too.
    const float way = area->touchStart().x - area->touchPosition().x;
    const Widget* arrow = widget(way > 0 ? "Button_Right" : "Button_Left");
    if (std::abs(way) > shortest && arrow && arrow->isEnabled()) turnPage(way > 0 ? 1 : -1);
}

void FinalCampaignLayer::CallClose() {
    GameApi::playEffect(Sound::closing);
    // Left set, it would make the next openChapter ignore its arguments.
    FinalCampaignLayerData::getInstance()->returnsToStage = false;  // that battle never came
    GamePlayer::GetPlayer()->m_iSelectedStageEnergy = 0;
    removeFromParent();
}

// ---- Back from a battle

void FinalCampaignLayer::shown() {
    Screen::shown();
    FinalCampaignLayerData* last = FinalCampaignLayerData::getInstance();
    // openChapter has used the flag by now, and it holds for one opening only.
    last->returnsToStage = false;
    const Widget* next = widget("Button_Right");
    // The closing story needs a next chapter that can be entered, since OnContinue goes straight
    // there. A lost battle clears the flag and shows nothing; with the arrow disabled the flag
    // stays and mentoring gets its turn.
    if (last->isFirstClear && next && next->isEnabled()) {
        last->isFirstClear = false;
        if (campaign::isWon(last->stage)) showChapterEnd();
    } else {
        delayCreateMento();
    }
}

void FinalCampaignLayer::showChapterEnd() {
    // Stories are numbered from 1, so chapter 1003 finds story 3.
    const BuildEndText* story = CLoadXml::GetXml()->getBuildEndTextById(chapter_ % 1000);
    Widget* root = load("ui/NewVersionUI/NewCampaignLayer_Pass.json", Margins::covered, 10);
    chapterEnd_ = root->parent();
    engine::setText(root, "Label_Text", story ? story->data3 : "");
    blinkBetween(root->find("Label_Continue"), {139, 69, 19});
    if (Widget* page = engine::widget(root, "ScrollView_BG")) {
        page->setTouchEnabled(true);
        page->onClick(this, &FinalCampaignLayer::OnContinue);
    }
    // Stays off until OnContinue, which must turn it on again.
    Town::getInstance()->setStatusBarEnabled(false);
}

void FinalCampaignLayer::OnContinue() {
    chapterEnd_->removeFromParent();
    Town::getInstance()->setStatusBarEnabled(true);
    turnPage(1);
}

void FinalCampaignLayer::addNextChapterTip() {
    constexpr int chapterIsWon = 1212;
    // On consent this also offers the mentoring that shown() leaves out when it tells the
    // chapter's end.
    CampaignTip::ask(this, GameApi::GetString(chapterIsWon), {this, [this] {
                                                                  turnPage(1);
                                                                  delayCreateMento();
                                                              }});
}

void FinalCampaignLayer::addLegendLockedTip() { CampaignTip::tell(this, wayToLegend()); }

void FinalCampaignLayer::delayCreateMento() {
    GamePlayer* player = GamePlayer::GetPlayer();
    // Runs at once. Nothing appears without a mentoring state or when no layer is created.
    if (!player->getMentoringState()) return;
    if (auto elder = NewMentoringLayer::create(player->getMentoringHeroIds())) addChild(elder, 10);
}
