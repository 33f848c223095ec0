/*
 * Shows a scrolling map whose buildings are the doors to the game's features, with clouds and a
 * far landscape that move along. The constructor fits the map to the window and binds each
 * numbered frame to the entry of doors at the same index; a touch released on a building runs that
 * entry, in most cases by way of the open FinalMainLayer. Each frame then aligns the far
 * landscape, follows the guide and the role's level, and rests the animations while the town is
 * covered.
 */
#include "main/NewTownLayer.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "battle/campaign/CampaignProgress.h"
#include "battle/FinalCampaignLayer.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "data/CLoadXml.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/ScrollView.h"
#include "main/FinalMainLayer.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// Index 12 is the frame Panel_Frame_13 and the last entry of doors.
constexpr size_t boxes = 12;  // the building of the treasure boxes, counted from 0
constexpr float cloudSpeed = 20;

struct Door {
    void (NewTownLayer::*enter)();
    SettingName gate = {};  // below this level it looks closed; whoever taps it is told so by the feature
};
// In the order of the frames' numbers.
constexpr Door doors[] = {
    {&NewTownLayer::onRankList},
    {&NewTownLayer::onStone},
    {&NewTownLayer::onRecruit},
    {&NewTownLayer::onGuild, "Legion_turned_rating"},
    {&NewTownLayer::onMarket},
    {&NewTownLayer::onCampaign},
    {&NewTownLayer::onArena, "athletic_role_level_limit"},
    {&NewTownLayer::onKoming, "Ming_help_open_the_grade"},
    {&NewTownLayer::onAltar, "Grade_four_images_open_array"},
    {&NewTownLayer::onLucky},
    {&NewTownLayer::onSpring},
    {&NewTownLayer::OnTower, "ExquisiteTower_open_grade"},
    {&NewTownLayer::onBox, "MainTownbox_open_level"},
};

void enter(void (FinalMainLayer::*feature)()) {
    // Without an open main screen the tap leads nowhere.
    if (auto hub = FinalMainLayer::getInstance()) (hub->*feature)();
}

}  // namespace

NewTownLayer::NewTownLayer() : Screen("NewTownLayer", Covers::nothing) {
    load("ui/NewVersionUI/NewTownLayerV1.json", Margins::open, 2);
    ui()->setPriority(200);
    near_ = widget<ScrollView>("ScrollView_TownList");
    far_ = widget<ScrollView>("ScrollView_Far");
    // Comes before middle(), which depends on the width that the view gets here.
    surfaceChanged();
    if (near_) near_->setInnerPosition(middle());

    if (auto last = widget<ImageView>("ImageView_Cloud3")) {
        // Read before any cloud moves: all three come in again relative to the place of
        // ImageView_Cloud3.
        const Vec2 start = last->position();
        for (const char* name : {"ImageView_Cloud3", "ImageView_Cloud2", "ImageView_Cloud1"}) {
            if (auto cloud = widget<ImageView>(name)) {
                drift(cloud, start);
                moving_.push_back(cloud);
            }
        }
    }
    for (size_t i = 0; i < buildings_.size(); ++i) bindBuilding(i);
    if (Button* plate = buildings_[boxes].title) {
        plate->run(repeatForever(sequence({moveBy(0.4f, {0, 10}), moveBy(0.4f, {0, -10})})));
        moving_.push_back(plate);
    }
    // A finger that leaves its building may end anywhere.
    auto release = [this](const Touch&) { SetAllFrameToNormal(); };
    touch::listen(this, -128,
                  {.began = [](const Touch&) { return true; }, .ended = release, .cancelled = release});
    // Sets the closed looks and the hold on the map before the first frame.
    followGuide();
    startUpdate();
}

// Of the town, where it opens and where the guide points.
Vec2 NewTownLayer::middle() const {
    // A view 1000 wide on a map of 1800 gives (1000 - 1800) / 2 = -400, which leaves 400 hidden on
    // either side. Callers check near_ first, as it is used here without a test.
    return {std::trunc((near_->size().width - near_->innerSize().width) / 2), 0};
}

