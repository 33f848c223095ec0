#include "GameLogic/NewVersionGame/items/Reward.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/tips/NewSoulTipsLayer.h"
#include "data/CLoadXml.h"
#include "engine/ui/Layout.h"
#include "GameLogic/NewVersionGame/items/GameBagManager.h"
#include "GameLogic/NewVersionGame/items/GameTipsManager.h"
#include "GameLogic/NewVersionGame/items/NewEquipTipLayer.h"

using namespace engine;

std::string headPicture(int generalId) {
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    return "ui/NewVersionUI/general/icon/head" + (general ? general->data5 : "0") + ".png";
}

void fitIcon(Widget* icon, const Widget* room) {
    if (!room || !icon || icon->size().width <= 0 || icon->size().height <= 0) return;
    icon->setScale(
        std::min(room->size().width / icon->size().width, room->size().height / icon->size().height));
}

std::string Reward::name() const {
    if (kind == item) {
        const VItemData* data = GameBagManager::getIndance()->getOneVItemData(id);
        return data ? data->name : "";
    }
    constexpr int soulsOf = 1309;
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(id);
    return general ? GameApi::GetString(soulsOf, general->data2) : "";
}

std::string Reward::picture() const {
    if (kind != item) return headPicture(id);
    const VItemData* data = GameBagManager::getIndance()->getOneVItemData(id);
    return data ? "ui/NewVersionUI/Item/" + data->icon : "";
}

std::string Reward::frame() const {
    if (kind != item) return "ui/NewVersionUI/Common/new_yinghun_k_bg.png";
    const VItemData* data = GameBagManager::getIndance()->getOneVItemData(id);
    return data ? "ui/NewVersionUI/Common/EQuality" + itostr(data->quality) + ".png" : "";
}

void Reward::showIn(Widget* cell) const {
    setText(cell, "Label_Num", "x" + itostr(count));
    if (picture().empty()) return;
    setPicture(cell, "ImageView_Item", picture());
    setPicture(cell, "ImageView_ItemQuality", frame());
    fitIcon(widget(cell, "ImageView_Item"), widget(cell, "ImageView_ItemBg"));
}

std::string Reward::gained() const {
    constexpr int itemText = 756, soulsText = 888;
    if (kind == item) {
        const VItemData* data = GameBagManager::getIndance()->getOneVItemData(id);
        return GameApi::GetString(itemText, data ? data->name : "", count);
    }
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(id);
    return GameApi::GetString(soulsText, general ? general->data2 : "", count);
}

Ref<Node> Reward::tip() const {
    if (kind == item) {
        auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(id);
        if (tip) tip->setMidPosition();
        return tip;
    }
    if (!CLoadXml::GetXml()->GetGenIDConfig(id)) return {};
    auto tip = NewSoulTipsLayer::create(id);
    tip->setMidPos();
    return tip;
}
