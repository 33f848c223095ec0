/*
 * Draws what recruiting has brought, on widgets that it finds by name under the root it is given.
 * It keeps no state of its own, and the sizes and places it animates to are read from the widgets
 * at the moment of the call. Widgets should therefore be at rest in their layout state when an
 * animation or a shift begins. Filling the large card restarts the halo that the arrival also
 * animates, so the card is filled first and the arrival started after it.
 */
#include "generals/recruit/RecruitCards.h"

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Content.h"
#include "engine/ui/Layout.h"
#include "generals/GeneralPictures.h"
#include "generals/roster/GeneralFigures.h"
#include "generals/WornEquipment.h"
#include "items/GameBagManager.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenSoul.pb.h"

using namespace engine;

namespace {

constexpr const char *resultCount = "Label_Number", *resultSign = "Label_484";

// Sums what worn pieces add, indexed by figure 1 to 7; slot 0 stays 0. A gem counts towards its
// own type, not that of its piece: a piece of type 2 worth 30 with a gem of type 5 worth 8 gives
// sums[2] = 30 and sums[5] = 8. The range checks keep the index inside the array, and a piece that
// is skipped takes its gems with it.
Figures addedByGear(const VGenInfo& general) {
    constexpr int equipment = 1;
    Figures sums{};
    for (const VItem& piece : general.wearitemlist()) {
        const VItemData* item = GameBagManager::getIndance()->getOneVItemData(piece.itemid());
        if (!item || item->itemType != equipment || item->equipType < 1 || item->equipType > 7) continue;
        sums[static_cast<size_t>(item->equipType)] += worn::value(piece);
        for (const VGem& gem : piece.equipment().gemlist()) {
            const auto type = static_cast<size_t>(gem.type());
            if (type >= 1 && type <= 7) sums[type] += worn::gemValue(gem.type(), gem.level());
        }
    }
    return sums;
}

// Layouts hold a label's outline as four more labels.
template <class Change>
void changeWithOutline(Widget* root, const std::string& name, Change change) {
    // The empty suffix is the label itself. Copies that a layout lacks are passed over.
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
    // Maps quality to a picture number, with slot 0 as filler: quality 7 gives 6 and so
    // 2_0006.png. Outside 1 to 11 the halo keeps the picture it has.
    constexpr int pictures[] = {0, 2, 1, 1, 3, 3, 3, 6, 5, 5, 5, 6};
    if (quality >= 1 && quality <= 11) {
        setPicture(halo, halo->name(), "ui/NewVersionUI/Common/2_000" + itostr(pictures[quality]) + ".png");
    }
    // Without this a second call would add another endless turn to the first. It also ends an
    // arrival running on the same light, which could leave the light at scale 0.
    halo->stopActions();
    halo->setVisible(true);
    halo->setOpacity(200);
    halo->run(repeatForever(rotateBy(secondsARound, 360)));
}

void arrive(Node* root, std::string_view piece, std::string_view halo) {
    constexpr float held = 0.25f, falls = 0.16f, bursts = 0.2f, fades = 0.5f;
    Widget *set = widget(root, piece), *light = widget(root, halo);
    // While the piece moves, its scale is not its resting size. Starting again then would take the
    // enlarged scale as the target, and the piece would end up too big.
    if (!set || !light || set->hasActions()) return;  // or it is on its way already
    const float size = set->scaleY(), reach = light->scaleY();
    set->setScale(size * 2.2f);
    set->setOpacity(0);
    // The piece waits 0.25 s, lands at 0.41 s and sounds. The last delay of 0.4 s does nothing
    // visible: it keeps hasActions() true until 0.81 s, when the light has also settled at its own
    // size, so a repeat cannot read a half-grown light.
    set->run(sequence({delay(held), together({fadeIn(falls / 2), easeSineIn(scaleTo(falls, size))}),
                       call([](Node*) { GameApi::playEffect(Sound::prize); }), delay(2 * bursts)}));
    light->setScale(0);
    light->run(
        sequence({delay(held + falls), easeSineOut(scaleTo(bursts, reach * 1.15f)), scaleTo(bursts, reach)}));
    // A ring of light runs out over all around it.
    Ref<Widget> ring = light->clone();
    // The copy loses its name so that a search by name still finds the real light. It removes
    // itself once it has faded.
    ring->setName("");
    ring->setScale(0);
    ring->run(
        sequence({delay(held + falls), together({easeSineOut(scaleTo(fades, reach * 2.2f)), fadeOut(fades)}),
                  removeSelf()}));
    light->parent()->addChild(ring, light->z());
}

// ---- The large card

void arriveOnScroll(Node* reveal, bool isNew) {
    // The piece lands at 0.41 s, and the rest follows in turn: name from 0.45 s, figures from 0.6
    // s, seal from 0.75 s.
    arrive(reveal, "ImageView_GenImg", "ImageView_770");
    for (auto [part, after] : {std::pair("Panel_Who", 0.45f), {"Panel_Figures", 0.6f}}) {
        if (Widget* words = widget(reveal, part)) {
            words->setOpacity(0);
            words->run(sequence({delay(after), fadeIn(0.2f)}));
        }
    }
    Widget* seal = widget(reveal, "ImageView_Joined");
    if (!seal) return;
    seal->setVisible(isNew);
    seal->setScale(2.4f);
    seal->setOpacity(0);
    seal->run(sequence({delay(0.75f), together({fadeIn(0.08f), easeSineIn(scaleTo(0.12f, 1))})}));
}

void showGeneralCard(Widget* card, const VGenInfo& general, float tremble) {
    if (!card) return;
    card->setVisible(true);
    setPicture(card, "ImageView_GenImg", fullPicture(general.genid()));
    setPicture(card, "ImageView_DetailJop", soldierPicture(general.genid()));
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(general.genid());
    turnHalo(widget(card, "ImageView_770"), row ? row->data3 : 0);
    updateTujianSmritiPart(card, general);

    // The resting place is read here, and the tremble moves around it for good. The card must
    // stand still in its place when this is called, or a shifted position becomes the new centre.
    // With a tremble of 0.05 a round lasts 2.15 s: three moves and a pause of 2 s.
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
    // Figure 4 has no label on the card. Gear is shown apart only if it is not more than the
    // total: 120 with 30 from gear shows as 90 and +30, but 20 with 30 from gear shows as plain
    // 20, which avoids a negative number.
    for (size_t i : {1, 2, 3, 5, 6, 7}) {
        const std::string number = std::to_string(i);
        const bool apart = added[i] <= figures[i];
        setText(card, "Label_" + number, itostr(apart ? figures[i] - added[i] : figures[i]));
        setText(card, "Label_Add" + number, "+" + itostr(added[i]));
        setVisible(card, "Label_Add" + number, apart && added[i] != 0);
    }
}

// ---- The small cards

void showNewGeneral(Widget* result, int generalId, float nameScale, float secondsARound) {
    const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    // A general without a row is drawn with quality 1, so that frame and halo still get a picture.
    const int quality = row ? row->data3 : 1;
    setPicture(result, "ImageView_481", QualityFrameImage(quality));
    setPicture(result, "ImageView_RolePic", smallPicture(generalId));
    setPicture(result, "ImageView_Name", namePicture(generalId));
    if (Widget* name = widget(result, "ImageView_Name")) name->setScale(nameScale);
    setCountVisible(result, false);
    turnHalo(widget(result, "ImageView_520"), quality, secondsARound);
}

void showSouls(Widget* result, const VGenSoul& souls, float nameScale) {
    LOG_DEBUG("iID = %d", souls.genid());
    setPicture(result, "ImageView_481", "ui/NewVersionUI/Common/new_yinghun_k_bg.png");
    setPicture(result, "ImageView_RolePic", smallPicture(souls.genid()));
    setPicture(result, "ImageView_Name", namePicture(souls.genid()));
    setCountVisible(result, true);
    changeWithOutline(result, resultCount,
                      [&](Widget* label) { setText(label, label->name(), itostr(souls.num())); });
    if (const Widget* count = widget(result, resultCount)) {
        // Uses the count's width, so the number has to be set first: a count at x 100 that is 24
        // wide puts the sign at 76.
        const Vec2 beside{count->position().x - count->size().width, count->position().y};
        changeWithOutline(result, resultSign, [=](Widget* label) { label->setPosition(beside); });
    }

    // The name and "'s soul" after it share the middle.
    Widget *name = widget(result, "ImageView_Name"), *soul = widget(result, "ImageView_558");
    if (!name || !soul) return;
    soul->setVisible(true);
    for (Widget* part : {name, soul}) part->setScale(nameScale);
    // Each part moves by half the other's scaled width, which keeps the pair centred. With the
    // middle at 100, a name 60 wide and a soul 20 wide at scale 1, the name goes to 90 and the
    // soul to 130, so together they span 60 to 140. The middle is the name's current x, so the
    // name must not have been shifted already.
    const float middle = name->position().x;
    name->setPosition(middle - soul->size().width * nameScale / 2, name->position().y);
    soul->setPosition(middle + name->size().width * nameScale / 2, name->position().y);
}

// ---- Prices

void showIfPayable(Widget* price, int purse) {
    // The cast gives null both for a missing widget and for one without text. A purse that equals
    // the price is enough.
    const auto label = dynamic_cast<HasText*>(price);
    if (!label) return;
    const bool payable = purse >= strtoi(label->text());
    price->setTint(payable ? priceColor : shortColor);
}

void placeAbove(Widget* price, const Widget* button) {
    // Only x follows the button; the height stays as the layout has it.
    if (price && button) price->setPosition(button->position().x, price->position().y);
}
