/*
 * Builds the tip of an item, either from its definition or from a stack that the player owns. The
 * two create() functions differ only in the value they hand over as finished text; the constructor
 * fills the layout from the definition in both cases.
 */
#include "items/NewEquipTipLayer.h"

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "items/Reward.h"
#include "vo/KqVItem.pb.h"

using namespace engine;

namespace {
constexpr int equipment = 1;
// An equipment type of 1 therefore reads text 1322, and a general type of 1 reads 1354.
constexpr int slotTexts = 1321, generalTypeTexts = 1353;  // those of the first are the next ones
}  // namespace

Ref<NewEquipTipLayer> NewEquipTipLayer::create(const VItemData& item) {
    // Level 0 is the value before any strengthening. It is 0 when the tables have nothing for this
    // combination, as with items that are no equipment.
    const int value =
        GameBagManager::getIndance()->getPropertyValue(0, item.genType, item.equipType, item.quality);
    return make<NewEquipTipLayer>(item, "+" + itostr(value));
}

Ref<NewEquipTipLayer> NewEquipTipLayer::create(const VItem& stack) {
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(stack.itemid());
    if (!item) return {};
    LOG_DEBUG("attName:%s", stack.equipment().typename_().c_str());
    // The value comes from the stack itself, not from the property table, and is shown without a
    // plus.
    return make<NewEquipTipLayer>(*item, itostr(stack.equipment().equipmentvalue()));
}

NewEquipTipLayer::NewEquipTipLayer(const VItemData& item, const std::string& value)
    : TipLayer("NewEquipTipLayer", "ui/NewVersionUI/NewTips_Equip.json", "Panel_20", "Panel_Moveable") {
    setPicture("ImageView_equip", itemIcon(item));
    // Must follow setPicture(), since the scale depends on the size of the new picture.
    fitIcon(widget("ImageView_equip"), widget("ImageView_ItemBg"));
    setPicture("ImageView_Quality", itemFrame(item));

    setText("Label_EquipName", item.name);
    if (auto name = widget<Label>("Label_EquipName")) name->setColor(QualityNameColor(item.quality));
    // Other kinds of item hide both value labels, so the texts set into them below do not show.
    setVisible("Label_basic", item.itemType == equipment);
    setVisible("Label_BasicNum", item.itemType == equipment);
    setText("Label_basic", GameApi::GetString(slotTexts + item.equipType));
    setText("Label_BasicNum", value);
    // A general type of 0 leaves the line empty.
    setText("Label_Job", item.genType > 0 ? GameApi::GetString(generalTypeTexts + item.genType) : "");
    setVisible("Panel_Level", item.needLevel > 0);
    setText("Label_NeedLevel", itostr(item.needLevel));
    setVisible("Panel_Coin", item.canSell);
    setText("Label_CoinNum", itostr(item.price));
    setText("Label_desc", item.desc);
}
