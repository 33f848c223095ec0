/*
 * Draws the ruses in a grid, the places they are worn in and the details of the selected one, and
 * sends the requests that put a ruse into a place or take it out. Sending changes nothing on
 * screen: the reply alters the RuseSkills store, and update redraws the three parts once the
 * store's change counter differs from the one last drawn. Taps, drags and clicks on a place go
 * through select, which resets the noted counter to force that redraw. Cells and places are found
 * again by names made from their number, so the grid has to be built before the first update.
 */
#include "generals/ruse/NewRuseSkillLayer.h"

#include "battle/FlightLogic.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "generals/ruse/NewRuseSkillLevelUpLayer.h"
#include "generals/RuseSkills.h"
#include "msg/KqMRoleSkill.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVRoleSkill.pb.h"

using namespace engine;

namespace {

// Ids run from 1 to 18, so six columns give three full rows.
constexpr int skills = 18, columns = 6;
// A press has to last this long before the icon follows the finger; a shorter one stays a tap.
constexpr float beforeDrag = 0.1f;
constexpr int opensAt = 1373, atTop = 388;

std::string cellName(int skillId) { return "RuseSkill_" + itostr(skillId); }
std::string placeName(int place) { return "Panel_ruseSkill" + itostr(place); }

const RuseSkillNew* ruse(int skillId) { return CLoadXml::GetXml()->getRuseSkillBySkillId(skillId); }

// Their answers don't say which ruse they are about.
bool isUnderWay() {
    // Either request holds back both kinds. The reply is matched with the request last sent, so a
    // second one on the way could be credited with the first one's answer.
    return GameApi::awaitsReply("ReqDressSkillMsg") || GameApi::awaitsReply("ReqUnLoadSkillMsg");
}

// The ruse exists, and the role's level has opened it.
bool isOpen(int skillId) {
    // The row needs a nonzero data4, and its data2 is the role level that opens the ruse: with 30
    // there, level 29 is too low and level 30 is enough.
    const RuseSkillOpenLevel row = CLoadXml::GetXml()->getRuseSkillOpenInfoById(skillId);
    return row.data4 && ruse(skillId) && GamePlayer::GetPlayer()->GetRole()->level() >= row.data2;
}

}  // namespace

// The casts cut fractions off before the numbers go into the text, so 12.9 reads as 12.
std::string ruseEffect(const std::string& text, const RuseSkillNew& ruse, int level) {
    return GameApi::GetString(text, static_cast<int>(FlightLogic::getRuseSkillNum(ruse.data1, level)),
                              static_cast<int>(FlightLogic::getRuseSkillExtraNum(&ruse, level)));
}

std::string ruseIcon(const RuseSkillNew& ruse) {
    return "ui/NewVersionUI/general/ruseSkillIcon/" + ruse.data3;
}

NewRuseSkillLayer::NewRuseSkillLayer() : Screen("NewRuseSkillLayer", Covers::all) {
    load("ui/NewVersionUI/NewRuseSkillLayer_Main.json");
    onClick("Button_close", &NewRuseSkillLayer::OnClose);
    onClick("Button_levelUp", &NewRuseSkillLayer::OnLevelUp);
    onClick("Button_wear", &NewRuseSkillLayer::OnWear);
    onClick("Button_unWear", &NewRuseSkillLayer::OnUnWear);
    for (int place = 1; place <= places; ++place) {
        onClick(placeName(place), [this, place](Widget*) {
            // An empty place reports id 0 and ignores the click. The false puts the selection mark
            // on the place instead of the grid cell.
            if (const int skillId = RuseSkills::getCurrGridSkillId(place).skillid()) select(skillId, false);
        });
    }
    buildGrid();
    // If ruse 1 is still closed, selected_ stays 0, which the wear and level-up buttons take as
    // nothing selected.
    if (isOpen(1)) selected_ = 1;
    update(0);
    startUpdate();
    popUp();
}

// ---- Buttons

void NewRuseSkillLayer::OnWear() {
    GameApi::playEffect(Sound::click);
    GameApi::removeGuide();
    // A ruse that is already worn is left where it is. Otherwise the lowest empty place is taken,
    // and with none empty no request goes out.
    if (selected_ == 0 || RuseSkills::getSkillGrid(selected_) != 0) return;
    for (int place = 1; place <= places; ++place) {
        if (RuseSkills::getCurrGridSkillId(place).skillid() == 0) return addToSkillList(place);
    }
}

void NewRuseSkillLayer::addToSkillList(int place) {
    if (isUnderWay()) return;
    ReqDressSkillMsg request;
    request.set_skillid(selected_);
    request.set_skillgirdindex(place);
    GameApi::SendMsg(request);
}

void NewRuseSkillLayer::OnUnWear() {
    // There is no check for an unworn ruse here, because updateRightUI enables the button only
    // while the selected one is worn.
    if (isUnderWay()) return;
    GameApi::playEffect(Sound::click);
    ReqUnLoadSkillMsg request;
    request.set_skillid(selected_);
    GameApi::SendMsg(request);
}

