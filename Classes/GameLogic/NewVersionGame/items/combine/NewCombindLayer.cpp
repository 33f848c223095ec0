/*
 * Lets the player choose a recipe, and for equipment also a piece, then checks the conditions and
 * asks the server to combine. Each choice changes a few fields and calls initView, which redraws
 * everything from them and from the bag; update does the same when the bag has changed. Before a
 * request goes out, the tab and the owned number of the result are noted. When the reply has
 * reached the stores, addResultPanel uses these to tell what was gained.
 */
#include "items/combine/NewCombindLayer.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "core/widgets/Tabs.h"
#include "data/ItemRows.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "items/combine/CombindResult.h"
#include "items/combine/EquipPicker.h"
#include "items/combine/RecipePicker.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "msg/KqMAdvanced.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr int notEnough = 1126;

const GameBagManager& bag() { return *GameBagManager::getIndance(); }
// Equipment and gems go out as different requests; waiting for either one blocks a further press
// of the combine button.
bool isWaiting() {
    return GameApi::awaitsReply("ReqItemAdvancedMsg") || GameApi::awaitsReply("ReqEquipmentAdvancedMsg");
}
std::string levelOf(const VItem& piece) { return "+" + itostr(piece.equipment().stronglevel()); }
// Owned before needed: "7/6" means seven owned and six needed.
std::string ownedOf(int itemId, int needed) { return itostr(ownedItems(itemId)) + "/" + itostr(needed); }

}  // namespace

NewCombindLayer::NewCombindLayer() : Screen("NewCombindLayer") {
    load("ui/NewVersionUI/NewCombindLayer.json");
    onClick("Button_Close", &NewCombindLayer::OnClose);
    onClick("Button_equip", [this](Widget*) { updateCombindUI(combindEquip); });
    onClick("Button_gem", [this](Widget*) { updateCombindUI(combindGem); });
    onClick("Button_combind", &NewCombindLayer::OnReleaseCombindBtn);
    onClick("ImageView_gz", &NewCombindLayer::OnAddCombindTarget);
    onClick("ImageView_mainMaterialBG", &NewCombindLayer::OnAddEquip);
    onClick("Button_plus", [this](Widget*) { changeAmount(1); });
    onClick("Button_minus", [this](Widget*) { changeAmount(-1); });
    startUpdate();
    // Draws the first view before the window pops up; shownBag_ starts at -1 to stand for nothing
    // drawn yet.
    update(0);
    popUp();
}

// Looks the position up afresh on each call, because the bag may have been sorted or the piece
// used since it was chosen. A stack of another item at that position counts as no piece, so it
// can't be sent by mistake.
const VItem* NewCombindLayer::piece() const {
    const VItem* stack = bag().getOneItemToBag(piecePosition_, false);
    return stack && recipe_ && stack->itemid() == recipe_->key ? stack : nullptr;
}

// Widened before multiplying: a cost of 500000 times 5000 is 2.5 billion, too much for a 32-bit
// int. An amount of 0 still shows the price of one combination.
int64_t NewCombindLayer::price() const {
    return recipe_ ? int64_t{recipe_->cost} * (tab_ == combindEquip ? 1 : std::max(amount_, 1)) : 0;
}

void NewCombindLayer::OnClose() {
    LOG_INFO("NewCombindLayer::OnClose");
    close();
}

// ---- Choosing

void NewCombindLayer::updateCombindUI(CombindType tab) {
    if (tab == tab_) return;
    GameApi::playEffect(Sound::opening);
    tab_ = tab;
    // Keys belong to the tab's own table, so the recipe can't be kept. Without it piece() gives
    // null, whatever piecePosition_ still holds.
    recipe_.reset();
    initView();
}

