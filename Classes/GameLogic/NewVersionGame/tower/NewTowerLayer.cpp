/*
 * Runs the tower climb on two floor items, current_ and next_ above it, both drawn from state_,
 * the last reply of the server. A fight is requested after the line-up is confirmed; once the
 * garrison is down, a waiting box can be opened, its reply shows the prize, and closing the prize
 * starts FloorAni. That one moves the items and raises the floor in state_ itself.
 * FloorAniAfterWin instead plays a climb that state_ has already made.
 */
#include "tower/NewTowerLayer.h"

#include <algorithm>

#include "battle/NewGeneralsArray.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "data/Cells.h"
#include "data/CLoadXml.h"
#include "engine/anim/Figure.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "generals/GeneralPictures.h"
#include "tower/NewTowerBoxAward.h"
#include "tower/NewTowerBoxShopLayer.h"
#include "tower/TowerBoard.h"

using namespace engine;

namespace {

const std::string pictures = "ui/NewVersionUI/";
// Also the delay before FloorAni swaps its items, so moves and swap stay in step.
constexpr float climbSeconds = 1;
constexpr int places = 5;

// Stands between the reset button and the request: only Button_Ok sends it.
class NewTowerResetAskLayer : public Screen {
  public:
    NewTowerResetAskLayer() : Screen("NewTowerResetAskLayer") {
        load("ui/NewVersionUI/NewTowerResetAskLayer.json");
        onClick("Button_Close", &NewTowerResetAskLayer::OnClose);
        onClick("Button_Cancel", &NewTowerResetAskLayer::OnClose);
        onClick("Button_Ok", [](Widget*) {
            GameApi::playEffect(Sound::click);
            GameApi::SendMsg("ReqResetExquisiteTowerMsg");
        });
        popUp();
    }
    void OnClose() { dismiss(); }
    void reconnected() override { close(); }  // a second answer would cost another reset
};

}  // namespace

NewTowerLayer::NewTowerLayer() : Screen("NewTowerLayer", Covers::all) {
    useAnimations("Ani/xiangzi/xiangzi.ExportJson");
    load("ui/NewVersionUI/NewTowerLayer.json");
    current_ = addItem(0);
    // next_ is added only if current_ exists, which is why the climbs can test next_ alone.
    if (current_) next_ = addItem(current_->size().height);
    if (Ref<Widget> controls = layouts::load("ui/NewVersionUI/NewTowerLayerUI.json")) {
        // The high order keeps the controls above the floors, also above those that a climb adds
        // later.
        if (Widget* tower = widget("Panel_Bg")) tower->addChild(controls, 100);
    }
    onClick("Button_Close", &NewTowerLayer::OnClose);
    onClick("Button_Fight", &NewTowerLayer::OnFight);
    onClick("Button_Reset", &NewTowerLayer::OnReset);
    onClick("Button_Shop", &NewTowerLayer::OnShop);
    tower::dropIn(widget("ImageView_Board"), 0);
    GameApi::playEffect(Sound::opening);
}

void NewTowerLayer::InitData(const RespEnterExquisiteTowerMsg& reply) {
    // Comes first, since InitDefaultFloor and all it calls read state_ and not the reply.
    state_ = reply;
    InitDefaultFloor();
    setText("LabelAtlas_Reset_Times", itostr(reply.surplusreset()));
}

// ---- Buttons

void NewTowerLayer::OnFight() {
    NewGeneralsArray::playAttackSound();
    // No fight is asked for yet; the request goes out when the line-up calls back.
    addChild(NewGeneralsArray::create(ShowGenPosType_Tower, {this, &NewTowerLayer::OnGenArrayCalledBack}), 2);
}

void NewTowerLayer::OnGenArrayCalledBack() {
    GamePlayer::GetPlayer()->setCurrTowerFloor(state_.curfloor());
    ReqCheckExquisiteTowerBattleMsg request;
    request.set_floor(state_.curfloor());
    GameApi::SendMsg(request);
}

