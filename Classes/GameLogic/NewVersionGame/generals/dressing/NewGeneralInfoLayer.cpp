/*
 * Shows a copy of one general beside a row of the equipment in the bag, and turns touches on
 * either into requests. A press notes where the piece came from, moves carry its picture along,
 * and letting go opens a tip or asks the server to put the piece on or take it off. The screen
 * does not change the equipment itself after a drop: the new state comes in through
 * generalChanged, which draws everything again. Such a redraw ends a drag in progress.
 */
#include "generals/dressing/NewGeneralInfoLayer.h"

#include <array>
#include <cmath>

#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralPictures.h"
#include "generals/roster/GeneralFigures.h"
#include "generals/WornEquipment.h"
#include "items/GameBagManager.h"
#include "items/GameTipsManager.h"
#include "items/ItemCell.h"
#include "items/Wearing.h"

using namespace engine;

namespace {

constexpr int tipZ = 3;

// Part "Pos_" and slot 2 give "ImageView_Pos_2".
std::string slotName(const char* part, int slot) { return "ImageView_" + (part + itostr(slot)); }

}  // namespace

NewGeneralInfoLayer::NewGeneralInfoLayer(const VGenInfo& general) : Screen("NewGeneralInfoLayer") {
    load("ui/NewVersionUI/NewGeneralInfoLayer.json", Margins::covered, 2);
    // Must be found before ShowGen, which fills the list.
    list_ = widget<ScrollView>("ScrollView_List");
    onClick("Button_Close", &NewGeneralInfoLayer::OnClose);
    ShowGen(general);
    popUp();
}

void NewGeneralInfoLayer::OnClose() {
    LOG_DEBUG("NewGeneralInfoLayer::OnClose");
    dismiss();
}

// ---- The general

void NewGeneralInfoLayer::ShowGen(const VGenInfo& general) {
    LOG_DEBUG("NewGeneralInfoLayer::ShowGen");
    LOG_DEBUG("iGenID = %d", general.genid());
    // Comes first because the cells and handlers are about to be replaced. It empties the drag, so
    // later events of the same touch are ignored in onTouch.
    endDrag();
    // The methods below read this copy, so it has to be in place before they run.
    general_ = general;
    showFigures();
    showQuality();
    InitList();
    showWorn();
}

void NewGeneralInfoLayer::showFigures() {
    setPicture("ImageView_General_Body", fullPicture(getGenId()));
    setPicture("ImageView_Job", soldierPicture(getGenId()));
    setPicture("ImageView_Name", namePicture(getGenId()));
    // Rounded down so that the bar is not full too early: 99.5 percent shows as 99.
    setPercent("LoadingBar_Exp", std::floor(percentOf(general_.exp(), general_.nextlevelneedexp())));
    setText("Label_Exp", itostr(general_.exp()) + " / " + itostr(general_.nextlevelneedexp()));
    setText("LabelAtlas_LV", itostr(general_.level()));
    setText("Label_ATK", itostr(general_.attack()));
    setText("Label_DEF", itostr(general_.defend()));
    setText("Label_SOL", itostr(general_.soldiernum()));
    setText("Label_SPD", itostr(general_.speed()));
    setText("Label_Crit", itostr(general_.crit()));
    setText("Label_Hit", itostr(general_.hit()));
    setText("Label_Miss", itostr(general_.miss()));
}

void NewGeneralInfoLayer::showQuality() {
    struct Grade {
        int colour, plus;
    };
    // Indexed by quality - 1. Quality 6 is the entry {3, 2}: the picture general_quality_3.png
    // with pz2.png as its plus.
    constexpr std::array<Grade, 11> grades{
        {{1, 0}, {2, 0}, {2, 1}, {3, 0}, {3, 1}, {3, 2}, {4, 0}, {4, 1}, {4, 2}, {4, 3}, {5, 0}}};
    const int quality = general_.quality();
    // A quality outside 1 to 11 leaves the pictures as they were.
    if (quality < 1 || quality > static_cast<int>(grades.size())) return;
    const Grade& grade = grades[static_cast<size_t>(quality - 1)];
    setPicture("ImageView_Quality",
               "ui/NewVersionUI/Common/general_quality_" + itostr(grade.colour) + ".png");
    setVisible("ImageView_Quality_Plus", grade.plus > 0);
    if (grade.plus > 0) {
        setPicture("ImageView_Quality_Plus", "ui/NewVersionUI/Common/pz" + itostr(grade.plus) + ".png");
    }
}

// ---- What he wears and what lies in the bag