void NewCombindLayer::OnAddCombindTarget() {
    GameApi::playEffect(Sound::click);
    // onlyUsable_ is passed by reference and has to outlive the picker; as its parent, this layer
    // holds it. Key 0 stands for no choice.
    addChild(make<RecipePicker>(tab_, recipe_ ? recipe_->key : 0, onlyUsable_,
                                Handler<int>{this, &NewCombindLayer::chooseRecipe}),
             2);
}

// A key without a table row leaves recipe_ empty, which the other methods treat as nothing chosen.
// The piece is dropped since it belongs to the former recipe.
void NewCombindLayer::chooseRecipe(int key) {
    recipe_ = Recipe::find(tab_, key);
    piecePosition_ = -1;
    amount_ = 1;
    initView();
}

void NewCombindLayer::OnAddEquip() {
    if (tab_ != combindEquip || !recipe_) return;
    GameApi::playEffect(Sound::click);
    addChild(
        make<EquipPicker>(recipe_->key, piecePosition_, Handler<int>{this, &NewCombindLayer::choosePiece}),
        2);
}

void NewCombindLayer::choosePiece(int bagPosition) {
    piecePosition_ = bagPosition;
    initView();
}

// Sets no bounds itself: initView brings the amount back into range before it is shown.
void NewCombindLayer::changeAmount(int by) {
    GameApi::playEffect(Sound::click);
    amount_ += by;
    initView();
}

// ---- Combining

void NewCombindLayer::OnReleaseCombindBtn() {
    constexpr int nothingChosen = 1125, notEnoughCoin = 1127;
    if (isWaiting()) return;
    GameApi::playEffect(Sound::click);
    const VItem* chosen = piece();
    if (!recipe_ || (tab_ == combindEquip && !chosen)) return GameApi::SendError(nothingChosen);
    // Checked after the choice, because without a recipe the price is 0.
    if (price() > GamePlayer::GetPlayer()->GetRole()->coin()) return GameApi::SendError(notEnoughCoin);
    if (tab_ == combindEquip) {
        combinePiece(*chosen);
    } else {
        combineGems();
    }
}

// The piece has to be at its highest level and all materials at hand before anything is sent. Its
// level is kept in sentLevel_ for the result panel, since the reply handler is given no piece to
// read it from.
void NewCombindLayer::combinePiece(const VItem& piece) {
    constexpr int levelTooLow = 1130;
    sentLevel_ = piece.equipment().stronglevel();
    if (sentLevel_ < bag().getOneVItemData(recipe_->key)->maxStrongLevel) {
        return GameApi::SendError(levelTooLow);
    }
    if (!recipe_->hasMaterials()) return GameApi::SendError(notEnough);
    requestTab_ = tab_;
    // Must be read before sending: the gain shown later is the difference, so 4 before and 6 after
    // give "x2".
    countBefore_ = ownedItems(recipe_->result);
    ReqEquipmentAdvancedMsg request;
    request.set_euipmentbagpos(piece.pos());
    GameApi::SendMsg(request);
}

void NewCombindLayer::combineGems() {
    // initView sets the amount to 0 when fewer key items are owned than one combination takes.
    if (amount_ < 1) return GameApi::SendError(notEnough);
    requestTab_ = tab_;
    countBefore_ = ownedItems(recipe_->result);
    ReqItemAdvancedMsg request;
    request.set_itemid(recipe_->key);
    // Counts key items, not results: two combinations of three each send 6.
    request.set_itemnum(amount_ * recipe_->count);
    GameApi::SendMsg(request);
}

// Needs the stores to be up to date, as it counts the result again. If the player has gone to
// another tab or has no recipe chosen, no panel opens and the present choice stays.
void NewCombindLayer::addResultPanel(int level) {
    if (requestTab_ != tab_ || !recipe_) return;
    addChild(make<CombindResult>(recipe_->result, ownedItems(recipe_->result) - countBefore_, level), 2);
    piecePosition_ = -1;
    amount_ = 1;
    // Keeps the recipe while there are key items for another round, so that the player needn't
    // choose it again.
    if (!recipe_->hasKeyItems()) recipe_.reset();
    initView();
}

