/*
 * Fills a tip with the picture, name, description and price of one item when it is created. The
 * quality picks both the frame around the picture and the colour of the name. Outlines are a step
 * of their own, Stroke(), which the constructor doesn't call.
 */
#include "core/tips/NewOtherItemTips.h"

#include "core/FontStroke.h"
#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/ItemRows.h"
#include "engine/ui/Label.h"

using namespace engine;

NewOtherItemTips::NewOtherItemTips(const VItemData& item)
    : TipLayer("NewItemAwardTipLayer", "ui/NewVersionUI/NewTips_Item.json", "Panel_Je", "Panel_Moveable") {
    setPicture("ImageView_prop", "ui/NewVersionUI/Item/" + item.icon);
    if (Widget* icon = widget("ImageView_prop")) icon->setScale(0.7f);
    setPicture("ImageView_Quality", QualityFrameImage(item.quality));
    if (auto name = widget<Label>("Label_JewelName")) {
        name->setText(item.name);
        name->setColor(QualityNameColor(item.quality));
    }
    if (auto description = widget<Label>("Label_desc")) {
        description->setArea(330, 70);
        description->setText(item.desc);
    }
    // Hides the price of what can't be sold; the label below is still filled.
    setVisible("Panel_Coin", item.canSell);
    setText("Label_attr", itostr(item.price));
}

// Finds the labels by the names that the constructor has used, so a renamed label must change in
// both places.
void NewOtherItemTips::Stroke() {
    for (const char* label : {"Label_JewelName", "Label_desc", "Label_attr"}) {
        FontStroke::getInstance()->setUILabelStroke(widget(label), 1, {0, 0, 0, 255});
    }
}
