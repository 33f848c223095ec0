/*
 * Gives the different kinds of reward one face: name, picture, frame, line of gain and tip. Items
 * are looked up in GameBagManager, souls and generals in the general table by the same id, and
 * money has fixed pictures. Where a row is missing, the texts and pictures come back empty and
 * tip() returns an empty Ref. showIn() puts these pieces into a cell that has the expected widget
 * names.
 */
#include "items/Reward.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/ui/Layout.h"
#include "generals/GeneralPictures.h"
#include "generals/NewSoulTipsLayer.h"
#include "items/GameBagManager.h"
#include "items/GameTipsManager.h"
#include "items/ItemCell.h"
#include "items/NewEquipTipLayer.h"

using namespace engine;

// The smaller ratio wins, so that the whole icon fits and keeps its proportions: 100 by 50 in a
// room of 80 by 80 gives min(0.8, 1.6) = 0.8. An icon without a size is left alone, as it would
// divide by zero.
void fitIcon(Widget* icon, const Widget* room) {
    if (!room || !icon || icon->size().width <= 0 || icon->size().height <= 0) return;
    icon->setScale(
        std::min(room->size().width / icon->size().width, room->size().height / icon->size().height));
}

namespace {

// Coin or gold, and how much.
class MoneyTip : public TipLayer {
  public:
    explicit MoneyTip(const Reward& money)
        : TipLayer("MoneyTip", "ui/NewVersionUI/NewSignIn_GoldCoinTips.json", "ScrollView_BG",
                   "ImageView_Bg") {
        const bool isCoin = money.kind == Reward::coin;
        setPicture("ImageView_GC", money.picture());
        setText("Label_Num", itostr(money.count));
        setVisible("Label_Dis", !isCoin);
        // The layout carries both descriptions, and just one is shown.
        setVisible("Label_Dis2", isCoin);
    }
};

const char* moneyPicture(int kind) {
    switch (kind) {
        case Reward::coin: return "ui/NewVersionUI/Common/new_zhujiemian_yinbi_icon.png";
        case Reward::gold: return "ui/NewVersionUI/Common/new_zhujiemian_yuanbao_icon.png";
        case Reward::energy: return "ui/NewVersionUI/Common/enargy.png";
        case Reward::exp: return "ui/NewVersionUI/Common/expIcon.png";
        case Reward::merit: return "ui/NewVersionUI/Common/exploit.png";
        default: return "";
    }
}

}  // namespace

// Entries are an id and a count. Of "7_3,0_5,9" only the first becomes a reward, id 7 with count
// 3: the second has the id 0 and the third lacks a count.
std::vector<Reward> Reward::list(Kind kind, const std::string& packed) {
    std::vector<std::string> entries;
    CLoadXml::ParseCommaString(packed, entries);
    std::vector<Reward> rewards;
    for (const std::string& entry : entries) {
        std::vector<int> parts;
        CLoadXml::intParseUnderlineInt(entry, parts);
        if (parts.size() == 2 && parts[0] != 0) rewards.push_back({kind, parts[0], parts[1]});
    }
    return rewards;
}

std::string Reward::name() const {
    if (kind == item) {
        const VItemData* data = GameBagManager::getIndance()->getOneVItemData(id);
        return data ? data->name : "";
    }
    constexpr int soulsOf = 1309;
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(id);
    if (!row) return "";
    // A general has its plain name; for souls the name is set into a text.
    return kind == general ? row->data2 : GameApi::GetString(soulsOf, row->data2);
}

std::string Reward::picture() const {
    // Souls show the head of their general, and only frame() tells the two kinds apart.
    if (kind == souls || kind == general) return headPicture(id);
    if (kind != item) return moneyPicture(kind);
    const VItemData* data = GameBagManager::getIndance()->getOneVItemData(id);
    return data ? itemIcon(*data) : "";
}

std::string Reward::frame() const {
    if (kind == souls) return "ui/NewVersionUI/Common/new_yinghun_k_bg.png";
    if (kind == general) {
        const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(id);
        return row ? QualityFrameImage(row->data3) : "";
    }
    if (kind != item) return "ui/NewVersionUI/Common/New_BG_Prop11.png";
    const VItemData* data = GameBagManager::getIndance()->getOneVItemData(id);
    return data ? itemFrame(*data) : "";
}

void Reward::showIn(Widget* cell) const {
    setText(cell, "Label_Num", "x" + itostr(count));
    // The count is already set by now. Without a picture, the cell keeps the one it has, and its
    // frame too.
    if (picture().empty()) return;
    setPicture(cell, "ImageView_Item", picture());
    setPicture(cell, "ImageView_ItemQuality", frame());
    fitIcon(widget(cell, "ImageView_Item"), widget(cell, "ImageView_ItemBg"));
}

std::string Reward::gained() const {
    // For the kinds that are named after a general. The name stays empty without a row, but the
    // count is still told.
    const auto named = [this](int text) {
        const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(id);
        return GameApi::GetString(text, row ? row->data2 : "", count);
    };
    switch (kind) {
        case item: return GameApi::GetString(756, name(), count);
        case general: return named(1383);
        case coin: return GameApi::GetString(758, count);
        case gold: return GameApi::GetString(757, count);
        case exp: return GameApi::GetString(750, count);
        case energy:
        // These have no line of their own, so callers get an empty text.
        case merit: return "";
        // Souls end up here.
        default: return named(888);
    }
}

Ref<Node> Reward::tip() const {
    if (kind == item) {
        auto tip = GameTipsManager::getTipsManager()->getItemTipsLayer(id);
        if (tip) tip->setMidPosition();
        return tip;
    }
    if (kind == coin || kind == gold) {
        auto tip = make<MoneyTip>(*this);
        tip->setMidPosition();
        return tip;
    }
    // What is left is looked up as a general, and without a row there is no tip.
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(id);
    if (!row) return {};
    auto tip = NewSoulTipsLayer::create(id);
    tip->setMidPos();
    // A general borrows the tip of its souls: the frame and description are replaced, and the
    // parts that speak of souls are hidden. This has to come after create(), which makes the
    // widgets.
    if (kind == general) {
        setPicture(tip, "ImageView_Quality", frame());
        setText(tip, "Label_Description", row->data7);
        for (const char* ofSouls : {"ImageView_Soul", "Label_Number", "Label_DataType"}) {
            setVisible(tip, ofSouls, false);
        }
    }
    return tip;
}
