/*
 * Fills the page for one slot of one general: the worn piece, and a list of pieces from the bag
 * or, with neither, of stages that drop one. refresh() draws all of it from the stores, first from
 * the constructor and later from GeneralDetail::update when a store has changed. The buttons
 * redraw nothing themselves; they hand the change to the wearing functions or leave the generals
 * screen.
 */
#include "generals/roster/EquipmentPage.h"

#include "battle/GameHurdleManager.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/GuidePromtLayer.h"
#include "core/Quality.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "generals/DropSources.h"
#include "generals/GeneralManager.h"
#include "generals/WornEquipment.h"
#include "items/Forge.h"
#include "items/GameBagManager.h"
#include "items/HeldTip.h"
#include "items/ItemCell.h"
#include "items/Wearing.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

// Fills the worn panel and the rows of the list alike, as both use the same widget names. An item
// without data leaves the cell as the layout made it.
void showPiece(Widget* cell, const VItem& piece) {
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(piece.itemid());
    if (!item) return;
    setPicture(cell, "ImageView_EquiPic", itemIcon(*item));
    setPicture(cell, "ImageView_quality", itemFrame(*item));
    setText(cell, "Label_EquiName", item->name + "+" + itostr(piece.equipment().stronglevel()));
    if (auto name = widget<Label>(cell, "Label_EquiName")) name->setColor(QualityInkColor(item->quality));
    setText(cell, "Label_AttractAdd", worn::attribute(item->equipType, worn::value(piece)));
    worn::showGems(cell, piece.equipment());
}

void showDroppedPiece(Widget* row, const RewardSoulData& source) {
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(source.itemId);
    if (!item) return;
    setPicture(row, "ImageView_SoulPicItem", itemIcon(*item));
    Widget* picture = widget(row, "ImageView_SoulPicItem");
    // The tip needs the detail screen as its host, so the picture stays without one when that
    // screen is not found.
    auto screen = findScreen<Screen>("m_pGenDetailLayer");
    if (picture && screen) showTipWhileHeld(screen, picture, {Reward::item, source.itemId, 1});
}

}  // namespace

EquipmentPage::EquipmentPage(int generalId, int slot)
    : SidePage(equipment, "ui/NewVersionUI/FinalGeneralEquiDetail3.json"),
      generalId_(generalId),
      slot_(slot) {
    for (const char* name : {"Button_Strong", "ImageView_EquiPic"}) {
        if (Widget* button = widget(root(), name)) button->onClick(this, &EquipmentPage::OnStrengthen);
    }
    if (Widget* off = widget(root(), "Button_UnWear")) off->onClick(this, &EquipmentPage::OnUnWeraEqui);
    refresh();
}

// The order matters: showCandidates empties the list, showSources may then fill it with stages,
// and the note about an empty list is decided last from what is really in it.
void EquipmentPage::refresh() {
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId_);
    if (!general) return;
    const VItem* piece = worn::inSlot(*general, slot_);
    const std::vector<VItem> pieces = worn::candidates(generalId_, slot_);
    updateWearEquiDetail(piece);
    showCandidates(pieces);
    if (!piece && pieces.empty()) showSources();
    auto list = dynamic_cast<ScrollView*>(widget(root(), "ScrollView_EquilDetailList"));
    engine::setVisible(root(), "ImageView_noneTip", list && list->children().empty());
}

void EquipmentPage::updateWearEquiDetail(const VItem* piece) {
    engine::setEnabled(root(), "Panel_Worn", piece);
    engine::setVisible(root(), "Label_noneWorn", !piece);
    if (!piece) return;
    showPiece(widget(root(), "Panel_Worn"), *piece);
    if (const VItemData* item = GameBagManager::getIndance()->getOneVItemData(piece->itemid())) {
        setPicture(root(), "ImageView_StrongNotice",
                   "ui/NewVersionUI/Common/new_wujiang_qianghua_" + itostr(item->quality) + ".png");
    }
}

void EquipmentPage::showCandidates(const std::vector<VItem>& pieces) {
    auto list = dynamic_cast<ScrollView*>(widget(root(), "ScrollView_EquilDetailList"));
    if (!list) return;
    list->removeAllChildren();
    // A guide step switches scrolling off, so the rows stay where they are. With no pieces the
    // guide is not even asked, and the list scrolls as usual.
    const bool guided = !pieces.empty() && GameApi::IsTheNewGuide("Wear_equipment");
    list->setDirection(guided ? ScrollDirection::none : ScrollDirection::vertical);
    Ref<Widget> model = layouts::load("ui/NewVersionUI/FinalEquiDetailItem3.json");
    if (!model) return;
    for (const VItem& piece : pieces) {
        Ref<Widget> row = model->clone();
        // The count is taken before the row is added, so names run from EquiDetailItem_0 upwards.
        row->setName("EquiDetailItem_" + itostr(static_cast<int>(list->children().size())));
        showPiece(row, piece);
        if (Widget* wear = widget(row, "Button_WearEqu")) {
            // The position is copied into the handler because `piece` belongs to a vector that is
            // gone once refresh() returns.
            wear->onClick(this, [this, position = piece.pos()](Widget*) { OnWeraEqui(position); });
        }
        list->addChild(row);
    }
    list->layOut();
}

void EquipmentPage::showSources() {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId_);
    if (!general) return;
    // data4 picks the ten and the slot the unit: data4 2 and slot 3 give 10100 + 20 + 3 = 10123.
    // Slots must stay below 10 to keep the ids apart.
    const int plainPiece = 10100 + 10 * general->data4 + slot_;
    addDropSources(dynamic_cast<ScrollView*>(widget(root(), "ScrollView_EquilDetailList")),
                   GameHurdleManager::GetHurdleManagerIndance()->getRewardEquipHurdlIdByEquipId(plainPiece),
                   showDroppedPiece);
}

// ---- Buttons

void EquipmentPage::OnWeraEqui(int bagPosition) {
    GameApi::playEffect(Sound::click);
    GameApi::removeGuide();
    wearing::ReqItemWear(bagPosition, generalId_);
}

void EquipmentPage::OnUnWeraEqui() {
    GameApi::playEffect(Sound::click);
    wearing::ReqItemUnWear(generalId_, slot_);
}

void EquipmentPage::OnStrengthen() {
    if (!forgePieceOf(generalId_, slot_)) return;
    if (GameApi::tryShowGuidePromt(GUIDE_PROMT_STRENGTHEN)) {
        SpiritManager::getSpiritManager()->m_iForgeTipState = SpiritManager::SMELTING_PROMPT_DUE;
    }
    // This page goes too when it was opened from the generals screen, so no member may be used
    // after the removal.
    if (Node* generals = GamePlayer::GetPlayer()->GetRegisterLayer("FinalGeneralLayer"))
        generals->removeFromParent();
}
