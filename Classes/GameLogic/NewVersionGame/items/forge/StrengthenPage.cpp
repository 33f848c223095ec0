/*
 * Shows the chosen piece with its present and next value and strengthens it by one level or by as
 * many as can be paid. OnStrongViewUpdata() draws and remembers general and slot; OnStrong() looks
 * the piece up again from these, so it works on the current state. Both use severalLevelsOf(),
 * which makes the price on the page and the number of levels in the request come from the same
 * calculation. The reply isn't handled here: the forge redraws the page when the stores change.
 */
#include "items/forge/StrengthenPage.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "engine/ui/Layout.h"
#include "generals/GeneralManager.h"
#include "generals/WornEquipment.h"
#include "items/forge/ForgeCosts.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "msg/KqMEquipStrengthen.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

// NewStrongPanel sends under the same name, so a request from either one holds back the other
// until the reply is in.
constexpr const char* strengthenRequest = "ReqGenEquipStrengthenMsg";
constexpr int highestLevel = 100;
constexpr Color white{255, 255, 255};

const VRole& smith() { return *GamePlayer::GetPlayer()->GetRole(); }

// The goal is the lower of the piece's limit and the role's level: with limit 60, role level 35
// and a piece at 30, at most five levels are counted. The purse may end it earlier.
Strengthening severalLevelsOf(const VItem& piece, const VItemData& item) {
    return Strengthening::upTo(std::min(strengthenLimit(item), smith().level()),
                               piece.equipment().stronglevel(), smith().coin());
}

void showPrice(Widget* page, const char* label, int price) {
    setText(page, label, itostr(price));
    if (Widget* shown = widget(page, label)) shown->setTint(price > smith().coin() ? shortColor : priceColor);
}

}  // namespace

// The handlers capture this object, so it has to stay at its address as long as the screen can be
// tapped.
StrengthenPage::StrengthenPage(Object* screen, Widget* page) : page_(page) {
    if (Widget* one = widget(page, "Button_strongOne")) {
        one->onClick(screen, [this](Widget*) { OnStrong(false); });
    }
    if (Widget* ten = widget(page, "Button_strongTen")) {
        ten->onClick(screen, [this](Widget*) { OnStrong(true); });
    }
}

void StrengthenPage::OnStrongViewUpdata(const VSimpleGen* general, int slot) {
    const VItem* piece = general ? worn::inSlot(*general, slot) : nullptr;
    // With no piece the id becomes 0, and OnStrong() then finds no general to work on.
    generalId_ = piece ? general->genid() : 0;
    slot_ = slot;
    setVisible(page_, "Panel_piece", piece);
    setVisible(page_, "Label_nothing", general && !piece);
    if (!piece) return;

    const VItemData& item = *GameBagManager::getIndance()->getOneVItemData(piece->itemid());
    const int level = piece->equipment().stronglevel();
    setPicture(page_, "ImageView_equItem", itemIcon(item));
    setPicture(page_, "ImageView_quality", itemFrame(item));
    // There is one name label for each quality from 1 to 5, and the matching one is made visible.
    // A quality outside that range shows no name.
    for (int quality = 1; quality <= 5; ++quality) {
        const std::string name = "Label_equName" + itostr(quality);
        setVisible(page_, name, quality == item.quality);
        setText(page_, name, item.name + " +" + itostr(level));
    }
    for (int type = 1; type <= worn::slots; ++type) {
        setVisible(page_, "ImageView_property" + itostr(type), type == slot);
    }

    // A value of 0 is taken to mean that there is no next level. The page then shows a text in its
    // place and takes the coin pictures away.
    const int next =
        GameBagManager::getIndance()->getPropertyValue(level + 1, item.genType, item.equipType, item.quality);
    constexpr int atTheTop = 1333;
    setText(page_, "Label_currAttack", itostr(piece->equipment().equipmentvalue()));
    setText(page_, "Label_nextAttack", next ? itostr(next) : GameApi::GetString(atTheTop));
    if (Widget* label = widget(page_, "Label_nextAttack")) label->setTint(next ? white : shortColor);
    // When not even one level can be paid this is the price of the first, so the label still tells
    // what is lacking. At the limit it is 0, and the second coin picture is left out.
    const int severalCost = severalLevelsOf(*piece, item).cost;
    setVisible(page_, "ImageView_money1", next);
    setVisible(page_, "ImageView_money2", next && severalCost > 0);
    showPrice(page_, "Label_oneStrongMoney", piece->equipment().upneedcoin());
    showPrice(page_, "Label_tenStrongMoney", severalCost);
    const int limit = strengthenLimit(item);
    // A next value keeps both buttons usable, and OnStrong() explains any limit. Without one, a
    // piece at limit 40 and level 40 leaves the single button usable and the other not; at level
    // 100 neither is.
    setUsable(page_, "Button_strongOne", next || (level <= limit && level != highestLevel));
    setUsable(page_, "Button_strongTen", next || (level < limit && level != highestLevel));
}

void StrengthenPage::OnStrong(bool severalLevels) const {
    constexpr int highest = 1101, notAboveTheRole = 1103, atItsLimit = 1334;
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId_);
    const VItem* piece = general ? worn::inSlot(*general, slot_) : nullptr;
    if (!piece || GameApi::awaitsReply(strengthenRequest)) return;
    GameApi::playEffect(Sound::click);
    const VItemData& item = *GameBagManager::getIndance()->getOneVItemData(piece->itemid());
    const int level = piece->equipment().stronglevel();
    // The order decides the message: a piece at 30 with role level 30 and limit 30 is told about
    // the role, not about its own limit.
    if (level >= highestLevel) return GameApi::SendError(highest);
    if (level >= smith().level()) return GameApi::SendError(notAboveTheRole);
    if (level >= strengthenLimit(item)) return GameApi::SendError(atItsLimit);
    // The level is below both limits by now, so at least one price is looked at. Payable therefore
    // means one level or more, and the request can't ask for 0.
    const Strengthening several = severalLevelsOf(*piece, item);
    const bool isPayable = severalLevels
                               ? several.payable
                               : CLoadXml::GetXml()->GetEquipStrongMoney(level + 1) <= smith().coin();
    if (!isPayable) {
        if (auto town = Town::getInstance()) town->OnTreasureTip();
        return;
    }
    ReqGenEquipStrengthenMsg request;
    request.set_genid(generalId_);
    request.set_equptype(static_cast<EEqupType>(slot_));
    // The number is what the purse and the limits allow, not a fixed ten: 250 coins against prices
    // of 100, 120 and 150 send 2.
    request.set_strengthentimes(severalLevels ? several.levels : 1);
    GameApi::SendMsg(strengthenRequest, &request);
}