void NewTownLayer::bindBuilding(size_t index) {
    Building& building = buildings_[index];
    const int number = static_cast<int>(index) + 1;
    building.panel = widget("Panel_Frame_" + itostr(number));
    // A frame may be missing from the layout, which is why the loops over the parts test for null.
    if (!building.panel) return;
    building.panel->setTag(number);
    building.outline = engine::widget(building.panel, "ImageView_Frame");
    building.title = dynamic_cast<Button*>(engine::widget(building.panel, "Button_Title"));
    building.picture = dynamic_cast<Button*>(engine::widget(building.panel, "Button_Img"));
    // Panel, title and picture share one handler, so a touch counts for the building whichever of
    // them it meets.
    for (Widget* part :
         {building.panel, static_cast<Widget*>(building.title), static_cast<Widget*>(building.picture)}) {
        if (!part) continue;
        part->setTouchEnabled(true);
        part->onTouch(this, [this, index](Widget*, TouchEvent event) { onTouch(index, event); });
    }
    setHighlighted(building, false);
}

// A cloud leaves to the left, comes in again on the right and sails back to where it was.
void NewTownLayer::drift(ImageView* cloud, Vec2 start) {
    const float x = cloud->position().x, width = cloud->size().width;
    auto sail = [](float distance) { return moveBy(std::abs(distance) / cloudSpeed, {distance, 0}); };
    // With x = 300, start.x = 500 and a width of 100, the cloud sails 400 to the left in 20
    // seconds and ends at -100. It is placed at 600 and sails 300 in 15 seconds, back to 300,
    // where the next round can begin without a jump.
    cloud->run(repeatForever(
        sequence({sail(-width - x), place({start.x + width, start.y}), sail(x - start.x - width)})));
}

Widget* NewTownLayer::getWidgetByShortName(std::string_view name) const { return ui()->find<Widget>(name); }

// ---- Buildings

void NewTownLayer::onTouch(size_t index, TouchEvent event) {
    if (event == TouchEvent::released) std::invoke(doors[index].enter, this);
    // Stays lit while the finger is down or moving; any other event, the release included, puts
    // the light out.
    setHighlighted(buildings_[index], event == TouchEvent::pressed || event == TouchEvent::moved);
}

void NewTownLayer::setHighlighted(const Building& building, bool highlighted) {
    if (building.outline) building.outline->setVisible(highlighted);
    for (Button* button : {building.title, building.picture}) {
        if (button) button->setLook(highlighted ? Button::Look::pressed : Button::Look::normal);
    }
}

void NewTownLayer::SetAllFrameToNormal() {
    for (const Building& building : buildings_) setHighlighted(building, false);
}

void NewTownLayer::setAllButtonEnable(bool enable) {
    for (const Building& building : buildings_) {
        for (Widget* part :
             {building.panel, static_cast<Widget*>(building.title), static_cast<Widget*>(building.picture)}) {
            if (part) part->setTouchEnabled(enable);
        }
    }
}

void NewTownLayer::pauseButtons(float seconds) {
    setAllButtonEnable(false);
    // When the time is up every part takes touches again, whatever its state was before the pause.
    after("buttons", seconds, [this] { setAllButtonEnable(true); });
}

void NewTownLayer::onRankList() { enter(&FinalMainLayer::OnBillBoard); }
void NewTownLayer::onStone() {
    GameApi::playEffect(Sound::click);
    enter(&FinalMainLayer::OnStone);
}
void NewTownLayer::onRecruit() {
    enter(&FinalMainLayer::OnRecruit);
    GameApi::removeGuide();
}
void NewTownLayer::onGuild() { enter(&FinalMainLayer::OnGuild); }
void NewTownLayer::onMarket() { enter(&FinalMainLayer::OnMarket); }
void NewTownLayer::onCampaign() {
    SpiritManager::getSpiritManager()->m_iTownCampaignMark = SpiritManager::CAMPAIGN_FROM_TOWN;
    if (GamePlayer::GetPlayer()->m_bSoundOn) audio::playEffect("sounds/AttackSound.mp3");
    FinalCampaignLayer::EnterLatestWar(campaign::normal);
    GameApi::removeGuide();
}
void NewTownLayer::onArena() { enter(&FinalMainLayer::OnAthletic); }
void NewTownLayer::onKoming() { enter(&FinalMainLayer::OnKoming); }
void NewTownLayer::onAltar() { enter(&FinalMainLayer::OnAltar); }
void NewTownLayer::onLucky() { enter(&FinalMainLayer::OnLucky); }
// The spring opens no feature; a tap is only heard.
void NewTownLayer::onSpring() { GameApi::playEffect(Sound::click); }
void NewTownLayer::OnTower() { enter(&FinalMainLayer::OnTower); }
void NewTownLayer::onBox() { enter(&FinalMainLayer::OnBox); }
void NewTownLayer::OnStrong() { enter(&FinalMainLayer::OnStrong); }