void NewRuseSkillLayer::OnLevelUp() {
    if (selected_ == 0) return;
    // Level 24 still opens the popup; level 25 gets the message instead.
    if (RuseSkills::getRuseSkillInfoById(selected_).skilllv() >= topLevel) return GameApi::SendError(atTop);
    GameApi::playEffect(Sound::opening);
    addChild(NewRuseSkillLevelUpLayer::create(selected_), 2);
}

void NewRuseSkillLayer::OnClose() {
    LOG_DEBUG("NewRuseSkillLayer::OnClose");
    GameApi::removeGuide();
    dismiss();
}

void NewRuseSkillLayer::select(int skillId, bool inGrid) {
    selected_ = skillId;
    inGrid_ = inGrid;
    // No ruse has changed, so the counter alone would let update skip the drawing. Setting it to
    // -1 makes the selection show at once.
    shownChanges_ = -1;
    update(0);
}

// ---- Dragging

void NewRuseSkillLayer::onSkillClickHandler(Widget* icon, TouchEvent event, int skillId) {
    // A press selects the ruse and starts the timer, moves matter once the timer has created
    // dragged_, and whatever event comes after that ends the drag.
    if (event == TouchEvent::pressed) {
        select(skillId, true);
        // The guide wants a tap.
        if (GameApi::IsTheNewGuide("Click_roleSkill")) return;
        // The touch position is read when the timer fires, not now, so the image appears where the
        // finger is by then.
        return after("drag", beforeDrag, [this, icon] { startDrag(icon->touchPosition()); });
    }
    if (event == TouchEvent::moved) {
        if (!dragged_) return;
        dragged_->setPosition(ui()->toLocal(icon->touchPosition()));
        const int below = getDrapToItemId();
        // Marks the one place the icon would fall into. Over no place the result is 0, which
        // matches none of them and clears the marks.
        for (int place = 1; place <= places; ++place) {
            engine::setVisible(widget(placeName(place)), "ImageView_select", place == below);
        }
        return;
    }
    // After a short tap the timer is still running. Left alone, it would create a dragged image
    // with no finger to end it.
    stopTimer("drag");
    GameApi::removeGuide();
    if (!dragged_) return;
    // The place has to be found first, since the search reads the bounds of dragged_, which is
    // about to go.
    const int place = getDrapToItemId();
    dragged_->removeFromParent();
    dragged_ = nullptr;
    // A finger that rests on the icon, or trembles there, has tapped it.
    const bool isDropped = event == TouchEvent::cancelled;
    // An occupied place is accepted, as the reply handler moves the ruse there out. A ruse that is
    // already worn isn't moved to another place this way.
    if (isDropped && place != 0 && RuseSkills::getSkillGrid(selected_) == 0) addToSkillList(place);
    // The redraw also clears the mark that the drag left on a place.
    select(selected_, true);
}

void NewRuseSkillLayer::startDrag(Vec2 place) {
    const RuseSkillNew* row = ruse(selected_);
    // One image at a time: dragged_ is a plain pointer, and a second image would leave the first
    // on screen with nothing to remove it.
    if (!row || dragged_) return;
    auto icon = ImageView::create(ruseIcon(*row));
    icon->setPosition(ui()->toLocal(place));
    dragged_ = icon;
    ui()->addChild(icon, 9);
}

// Among the places that the icon touches, picks the one whose middle is nearest to the icon's.
// dragged_ must be set, so both callers check it first.
int NewRuseSkillLayer::getDrapToItemId() const {
    const Rect icon = dragged_->worldBounds();
    const Vec2 middle{icon.x + icon.width / 2, icon.y + icon.height / 2};
    int nearest = 0;
    float smallest = 0;
    for (int place = 1; place <= places; ++place) {
        const Widget* panel = widget(placeName(place));
        if (!panel || !panel->worldBounds().intersects(icon)) continue;
        const Rect area = panel->worldBounds();
        const float x = area.x + area.width / 2 - middle.x, y = area.y + area.height / 2 - middle.y;
        // Squares are enough for comparing: a middle 30 across and 40 up gives 2500 and beats one
        // 60 across with 3600.
        const float distance = x * x + y * y;
        // The first place touched is taken whatever its distance, because smallest means nothing
        // until then. At equal distances the later place wins.
        if (nearest != 0 && distance > smallest) continue;
        nearest = place;
        smallest = distance;
    }
    return nearest;
}

// ---- What shows

void NewRuseSkillLayer::update(float) {
    if (shownChanges_ == RuseSkills::ruseSkillChanges()) return;
    shownChanges_ = RuseSkills::ruseSkillChanges();
    updateUI();
    updateScrollView();
    updateRightUI();
}