void NewGeneralInfoLayer::updateVItem(EEqupType type, const VItem* piece) {
    // Changes only the copy held here and draws nothing. An empty slot or no piece leaves the copy
    // as it is.
    const VItem* worn = getGenVItem(type);
    if (!worn || !piece) return;
    for (VItem& each : *general_.mutable_wearitemlist()) {
        // getGenVItem gives a const pointer into this same list, so comparing addresses finds the
        // entry that may be written.
        if (&each == worn) each = *piece;
    }
}

// The pointer leads into general_ and must not be kept across ShowGen, which overwrites it.
const VItem* NewGeneralInfoLayer::getGenVItem(EEqupType type) const {
    for (const VItem& piece : general_.wearitemlist()) {
        const VItemData* item = GameBagManager::getIndance()->getOneVItemData(piece.itemid());
        if (item && item->equipType == type) return &piece;
    }
    return nullptr;
}

void NewGeneralInfoLayer::showWorn() {
    LOG_DEBUG("gen.wearitemlist_size() = %d", general_.wearitemlist_size());
    const GEN_ID_CONFIG* config = CLoadXml::GetXml()->GetGenIDConfig(getGenId());
    for (int slot = 1; slot <= worn::slots; ++slot) {
        const VItem* piece = getGenVItem(static_cast<EEqupType>(slot));
        const std::string image = slotName("Pos_", slot), frame = slotName("Frame_", slot),
                          empty = slotName("Empty_", slot);
        setVisible(image, piece);
        setVisible(frame, piece);
        setVisible(empty, !piece);
        if (config) {
            setPicture(empty,
                       "ui/NewVersionUI/Item/item_" + itostr(config->data4) + "_" + itostr(slot) + ".png");
        }
        Widget* place = widget(image);
        if (!place) continue;
        // An empty slot may still carry the handler of a piece worn before, so its touch is
        // switched off.
        place->setTouchEnabled(piece);
        if (!piece) continue;
        place->setTag(piece->itemid());
        LOG_DEBUG("wear item index = %d, item id = %d", slot, piece->itemid());
        // Dereferenced without a check because getGenVItem returns only pieces whose item data was
        // found.
        const VItemData& item = *GameBagManager::getIndance()->getOneVItemData(piece->itemid());
        setPicture(image, itemIcon(item));
        setPicture(frame, itemFrame(item));
        // The handler keeps its own copy of the source, so it does not depend on the piece staying
        // in general_.
        place->onTouch(this, [this, source = Drag{.icon = itemIcon(item), .slot = slot}](
                                 Widget* touched, TouchEvent event) { onTouch(touched, event, source); });
    }
}

// Builds the row anew from clones of one model. Without the list or the model it returns before
// anything is removed.
void NewGeneralInfoLayer::InitList() {
    LOG_DEBUG("NewGeneralInfoLayer::InitList");
    constexpr int equipment = 1;
    constexpr float gap = 16, bottom = 40;
    const GameBagManager* bag = GameBagManager::getIndance();
    Ref<Widget> model = layouts::load("ui/NewVersionUI/NewGeneralInfoItemLayer_1.json");
    if (!list_ || !model) return;
    list_->removeAllChildren();
    const float step = model->size().width + gap;
    int count = 0;
    for (const auto& [position, piece] : bag->getItemToBag(false)) {
        const VItemData* item = bag->getOneVItemData(piece.itemid());
        // Keeps equipment at positions from 1 to the number of open ones.
        if (position < 1 || position > bag->getOpenBagPosNum() || !item || item->itemType != equipment)
            continue;
        LOG_DEBUG("iID = %d", piece.itemid());
        LOG_DEBUG("iBagPos = %d", position);
        Ref<Widget> cell = model->clone();
        // Uses the count before it is raised: with a model 100 wide the step is 116, so the third
        // cell stands at 232 and is named with 3.
        cell->setPosition(step * static_cast<float>(count), bottom);
        cell->setName("NewGeneralInfoItem_" + itostr(++count));
        engine::setPicture(cell, "ImageView_Frame", itemFrame(*item));
        engine::setPicture(cell, "ImageView_Icon", itemIcon(*item));
        engine::setText(cell, "Label_Name", item->name);
        if (Widget* icon = engine::widget(cell, "ImageView_Icon")) {
            icon->setTag(piece.itemid());
            icon->setTouchEnabled(true);
            icon->onTouch(this, [this, source = Drag{.icon = itemIcon(*item), .bagPosition = position}](
                                    Widget* touched, TouchEvent event) { onTouch(touched, event, source); });
        }
        list_->addChild(cell);
    }
    LOG_DEBUG("iItemCountMax = %i", count);
    setVisible("Label_NoPieces", count == 0);
    // Three such cells make the inner width 348, the last gap included.
    list_->setInnerSize({step * static_cast<float>(count), list_->size().height});
    list_->scrollToLeft(0.3f);
}

// ---- Dragging

