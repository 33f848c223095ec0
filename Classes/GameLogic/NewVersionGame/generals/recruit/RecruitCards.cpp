#include "GameLogic/NewVersionGame/generals/recruit/RecruitCards.h"

#include <array>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/scene/Action.h"
#include "engine/ui/Content.h"
#include "engine/ui/Layout.h"
#include "GameLogic/NewVersionGame/generals/GeneralPictures.h"
#include "GameLogic/NewVersionGame/items/GameBagManager.h"
#include "GameLogic/NewVersionGame/items/Reward.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenSoul.pb.h"

using namespace engine;

namespace {

constexpr const char *resultCount = "Label_Number", *resultSign = "Label_484";

// Places 1 to 7; speed, the fourth, is not shown.
using Figures = std::array<int, 8>;

Figures figuresOf(const VGenInfo& general) {
    return {0, general.attack(), general.defend(), general.soldiernum(),
            0, general.crit(),   general.miss(),   general.hit()};
}

Figures addedByGear(const VGenInfo& general) {
    constexpr int equipment = 1;
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(general.genid());
    const GameBagManager* bag = GameBagManager::getIndance();
    Figures sums{};
    for (const VItem& worn : general.wearitemlist()) {
        const VItemData* item = bag->getOneVItemData(worn.itemid());
        if (!row || !item || item->itemType != equipment || item->equipType < 1 || item->equipType > 7)
            continue;
        const VEquipment& piece = worn.equipment();
        sums[static_cast<size_t>(item->equipType)] +=
            bag->getPropertyValue(piece.stronglevel(), row->data4, item->equipType, item->quality);
        for (const VGem& gem : piece.gemlist()) {
            const GEM_ATTR* values = CLoadXml::GetXml()->GetGemAttr(gem.level());
            const auto type = static_cast<size_t>(gem.type());
            if (values && type >= 1 && type <= 7) sums[type] += values->values[type - 1];
        }
    }
    return sums;
}

// Layouts hold a label's outline as four more labels.
template <class Change>
void changeWithOutline(Widget* root, const std::string& name, Change change) {
    for (const char* copy : {"", "_Left", "_Right", "_Up", "_Down"}) {
        if (Widget* label = widget(root, name + copy)) change(label);
    }
}

void setCountVisible(Widget* result, bool visible) {
    for (const char* name : {resultCount, resultSign}) {
        changeWithOutline(result, name, [=](Widget* label) { label->setVisible(visible); });
    }
}

}  // namespace

void turnHalo(Widget* halo, int quality, float secondsARound) {
    if (!halo) return;
    constexpr int pictures[] = {0, 2, 1, 1, 3, 3, 3, 6, 5, 5, 5, 6};
    if (quality >= 1 && quality <= 11) {
        setPicture(halo, halo->name(), "ui/NewVersionUI/Common/2_000" + itostr(pictures[quality]) + ".png");
    }
    halo->stopActions();
    halo->setVisible(true);
    halo->setOpacity(200);
    halo->run(repeatForever(rotateBy(secondsARound, 360)));
}

// ---- The large card

void showGeneralCard(Widget* card, const VGenInfo& general, float tremble) {
    if (!card) return;
    card->setVisible(true);
    setPicture(card, "ImageView_GenImg", fullPicture(general.genid()));
    setPicture(card, "ImageView_DetailJop", soldierPicture(general.genid()));
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(general.genid());
    turnHalo(widget(card, "ImageView_770"), row ? row->data3 : 0);
    updateTujianSmritiPart(card, general);

    const Vec2 place = card->position();
    const auto to = [=](float x) { return moveTo(tremble, {place.x + x, place.y}); };
    card->run(repeatForever(sequence({to(-10), to(10), to(0), delay(2)})));
}

void updateTujianSmritiPart(Widget* card, const VGenInfo& general) {
    showGrade(card, general.genid(), general.quality());
    for (int grade = 1; grade <= 11; ++grade) {
        setVisible(card, "ImageView_qualityFrame" + itostr(grade), grade == general.quality());
    }
    const Figures figures = figuresOf(general), added = addedByGear(general);
    for (size_t i : {1, 2, 3, 5, 6, 7}) {
        const std::string number = std::to_string(i);
        const bool apart = added[i] <= figures[i];
        setText(card, "Label_" + number, itostr(apart ? figures[i] - added[i] : figures[i]));
        setText(card, "Label_Add" + number, "+" + itostr(added[i]));
        setVisible(card, "Label_Add" + number, apart);
    }
}

// ---- The small cards

void showNewGeneral(Widget* result, int generalId, float nameScale) {
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    const int quality = row ? row->data3 : 1;
    setPicture(result, "ImageView_481", QualityFrameImage(quality));
    setPicture(result, "ImageView_RolePic", headPicture(generalId));
    setPicture(result, "ImageView_Name", namePicture(generalId));
    if (Widget* name = widget(result, "ImageView_Name")) name->setScale(nameScale);
    setCountVisible(result, false);
    turnHalo(widget(result, "ImageView_520"), quality);
}

void showSouls(Widget* result, const VGenSoul& souls, float nameScale) {
    setPicture(result, "ImageView_481", "ui/NewVersionUI/Common/new_yinghun_k_bg.png");
    setPicture(result, "ImageView_RolePic", headPicture(souls.genid()));
    setPicture(result, "ImageView_Name", namePicture(souls.genid()));
    setCountVisible(result, true);
    changeWithOutline(result, resultCount,
                      [&](Widget* label) { setText(label, label->name(), itostr(souls.num())); });
    if (const Widget* count = widget(result, resultCount)) {
        const Vec2 beside{count->position().x - count->size().width, count->position().y};
        changeWithOutline(result, resultSign, [=](Widget* label) { label->setPosition(beside); });
    }

    // The name and "'s soul" after it share the middle.
    Widget *name = widget(result, "ImageView_Name"), *soul = widget(result, "ImageView_558");
    if (!name || !soul) return;
    soul->setVisible(true);
    for (Widget* part : {name, soul}) part->setScale(nameScale);
    const float middle = name->position().x;
    name->setPosition(middle - soul->size().width * nameScale / 2, name->position().y);
    soul->setPosition(middle + name->size().width * nameScale / 2, name->position().y);
}

// ---- Prices

void showIfPayable(Widget* price, int purse) {
    const auto label = dynamic_cast<HasText*>(price);
    if (!label) return;
    const bool payable = purse >= strtoi(label->text());
    price->setTint(payable ? priceColor : shortColor);
}

void placeAbove(Widget* price, const Widget* button) {
    if (price && button) price->setPosition(button->position().x, price->position().y);
}