// ---- What a frame does

void NewTownLayer::update(float) {
    if (near_ && far_) {
        // The far land covers its whole way while the town covers its own.
        const float way = near_->innerSize().width - near_->size().width;
        // If the town can move 800 and the far land 400, a town at -400 puts the far land at -400
        // / 800 * 400 = -200. A map no wider than its view has a way of 0 and must not be divided
        // by.
        const float farWay = far_->innerSize().width - far_->size().width;
        if (way > 0)
            far_->setInnerPosition({near_->innerPosition().x / way * farWay, far_->innerPosition().y});
    }
    followGuide();
    restWhileCovered();
}

// Below a screen that dims the town nobody watches its clouds, and a picture in which nothing moves costs
// nothing.
void NewTownLayer::restWhileCovered() {
    const bool covered = !GamePlayer::GetPlayer()->GetMainLayerCanTouch();
    // Pausing and resuming happen only when the state changes, not at every frame.
    if (covered == resting_) return;
    resting_ = covered;
    for (Node* node : moving_) covered ? node->pauseTime() : node->resumeTime();
}

// The map reaches to both edges, whatever the shape of the screen. What stood in its middle stays there: the
// guide may point at it.
void NewTownLayer::surfaceChanged() {
    const float margin = GamePlayer::GetPlayer()->horizontalMargin();
    for (ScrollView* view : {near_, far_}) {
        if (!view) continue;
        // A view that grows from 1000 to 1200 moves its content by 100: an offset of -400 becomes
        // -300, which is again the middle of a map of 1800. The growth has to be taken before
        // setSize; when the width stays the same it is 0 and the content doesn't move.
        const float width = director::windowSize().width, growth = width - view->size().width;
        view->setSize({width, view->size().height});
        view->setInnerPosition(view->innerPosition() + Vec2{std::trunc(growth / 2), 0});
        // Starts the view one margin to the left of this layer's origin.
        view->setPosition(-margin, view->position().y);
    }
}

void NewTownLayer::followGuide() {
    const int index = NewGuideManager::getNewGuideManager()->getNewbieGuideIndex();
    const int level = GamePlayer::GetPlayer()->GetRole()->level();
    // The checks below depend on the guide's index and the role's level, so they run only when one
    // of these has changed.
    if (index != guideIndex_ || level != level_) {
        guideIndex_ = index;
        level_ = level;
        constexpr const char* steps[] = {"Click_pub", "Click_campaign1", "Click_campaign2", "Battle_guide"};
        // These steps need their target in sight, so the map scrolls to the middle and is held
        // there.
        guideHoldsMap_ = std::ranges::any_of(steps, [](auto key) { return GameApi::IsTheNewGuide(key); });
        if (near_ && guideHoldsMap_) near_->scrollTo(middle(), 0.3f);
        // The same index serves both arrays, so the order of doors must match the numbers of the
        // frames.
        for (size_t i = 0; i < buildings_.size(); ++i)
            Town::showReached(buildings_[i].picture, doors[i].gate);
        if (Button* plate = buildings_[boxes].title) {
            // The plate of the treasure boxes shows only from its level on, and not while the
            // guide leads.
            plate->setVisible(Town::isReached(doors[boxes].gate) && !GameApi::IsTheNewGuide());
        }
    }
    // Stands outside the block above because the placard can come or go without a change of step
    // or level. While it is registered the scroll direction is left as it is.
    if (near_ && !GamePlayer::GetPlayer()->GetRegisterLayer("NewGamePlacard")) {
        near_->setDirection(guideHoldsMap_ ? ScrollDirection::none : ScrollDirection::horizontal);
    }
}