void NewTowerLayer::OnBox() {
    // The box of every floor item has this handler, but the request is for the current floor
    // alone. It goes out only while showBox has marked that box as waiting.
    const int box = tower::boxOf(state_.curfloor());
    if (!boxWaits_ || box == 0) return;
    GameApi::playEffect(Sound::click);
    ReqOpenExquisiteTowerBoxMsg request;
    request.set_boxid(box);
    GameApi::SendMsg(request);
}

void NewTowerLayer::OnReset() {
    constexpr int noResetLeft = 1099;
    GameApi::playEffect(Sound::opening);
    if (state_.surplusreset() == 0) return GameApi::SendError(noResetLeft);
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewTowerResetAskLayer")) {
        addChild(make<NewTowerResetAskLayer>(), 2);
    }
}

void NewTowerLayer::OnShop() {
    constexpr auto offers = "ReqOpenExquisteTowerShopMsg";
    // A further press while the offers are on their way does nothing.
    if (GameApi::awaitsReply(offers)) return;
    GameApi::playEffect(Sound::opening);
    // Without an answer it is still there, and hidden.
    if (!findScreen<NewTowerBoxShopLayer>()) addChild(NewTowerBoxShopLayer::create(), 2);
    GameApi::SendMsg(offers);
}

void NewTowerLayer::OnClose() { dismiss(); }

// ---- Replies

void NewTowerLayer::OnBoxFinish(const RespOpenExquisiteTowerBoxMsg& reply) {
    GameApi::playEffect(Sound::prize);
    if (!boxWaits_) return;  // its goods have been put away before
    // The opened box is noted here as well, without waiting for a new state: the floors drawn
    // after the climb count this list. showBox then clears boxWaits_, so a repeated reply stops at
    // the check above.
    state_.add_openedboxlist(tower::boxOf(state_.curfloor()));
    showBox(false, true);
    auto award = NewTowerBoxAward::create();
    addChild(award, 2);
    award->InitData(reply);
}

void NewTowerLayer::reconnected() { GameApi::SendMsg("ReqEnterExquisiteTowerMsg"); }

void NewTowerLayer::refresh(const RespEnterExquisiteTowerMsg& reply) {
    // While the prize of a box is shown, the screen is a floor behind and on its way.
    if (!climbs_ && !findScreen<NewTowerBoxAward>()) InitData(reply);
}

// ---- Floors

const TowerFloor* NewTowerLayer::floor(int number) const {
    // The result points into state_, so it holds only until state_ is replaced. A number that is
    // not listed gives null.
    auto found = std::ranges::find(state_.towerfloorlist(), number, &TowerFloor::floor);
    return found == state_.towerfloorlist().end() ? nullptr : &*found;
}

// The panel owns the item; the returned pointer is good until the item is removed from it. A
// missing panel or layout gives null.
Widget* NewTowerLayer::addItem(float y) {
    Widget* tower = widget("Panel_Bg");
    Ref<Widget> item = layouts::load("ui/NewVersionUI/NewTowerLayerItem.json");
    if (!tower || !item) return nullptr;
    item->setPosition(0, y);
    if (Widget* box = engine::widget(item, "ImageView_Box")) box->onClick(this, &NewTowerLayer::OnBox);
    tower->addChild(item);
    return item;
}

void NewTowerLayer::InitDefaultFloor() {
    if (!current_ || !next_) return;
    if (const TowerFloor* now = floor(state_.curfloor())) {
        // InitFloor has to run first, because InitCurrentFloor corrects the enemy and the box it
        // has drawn.
        InitFloor(current_, *now);
        InitCurrentFloor(*now);
    }
    // On the top floor, or if the floor above isn't listed, next_ is hidden and disabled but kept
    // for a later state.
    const TowerFloor* above = isTop() ? nullptr : floor(state_.curfloor() + 1);
    next_->setVisible(above);
    next_->setEnabled(above);
    if (above) InitFloor(next_, *above);
}

