/*
 * Fills the screen of daily routines: rows in a list, a bar of points, and four boxes that are
 * opened for points. refreshActivityList takes a server reply and spreads it over all three.
 * states_ keeps the status of each box, and both the strength of the glow and the mark in the town
 * are worked out from it. Tapping a box that waits only sends a request; the box changes when
 * setBtnEnabled is called for it. Tapping a row leads on to the town or the campaign.
 */
#include "activity/routines/NewRoutines.h"

#include <algorithm>

#include "activity/routines/RoutinesTip.h"
#include "battle/FinalCampaignLayer.h"
#include "core/GameApi.h"
#include "core/Town.h"
#include "core/TownMarks.h"
#include "data/ActivityRows.h"
#include "data/CLoadXml.h"
#include "engine/anim/Figure.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/ui/ScrollView.h"
#include "msg/KqMRoleActive.pb.h"

using namespace engine;

namespace {

constexpr const char* animation = "NewAnimationDailyRoutes";
constexpr const char* glow = "Glow";
constexpr float pressedScale = 0.85f;
constexpr int legend = 2;  // the difficulty of the campaign

// What plays at a box lies behind it.
Figure* playAt(Node* button, const char* movement) {
    // The figure becomes a sibling of the button, one step lower in z, so the button's position
    // holds for it unchanged. Whoever calls this has to see to its removal.
    auto figure = Figure::create(animation);
    figure->play(movement);
    figure->setPosition(button->position());
    button->parent()->addChild(figure, button->z() - 1);
    return figure;
}

void removeGlow(Node* button) {
    // playAt hangs its figures on the button's parent, so the glow is looked up there by name and
    // not under the button.
    if (Node* old = button->parent()->child(glow)) old->removeFromParent();
}

}  // namespace

NewRoutines::NewRoutines() : DailyScreen("NewRoutines", "ReqShowActiveReward") {
    useAnimations("Ani/MainLayerEffect/NewAnimationDailyRoutes.ExportJson");
    load("ui/NewVersionUI/NewRoutines.json");
    onClick("Button_Close", &NewRoutines::onBtnClose);
    popUp();
}

void NewRoutines::refreshActivityList(const RespShowActiveReward& reply) {
    for (const Active& routine : reply.activelist()) showActivityList(routine);
    if (auto list = widget<ScrollView>("ScrollView_EverydayActivity")) list->layOut(2);
    // The old statuses go first: showReward counts the waiting boxes while the reply is gone
    // through, and leftovers would make that count, and so the glow, too high.
    states_ = {};
    for (const ActiveReward& state : reply.activerewardlist()) showReward(state);
    setActivePoint(reply.curactivepoint());
}

// ---- Routines

std::string NewRoutines::getFinalString(const std::string& picture) {
    // Takes what stands between the last underline and the first dot. In new_task_war.png these
    // are at 8 and 12, so three characters from 9 on give war. Without an underline the text
    // starts at 0; without a dot, or with the first dot before the last underline, the result is
    // empty.
    const size_t underline = picture.rfind('_'), dot = picture.find('.');
    const size_t begin = underline == picture.npos ? 0 : underline + 1;
    return dot == picture.npos || dot < begin ? "" : picture.substr(begin, dot - begin);
}

void NewRoutines::showActivityList(const Active& routine) {
    auto list = widget<ScrollView>("ScrollView_EverydayActivity");
    const GENERAL_ACTIVE_TASK* data = CLoadXml::GetXml()->GetActiveTaskById(routine.activeid());
    if (!list || !data) return;
    // Rows are found again by their tag, the routine's id, which is also what onRoutinesItem
    // switches on. Pictures and callbacks are set only when a row is built; the numbers further
    // down are filled in on each call.
    auto row = dynamic_cast<Widget*>(list->childWithTag(routine.activeid()));
    if (!row) {
        Ref<Widget> created = layouts::load("ui/NewVersionUI/RoutinesItem.json");
        if (!created) return;
        row = created;
        row->setTag(routine.activeid());
        row->setName("RoutinesItem_" + itostr(routine.activeid()));
        row->onClick(this, &NewRoutines::onRoutinesItem);
        row->onTouch(this, [](Widget* touched, TouchEvent event) {
            if (event == TouchEvent::released || event == TouchEvent::cancelled) {
                LOG_DEBUG("NewRoutines::onWidgetAllRecover");
            }
            touched->setScale(touched->isPressed() ? pressedScale : 1);
        });
        engine::setPicture(row, "ImageView_Icon", "ui/NewVersionUI/Common/" + data->data6);
        engine::setPicture(row, "ImageView_ActiveImg",
                           GameApi::GetString("ui/NewVersionUI/Common/new_richang_text_%s.png",
                                              getFinalString(data->data6)));
        list->addChild(created);
    }
    const bool done = routine.curnum() >= routine.maxnum();
    engine::setText(row, "LabelAtlas_Goal", itostr(data->data4));
    engine::setText(row, "LabelAtlas_Cur", itostr(routine.curnum()) + "/" + itostr(routine.maxnum()));
    engine::setVisible(row, "LabelAtlas_Cur", !done);
    engine::setVisible(row, "ImageView_Complete", done);
}

