/*
 * Shows a worn piece beside what it can be smelted into, with the materials and the price, and
 * sends the request for it. OnSmeltViewUpdata() is the entry: it remembers general, slot and item,
 * and the click handlers work from these later. The recipe is found by the item's id and looked up
 * again at each click, while amounts and coin are read from the bag and the role at that moment. A
 * tap on a material opens the screen with its sources.
 */
#include "items/forge/SmeltingPage.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "core/Screen.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "generals/WornEquipment.h"
#include "items/forge/ForgeCosts.h"
#include "items/forge/MaterialSources.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "msg/KqMAdvanced.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

constexpr const char* smeltRequest = "ReqEquipSmeltingMsg";
constexpr int nothingBetter = 1362;
constexpr int firstMaterial = 10000;  // recipes have smaller ids where they need nothing

const GameBagManager& bag() { return *GameBagManager::getIndance(); }
int coin() { return GamePlayer::GetPlayer()->GetRole()->coin(); }

// One side of the page: the piece as it is, or as it will be.
void showPiece(Widget* side, const VItemData& item, int level, int value) {
    setPicture(side, "ImageView_equItem", itemIcon(item));
    setPicture(side, "ImageView_quality", itemFrame(item));
    setText(side, "Label_level", itostr(level) + "/" + itostr(strengthenLimit(item)));
    setText(side, "Label_attack", itostr(value));
    for (int type = 1; type <= worn::slots; ++type) {
        setVisible(side, "ImageView_property" + itostr(type), type == item.equipType);
    }
}

// Used for the colour of the count and for the check before sending, so the page and the button
// agree.
bool isEnough(const ItemCount& need) { return bag().countItemNumToBag(need.itemId, true) >= need.num; }

void showMaterial(Widget* place, const ItemCount& need) {
    // Ids below firstMaterial mark a place that the recipe leaves empty. They are sorted out
    // before the lookup, and the widget is then disabled.
    const VItemData* item = need.itemId >= firstMaterial ? bag().getOneVItemData(need.itemId) : nullptr;
    if (!place) return;
    place->setEnabled(item);
    if (!item) return;
    setPicture(place, "ImageView_imgPic", itemIcon(*item));
    setPicture(place, "ImageView_quality", itemFrame(*item));
    setText(place, "Label_count",
            itostr(bag().countItemNumToBag(need.itemId, true)) + "/" + itostr(need.num));
    if (Widget* count = widget(place, "Label_count"))
        count->setTint(isEnough(need) ? enoughColor : shortColor);
}

}  // namespace

// The handlers keep a pointer to this object, so it must not be copied or moved after
// construction. As a member of the forge screen it stays where it is.
SmeltingPage::SmeltingPage(Screen* screen, Widget* page) : screen_(screen), page_(page) {
    if (Widget* button = widget(page, "Button_smelt")) {
        button->onClick(screen, [this](Widget*) { OnCombind(); });
    }
    for (int position = 0; position < 4; ++position) {
        // The place's number is captured by value, and it is the index into the recipe's
        // materials.
        if (Widget* material = widget(page, "ImageView_needItem" + itostr(position))) {
            material->onClick(screen, [this, position](Widget*) { showNeedItemDetail(position); });
        }
    }
}

void SmeltingPage::OnSmeltViewUpdata(const VSimpleGen* general, int slot) {
    const VItem* piece = general ? worn::inSlot(*general, slot) : nullptr;
    // Without a piece both ids go back to 0, and OnCombind() stops on that. shownValue_ keeps its
    // last value.
    generalId_ = piece ? general->genid() : 0;
    itemId_ = piece ? piece->itemid() : 0;
    slot_ = slot;
    setVisible(page_, "Panel_piece", piece);
    setVisible(page_, "Label_nothing", general && !piece);
    if (!piece) return;

    const VItemData& item = *bag().getOneVItemData(itemId_);
    const COMBIND_EQUIP* recipe = CLoadXml::GetXml()->GetCombindEquipInfo(itemId_);
    // There is a product only when the item has a recipe and the recipe's result is a known item.
    // If either is missing, the right side and the needs give way to the text that nothing better
    // exists.
    const VItemData* product = recipe ? bag().getOneVItemData(recipe->data2) : nullptr;
    const int level = piece->equipment().stronglevel();
    shownValue_ = piece->equipment().equipmentvalue();
    showPiece(widget(page_, "ImageView_smeltItem0"), item, level, shownValue_);
    setVisible(page_, "ImageView_smeltItem1", product);
    setVisible(page_, "Panel_needs", product);
    setVisible(page_, "Label_noRecipe", !product);
    if (!product) return setText(page_, "Label_noRecipe", GameApi::GetString(nothingBetter));

    // The product is shown at the level the piece has now, and its value is computed for that
    // level: a piece at 20 with limit 40 may become one that reads 20/60.
    showPiece(widget(page_, "ImageView_smeltItem1"), *product, level,
              bag().getPropertyValue(level, product->genType, product->equipType, product->quality));
    if (Widget* kept = widget(widget(page_, "ImageView_smeltItem1"), "Label_level"))
        kept->setTint(enoughColor);
    // Material and widget are paired by index, so the order in the recipe is the order on the
    // page.
    for (size_t i = 0; i < recipe->materials.size(); ++i) {
        showMaterial(widget(page_, "ImageView_needItem" + std::to_string(i)), recipe->materials[i]);
    }
    setText(page_, "Label_money", itostr(recipe->data8));
    if (Widget* price = widget(page_, "Label_money"))
        price->setTint(recipe->data8 > coin() ? shortColor : priceColor);
}

// Materials are checked before coin, so a player short of both hears about the materials. While a
// reply is due nothing happens at all, which keeps a double tap from smelting twice.
void SmeltingPage::OnCombind() const {
    constexpr int noRecipe = 724, notEnough = 1126;
    if (generalId_ == 0 || GameApi::awaitsReply(smeltRequest)) return;
    GameApi::playEffect(Sound::click);
    const COMBIND_EQUIP* recipe = CLoadXml::GetXml()->GetCombindEquipInfo(itemId_);
    if (!recipe) return GameApi::SendError(noRecipe);
    for (const ItemCount& need : recipe->materials) {
        // Empty places are skipped here as well; their small ids would otherwise be counted in the
        // bag.
        if (need.itemId >= firstMaterial && !isEnough(need)) return GameApi::SendError(notEnough);
    }
    if (recipe->data8 > coin()) {
        if (auto town = Town::getInstance()) town->OnTreasureTip();
        return;
    }
    // The request names the general and the slot, not the item or the recipe.
    ReqEquipSmeltingMsg request;
    request.set_genid(generalId_);
    request.set_equiptype(static_cast<EEqupType>(slot_));
    GameApi::SendMsg(smeltRequest, &request);
}

void SmeltingPage::showNeedItemDetail(int position) const {
    const COMBIND_EQUIP* recipe = CLoadXml::GetXml()->GetCombindEquipInfo(itemId_);
    if (!recipe) return;
    // The position must lie within the recipe's materials, as at() checks the range.
    const ItemCount& need = recipe->materials.at(static_cast<size_t>(position));
    // The test keeps empty places from opening anything, and MaterialSources needs an item that
    // exists.
    if (bag().getOneVItemData(need.itemId)) screen_->addChild(make<MaterialSources>(need), 2);
}