void NewTowerLayer::InitFloor(Widget* item, const TowerFloor& floor) {
    const int number = floor.floor(), box = tower::boxOf(number);
    // The roof belongs to the last floor, taken to be the one whose number equals the length of
    // the list, so floors must be numbered from 1 without gaps.
    engine::setVisible(item, "ImageView_Root", number == state_.towerfloorlist_size());
    engine::setPicture(item, "ImageView_Floor",
                       pictures + "Common/new_linglongta_cengshu_" + itostr(number) + ".png");
    engine::setVisible(item, "ImageView_Arrow", number == state_.curfloor());
    engine::setVisible(item, "ImageView_Box", box != 0);
    engine::setPicture(item, "ImageView_Box",
                       pictures + "Common/new_linglongta_baoxiaoda_icon_" +
                           (box != 0 && box <= state_.openedboxlist_size() ? "2" : "1") + ".png");
    engine::setPicture(item, "ImageView_Enemy",
                       pictures + "general/image/" + itostr(floor.iconid()) + ".png");
    engine::setVisible(item, "ImageView_Enemy", number >= state_.curfloor());
}

void NewTowerLayer::InitCurrentFloor(const TowerFloor& floor) {
    setText("LabelAtlas_Lv_Num", itostr(floor.level()));
    setText("Label_Name", floor.name());
    for (int first = 1; first <= 3; ++first) {
        const int general =
            strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("first_generral_id_" + itostr(first)));
        // Three generals from the global config go into Panel_3, Panel_4 and Panel_5.
        engine::setPicture(widget("Panel_" + itostr(first + 2)), "ImageView_Item", headPicture(general));
    }
    const bool defended = InitGarrison(floor);
    LOG_DEBUG(defended ? "enemy alive!" : "enemy down!");
    // InitFloor shows the enemy on the current floor in any case; a beaten garrison hides it here
    // and blocks the fight.
    engine::setVisible(current_, "ImageView_Enemy", defended);
    setUsable(root(), "Button_Fight", defended);

    const int box = tower::boxOf(floor.floor());
    const bool opened = box != 0 && box <= state_.openedboxlist_size();
    if (Widget* word = widget("ImageView_Word")) {
        // Stopped before each redraw, or every refresh would add another endless fade.
        word->stopActions();
        word->setVisible(box != 0 && defended);
        if (word->isVisible()) word->run(repeatForever(sequence({fadeTo(0.5f, 255), fadeTo(0.5f, 200)})));
    }
    // The box waits only when the floor has one, the garrison is down and it is still closed.
    // During the fight the word blinks instead.
    showBox(box != 0 && !defended && !opened, opened);
}

// Fills the five places and returns whether any general shown there still has a soldier. Places
// without a general are hidden and skipped, which also keeps the index within the list.
bool NewTowerLayer::InitGarrison(const TowerFloor& floor) {
    bool defended = false;
    for (int place = 0; place < places; ++place) {
        Widget* slot = widget("Gen_" + itostr(place + 1));
        if (!slot) continue;
        slot->setVisible(place < floor.vsimplegenlist_size());
        if (!slot->isVisible()) continue;
        const VSimpleGen& general = floor.vsimplegenlist(place);
        const bool fallen = general.cursoldiernum() < 1;
        defended |= !fallen;
        engine::setPicture(slot, "ImageView_general", smallPicture(general.genid()));
        engine::setPicture(slot, "ImageView_color", QualityFrameImage(std::max(general.quality(), 1)));
        engine::setText(slot, "LabelAtlas_generallv", itostr(general.level()));
        showStars(slot, "ImageView_star", general.generaladvance());
        engine::setPicture(slot, "ImageView_Job", soldierPicture(general.genid()));
        // At least 1, so a general without a total doesn't divide by zero. With 30 of 120 soldiers
        // the bar stands at 25.
        const float all = static_cast<float>(std::max(general.totalsoldiernum(), 1));
        engine::setPercent(slot, "LoadingBar_Hp", 100 * static_cast<float>(general.cursoldiernum()) / all);
        engine::setVisible(slot, "ImageView_Dead", fallen);
    }
    return defended;
}