// ---- What shows

void NewCombindLayer::update(float) {
    // The exchange stores the new count and returns the old one, so the view is redrawn once per
    // change and not on each frame.
    if (std::exchange(shownBag_, bag().changes()) != bag().changes()) initView();
}

void NewCombindLayer::initView() {
    const VItemData* result = recipe_ ? bag().getOneVItemData(recipe_->result) : nullptr;
    const VItem* chosen = piece();
    showChosen(root(), "Button_equip", tab_ == combindEquip);
    showChosen(root(), "Button_gem", tab_ == combindGem);
    showChosen(root(), "Button_tool", tab_ == combindTool);

    showItem(widget("ImageView_gz"), result, chosen ? levelOf(*chosen) : "");
    setVisible("ImageView_combindImg_cross", !result);
    setVisible("Label_noRecipe", !result);
    setText("Label_combind_name", result ? result->name : "");
    if (auto name = widget<Label>("Label_combind_name"); name && result) {
        name->setColor(QualityInkColor(result->quality));
    }
    // Has to come before the key item, the number and the price are shown, as all of them use
    // amount_. With 7 owned and 3 needed the limit is 2, so a plus at 2 falls back to 2. The limit
    // may be 0, below the lower bound, which std::clamp doesn't allow. Recipe::find keeps count at
    // 1 or more, so the division is sound.
    if (recipe_) amount_ = std::min(std::max(amount_, 1), ownedItems(recipe_->key) / recipe_->count);
    showKeyItem(chosen);
    showMaterials();
    setVisible("Panel_changeNum", recipe_ && tab_ != combindEquip);
    const bool hasSome = recipe_ && ownedItems(recipe_->key) > 0;
    for (const char* button : {"Button_plus", "Button_minus"}) setUsable(root(), button, hasSome);
    setText("Label_num", itostr(amount_));
    setVisible("Panel_coin", recipe_.has_value());
    setText("Label_coin_value", std::to_string(price()));
}

void NewCombindLayer::showKeyItem(const VItem* chosen) {
    Widget* cell = widget("ImageView_mainMaterialBG");
    const VItemData* item = recipe_ ? bag().getOneVItemData(recipe_->key) : nullptr;
    const bool awaitsPiece = item && tab_ == combindEquip && !chosen;
    setText("Label_keyName", item ? item->name : "");
    setVisible("ImageView_cross", awaitsPiece);
    // An empty cell stands for no recipe or, with the cross, for a piece yet to be chosen.
    if (!item || awaitsPiece) return showItem(cell, nullptr);
    showItem(cell, item,
             chosen ? levelOf(*chosen) : ownedOf(item->itemId, std::max(amount_, 1) * recipe_->count));
    // Grey means too few for even one combination, not for the amount set.
    showGrey(cell, !recipe_->hasKeyItems());
}

void NewCombindLayer::showMaterials() {
    constexpr size_t slots = 4;
    setVisible("Panel_materials", recipe_ && tab_ == combindEquip);
    for (size_t slot = 0; slot < slots; ++slot) {
        const bool isNeeded = recipe_ && slot < recipe_->materials.size();
        // The layout counts from 1: slot 0 is "ImageView_material1BG".
        const std::string number = std::to_string(slot + 1);
        const std::string place = "ImageView_material" + number + "BG";
        setVisible(place, isNeeded);
        setVisible("Label_name" + number, isNeeded);
        if (!isNeeded) continue;
        const ItemCount& need = recipe_->materials[slot];
        // Dereferenced without a test, relying on Recipe::find to have left out materials that
        // have no item data.
        const VItemData& item = *bag().getOneVItemData(need.itemId);
        Widget* cell = widget(place);
        showItem(cell, &item, ownedOf(need.itemId, need.num));
        showGrey(cell, ownedItems(need.itemId) < need.num);
        setText("Label_name" + number, item.name);
    }
}