void NewGeneralInfoLayer::onTouch(Widget* piece, TouchEvent event, const Drag& source) {
    if (event == TouchEvent::pressed) return hold(piece, source);
    if (drag_.icon.empty()) return;  // shown anew since it was pressed
    if (event == TouchEvent::moved) return OnMoveItem(piece);
    piece->setOpacity(255);
    if (event == TouchEvent::released) OnReleaseItem();
    // The picture appears only with the first move, so a touch cancelled before that drops
    // nothing.
    if (event == TouchEvent::cancelled && dragged_.isShown()) OnCanceItem(piece->touchPosition());
    // Last, because the two calls above still read drag_.
    endDrag();
}

void NewGeneralInfoLayer::hold(Widget* piece, const Drag& source) {
    LOG_DEBUG("NewGeneralInfoLayer::OnPushDownItemFrom%s", source.slot > 0 ? "Gen" : "List");
    if (source.bagPosition > 0) LOG_DEBUG("iParentTag = %d", source.bagPosition);
    LOG_DEBUG("iTag = %d", piece->tag());
    // Clears what an earlier touch left. It has to precede the next line, since it also empties
    // drag_.
    endDrag();
    drag_ = source;
    piece->setOpacity(128);
    // Keeps the list from scrolling along with the finger; endDrag restores it.
    if (list_) list_->setDirection(ScrollDirection::none);
}

void NewGeneralInfoLayer::OnMoveItem(const Widget* piece) {
    LOG_DEBUG("NewGeneralInfoLayer::OnMoveItem");
    const Vec2 place = piece->touchPosition();
    dragged_.show(ui(), drag_.icon, place);
    const bool overSlots = isOverSlots(place);
    // All slots light up together, whichever one the finger is over.
    for (int slot = 1; slot <= worn::slots; ++slot) setVisible(slotName("Focus_Pos_", slot), overSlots);
    setVisible("ImageView_Focus_List", isOverList(place));
}

void NewGeneralInfoLayer::OnCanceItem(Vec2 place) {
    LOG_DEBUG("NewGeneralInfoLayer::OnCanceItem");
    // Only one of the two origins is above 0, so at most one request goes out. A piece let go over
    // its own side, or over neither, sends none.
    if (drag_.bagPosition > 0 && isOverSlots(place)) wearing::ReqItemWear(drag_.bagPosition, getGenId());
    if (drag_.slot > 0 && isOverList(place)) wearing::ReqItemUnWear(getGenId(), drag_.slot);
}

void NewGeneralInfoLayer::OnReleaseItem() {
    LOG_DEBUG("NewGeneralInfoLayer::OnReleaseItem");
    // The piece is looked up again by its origin, and no tip opens if it has gone meanwhile.
    const VItem* piece = drag_.slot > 0
                             ? getGenVItem(static_cast<EEqupType>(drag_.slot))
                             : GameBagManager::getIndance()->getOneItemToBag(drag_.bagPosition, false);
    if (!piece) return;
    Ref<TipLayer> tip = GameTipsManager::getTipsManager()->getGenItemsTipsLayer(*piece);
    if (!tip) return;
    tip->setMidPosition();
    addChild(tip, tipZ);
}

// Can be called when nothing is held: it just puts everything back to rest.
void NewGeneralInfoLayer::endDrag() {
    dragged_.hide();
    drag_ = {};
    if (list_) list_->setDirection(ScrollDirection::horizontal);
    for (int slot = 1; slot <= worn::slots; ++slot) setVisible(slotName("Focus_Pos_", slot), false);
    setVisible("ImageView_Focus_List", false);
}

// The server knows the slot of a piece: any of them will do.
bool NewGeneralInfoLayer::isOverSlots(Vec2 place) const {
    for (int slot = 1; slot <= worn::slots; ++slot) {
        const Widget* mark = widget(slotName("Focus_Pos_", slot));
        if (!mark) continue;
        // The bounds are those of the focus marks, which are hidden for much of the time and here
        // serve as drop areas.
        const Rect area = mark->worldBounds();
        const Vec2 away = place - Vec2{area.x + area.width / 2, area.y + area.height / 2};
        // The area is a circle half the mark's width in radius. For a mark 80 wide and high, a
        // point 30 and 20 from the centre is about 36 away and counts; one 35 and 35 away is about
        // 49 and does not.
        if (std::hypot(away.x, away.y) <= area.width / 2) return true;
    }
    return false;
}

bool NewGeneralInfoLayer::isOverList(Vec2 place) const {
    const Widget* mark = widget("ImageView_Focus_List");
    return mark && mark->contains(place);
}

void NewGeneralInfoLayer::generalChanged(const VGenInfo& general) {
    // News of another general must not replace the one on show.
    if (general.genid() == getGenId()) ShowGen(general);
}