void NewTowerLayer::showBox(bool waits, bool opened) {
    // Set before the widget is looked up, so OnBox and OnBoxFinish can rely on it even if the
    // picture is missing.
    boxWaits_ = waits;
    Widget* box = engine::widget(current_, "ImageView_Box");
    if (!box) return;
    // Undoes an earlier call first: the named figure, the pulse and the scale it may have left.
    // Without this, refreshes would pile up figures and actions.
    if (Node* jumping = box->child("xiangzi")) jumping->removeFromParent();
    box->stopActions();
    box->setScale(1);
    if (opened) {
        engine::setPicture(current_, "ImageView_Box",
                           pictures + "Common/new_linglongta_baoxiaoda_icon_2.png");
    }
    if (!waits) return;
    GameApi::littleTipAction(box, LITTLE_TIP_PULSE);
    auto jumping = Figure::create("xiangzi");
    jumping->setName("xiangzi");
    jumping->setPosition(box->size().width / 2, box->size().height / 3);
    jumping->onMovement({this, [](Figure* figure, MovementEvent event, const std::string&) {
                             // The figure goes after one run, while the pulse on the box isn't
                             // touched here.
                             if (event == MovementEvent::completed) figure->removeFromParent();
                         }});
    box->addChild(jumping);
    jumping->play("Animation1");
}

// ---- The climb

void NewTowerLayer::FloorAniAfterWin() {
    if (isTop()) LOG_DEBUG("reach root!");
    // state_ already stands on the new floor, so the one below it is the floor just beaten.
    const TowerFloor* beaten = floor(state_.curfloor() - 1);
    if (isTop() || !beaten || !next_) return;
    const Vec2 down{0, -current_->size().height};
    // The beaten floor is put where current_ stands, so this must come before current_ is lifted.
    // It slides out below and removes itself.
    if (Widget* below = addItem(current_->position().y)) {
        InitFloor(below, *beaten);
        below->run(sequence({moveBy(climbSeconds, down), removeSelf()}));
    }
    for (Widget* item : {current_, next_}) {
        // Both items already show the new floors, so they are lifted by one floor and slide back
        // to their places. With a height of 600, current_ goes from 0 to 600 and back to 0, next_
        // from 600 to 1200 and back.
        item->setPosition(item->position() - down);
        item->run(moveBy(climbSeconds, down));
    }
}

void NewTowerLayer::FloorAni() {
    if (isTop()) LOG_DEBUG("reach root!");
    if (isTop() || !next_ || climbs_) return;
    const float height = current_->size().height;
    Widget* third = addItem(next_->position().y + height);
    if (!third) return;
    // Blocks a second climb, and refresh too, which would redraw the items in the middle of their
    // move.
    climbs_ = true;
    // state_ is raised only after the move: on floor 3, next_ shows 4 and the third item 5. If
    // there is no such floor the item stays hidden but still moves along, since it becomes next_.
    const TowerFloor* twoAbove = floor(state_.curfloor() + 2);
    third->setVisible(twoAbove);
    if (twoAbove) InitFloor(third, *twoAbove);
    // With a height of 600, current_ slides from 0 to -600, next_ from 600 to 0 and the third from
    // 1200 to 600, which are the places the two items need afterwards.
    for (Widget* item : {current_, next_, third}) item->run(moveBy(climbSeconds, {0, -height}));
    third->run(sequence({delay(climbSeconds), call([this, third](Node*) {
                             // The order counts: the old item is removed while current_ still
                             // points at it, then the pointers move up, then the floor is raised.
                             // InitDefaultFloor comes last, as it draws from all of these.
                             current_->removeFromParent();
                             current_ = next_;
                             next_ = third;
                             state_.set_curfloor(state_.curfloor() + 1);
                             climbs_ = false;
                             InitDefaultFloor();
                         })}));
}