void NewRoutines::onRoutinesItem(Widget* row) {
    Town* town = Town::getInstance();
    if (!town) return;
    // The cases are the ids that showActivityList has put into the tags. Another id does nothing.
    switch (row->tag()) {
        case 1: return town->OnRecruit();
        case 2: return town->OnBuyEnargy();
        case 3: return town->OnAthletic();
        case 4: return town->OnKoming();
        case 5: return town->OnAltar();
        case 6: return FinalCampaignLayer::EnterLatestWar(legend);
        case 7: return town->OnTreasure();
        case 8: return town->OnFriend();
    }
}

// ---- Boxes

int NewRoutines::barPercent(int points) {
    // Two percent a point, with a jump at each box: 9 points give 18, 10 give 25 and 11 give 28;
    // 19 give 44 and 20 give 51. 29 is set to 69, one less than the formula of its stretch would
    // give. From 36 to 39 a point adds only one percent, 87 to 90, before 40 fills the bar.
    // Negative points count as 0.
    if (points >= 40) return 100;
    if (points >= 36) return points + 51;
    if (points >= 31) return 2 * points + 16;
    if (points == 30) return 77;
    if (points == 29) return 69;
    if (points >= 21) return 2 * points + 12;
    if (points == 20) return 51;
    if (points >= 11) return 2 * points + 6;
    return points == 10 ? 25 : 2 * std::max(points, 0);
}

void NewRoutines::setActivePoint(int points) {
    setText("Label_Points", itostr(points));
    setPercent("LoadingBar_Achieve", static_cast<float>(barPercent(points)));
}

Widget* NewRoutines::boxButton(int box) const {
    // Boxes are numbered from 1. The null for any other number also guards the index into states_
    // in showReward.
    return box >= 1 && box <= boxes ? widget("Button_Get" + itostr(box)) : nullptr;
}

int NewRoutines::waitingBoxes() const {
    return static_cast<int>(std::ranges::count(states_, ActiveReward::CAN_GET_STATUS));
}

void NewRoutines::showReward(const ActiveReward& state) {
    const int box = state.rewardid();
    Widget* button = boxButton(box);
    if (!button) return;
    // Must be written before waitingBoxes is asked below: if this box waits, the count is then 1
    // to 4, and the index into movements stays within 0 to 3.
    states_[static_cast<size_t>(box - 1)] = state.activerewardstatus();
    const bool taken = state.activerewardstatus() == ActiveReward::HAS_BEEN_GET_STATUS;
    const bool waits = state.activerewardstatus() == ActiveReward::CAN_GET_STATUS;
    // Both click callbacks read the number of the box from this tag.
    button->setTag(box);
    setUsable(root(), button->name(), !taken);
    button->onClick(this, waits ? &NewRoutines::onBtnGet : &NewRoutines::onBtnNotReach);
    // Removed whatever the new status is, so that a box that goes on waiting doesn't collect a
    // second glow.
    removeGlow(button);
    if (!waits) return;
    // The more there is to take, the brighter.
    constexpr const char* movements[] = {"AnimationDong", "AnimationDong", "AnimationDong3",
                                         "AnimationDong2"};
    playAt(button, movements[waitingBoxes() - 1])->setName(glow);
}

void NewRoutines::onBtnGet(Widget* button) {
    LOG_DEBUG("Get Reward");
    GameApi::playEffect(Sound::click);
    ReqExchangeActiveReward request;
    request.set_id(button->tag());
    GameApi::SendMsg(request);
}

void NewRoutines::setBtnEnabled(int box, bool enabled) {
    Widget* button = boxButton(box);
    if (!button) return;
    // Goes through showReward with a status made up here, so that button, callback, glow and
    // states_ change together, just as they do for a reply.
    ActiveReward state;
    state.set_rewardid(box);
    state.set_activerewardstatus(enabled ? ActiveReward::CAN_GET_STATUS : ActiveReward::HAS_BEEN_GET_STATUS);
    showReward(state);
    if (enabled) return;
    playAt(button, "Animation2")->onMovement({this, [](Figure* burst, MovementEvent event, auto&) {
                                                  if (event == MovementEvent::completed)
                                                      burst->removeFromParent();
                                              }});
}

void NewRoutines::onBtnNotReach(Widget* button) {
    LOG_DEBUG("Not reach, View reward info");
    GameApi::playEffect(Sound::click);
    auto tip = RoutinesTip::create(button->tag());
    addChild(tip, 2);
    // Below the row of boxes, so that all of them can be seen.
    constexpr float gap = 12;
    const Rect box = button->worldBounds();
    // Keeps the tip inside the right edge. In a window 960 wide a tip of 300 may have its middle
    // at 960 - 12 - 150 = 798 at most; a box with its middle at 850 gets the tip at 798, one at
    // 400 gets it right below.
    const float rightmost = director::windowSize().width - gap - tip->size().width / 2;
    tip->setPosition(tip->ui()->toLocal(
        {std::min(box.x + box.width / 2, rightmost), box.y - gap - tip->size().height / 2}));
}

// ---- What a frame does

void NewRoutines::update(float seconds) {
    // Set anew from states_ at each update, so the mark goes out without further calls once the
    // last waiting box is taken.
    TownMarks::getInstance()->setMainTipShow(MAIN_UI_ACTIVE, waitingBoxes() > 0);
    DailyScreen::update(seconds);
}

void NewRoutines::onBtnClose() {
    TownMarks::getInstance()->setMainTipAniPlay(MAIN_UI_ACTIVE, true);
    dismiss();
}