void NewRuseSkillLayer::buildGrid() {
    auto grid = widget<ScrollView>("ScrollView_ruseSkillScroll");
    if (!grid) return;
    grid->setDirection(ScrollDirection::none);  // or it would take the icons from the finger
    for (int id = 1; id <= skills; ++id) {
        Ref<Widget> cell = layouts::load("ui/NewVersionUI/NewRuseSkillLayer_RuseSkillItem.json");
        if (!cell) return;
        cell->setName(cellName(id));
        Widget* icon = engine::widget(cell, "ImageView_skillImage");
        // Touch is attached when the cell is built and only to a ruse open at that moment, while
        // the look of the cell is worked out anew at each redraw.
        if (icon && isOpen(id)) {
            icon->setTouchEnabled(true);
            icon->onTouch(this, [this, id](Widget* touched, TouchEvent event) {
                onSkillClickHandler(touched, event, id);
            });
        }
        grid->addChild(cell);
    }
    grid->layOut(columns);
}

void NewRuseSkillLayer::updateScrollView() {
    for (int id = 1; id <= skills; ++id) {
        Widget* cell = widget(cellName(id));
        // Cells are created in order of id and building stops at the first failure, so none can
        // follow a missing one.
        if (!cell) return;
        const RuseSkillOpenLevel row = CLoadXml::GetXml()->getRuseSkillOpenInfoById(id);
        // A cell has three looks: a lock without a table entry, a dimmed icon with the level that
        // opens it, or a full icon with the ruse's own level.
        const bool exists = row.data4 && ruse(id);
        engine::setVisible(cell, "ImageView_skillImage", exists);
        engine::setVisible(cell, "ImageView_lock", !exists);
        engine::setVisible(cell, "Label_level", exists);
        engine::setVisible(cell, "ImageView_select", inGrid_ && id == selected_);
        if (!exists) continue;
        engine::setPicture(cell, "ImageView_skillImage", ruseIcon(*ruse(id)));
        if (Widget* icon = engine::widget(cell, "ImageView_skillImage"))
            icon->setOpacity(isOpen(id) ? 255 : 110);
        engine::setText(cell, "Label_level",
                        isOpen(id) ? "Lv." + itostr(RuseSkills::getRuseSkillInfoById(id).skilllv())
                                   : GameApi::GetString(opensAt, itostr(row.data2)));
    }
}

void NewRuseSkillLayer::updateUI() {
    for (int place = 1; place <= places; ++place) {
        Widget* panel = widget(placeName(place));
        const VRoleSkill skill = RuseSkills::getCurrGridSkillId(place);
        const RuseSkillNew* row = ruse(skill.skillid());
        if (!panel) continue;
        engine::setVisible(panel, "ImageView_Image", row != nullptr);
        engine::setVisible(panel, "Label_level", row != nullptr);
        // inGrid_ decides between this mark and the one in the grid, so a worn ruse isn't marked
        // in both.
        engine::setVisible(panel, "ImageView_select", !inGrid_ && row && row->data1 == selected_);
        if (!row) continue;
        engine::setPicture(panel, "ImageView_Image", ruseIcon(*row));
        engine::setText(panel, "Label_level", "Lv." + itostr(skill.skilllv()));
    }
}

void NewRuseSkillLayer::updateRightUI() {
    const RuseSkillNew* row = ruse(selected_);
    // Worn implies a row, so at most one of the two buttons is enabled, and neither without a
    // selected ruse.
    const bool worn = row && RuseSkills::getSkillGrid(selected_) != 0;
    setEnabled("Panel_detail", row != nullptr);
    setEnabled("Button_wear", row && !worn);
    setEnabled("Button_unWear", worn);
    if (!row) return;
    const VRoleSkill skill = RuseSkills::getRuseSkillInfoById(selected_);
    setPicture("ImageView_selectSkillImage", ruseIcon(*row));
    setText("Label_ruseSkillName", row->data2);
    setText("Label_ruseSkillDesc", ruseEffect(row->data4, *row, skill.skilllv()));
    setText("Label_ruseSkillCDtime", itostr(row->data6));
    // Right below a description that needs its room.
    if (const Widget* words = widget("Label_ruseSkillDesc")) {
        constexpr float usual = 226, gap = 24;
        // y grows upwards. A description at 300 that is 20 high would allow 256, so the usual 226
        // stays; one 60 high pushes the line down to 216.
        const float y = std::min(usual, words->position().y - words->size().height - gap);
        // The empty ending is the number's own label; the other two stand on the same line and
        // have to move with it.
        for (const char* part : {"", "_str1", "_str2"}) {
            Widget* label = widget(std::string("Label_ruseSkillCDtime") + part);
            if (label) label->setPosition(label->position().x, y);
        }
    }
    setText("LabelAtlas_levelNum", itostr(skill.skilllv()));
    const int needed = CLoadXml::GetXml()->getRuseSkillLevelExpById(skill.skilllv());
    setText("Label_expNum", itostr(skill.skillexp()) + " / " + itostr(needed));
    setPercent("LoadingBar_currExp", percentOf(skill.skillexp(), needed));
}
