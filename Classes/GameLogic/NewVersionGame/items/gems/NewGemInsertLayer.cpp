#include "items/gems/NewGemInsertLayer.h"

#include <algorithm>
#include <cmath>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "core/tips/NewMyTipLayer.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "generals/WornEquipment.h"
#include "items/GameBagManager.h"
#include "items/gems/Gems.h"
#include "items/ItemCell.h"
#include "items/Reward.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {

constexpr int places = 2, columns = 3;
constexpr const char *pieceArea = "ImageView_left", *bagArea = "ImageView_right";
constexpr const char* holes[places] = {"ImageView_holeLeft", "ImageView_holeRight"};

const GameBagManager& owned() { return *GameBagManager::getIndance(); }
int changes() { return GeneralManager::getInstance()->changes() + owned().changes(); }

// The plainest first; of equal ones what came last.
std::vector<VItem> gemsInBag() {
    constexpr int gem = 2;
    std::vector<VItem> stacks;
    for (const auto& [position, stack] : owned().getItemToBag(false)) {
        const VItemData* item = owned().getOneVItemData(stack.itemid());
        if (item && item->itemType == gem && stack.num() > 0) stacks.push_back(stack);
    }
    std::ranges::reverse(stacks);
    std::ranges::stable_sort(stacks, {}, [](const VItem& stack) {
        return std::pair(owned().getOneVItemData(stack.itemid())->quality, stack.gem().level());
    });
    return stacks;
}

}  // namespace

Ref<NewGemInsertLayer> NewGemInsertLayer::create(EEqupType slot, int generalId) {
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId);
    if (!general || !worn::inSlot(*general, slot)) return {};
    return make<NewGemInsertLayer>(slot, generalId);
}

NewGemInsertLayer::NewGemInsertLayer(EEqupType slot, int generalId)
    : Screen("NewGemInsertLayer"), slot_(slot), generalId_(generalId) {
    load("ui/NewVersionUI/FinalGemSetLayer.json");
    gems_ = widget<ScrollView>("ListView_Gems");
    onClick("Button_Close", &NewGemInsertLayer::OnClose);
    for (int hole = 0; hole < places; ++hole) {
        Widget* place = widget(holes[hole]);
        if (!place) continue;
        place->onTouch(this,
                       [this, hole](Widget* touched, TouchEvent event) { onHole(hole, touched, event); });
    }
    initView();
    popUp();
    startUpdate();
}

void NewGemInsertLayer::OnClose() { dismiss(); }

void NewGemInsertLayer::closed() {
    showAgain("FinalGeneralLayer");
    Screen::closed();
}

void NewGemInsertLayer::update(float) {
    if (shownChanges_ != changes()) initView();
}

// ---- What shows

const VItem* NewGemInsertLayer::piece() const {
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId_);
    return general ? worn::inSlot(*general, slot_) : nullptr;
}

void NewGemInsertLayer::initView() {
    shownChanges_ = changes();
    const VItem* worn = piece();
    if (!worn) return close();
    dragged_.hide();
    initGemsView(*worn);
    initBagView();
}

void NewGemInsertLayer::initGemsView(const VItem& piece) {
    const VItemData& item = *owned().getOneVItemData(piece.itemid());
    setPicture("ImageView_itemPhoto", itemIcon(item));
    setPicture("ImageView_quality", itemFrame(item));
    setText("Label_ItemName", item.name + " +" + itostr(piece.equipment().stronglevel()));
    if (auto name = widget<Label>("Label_ItemName")) name->setColor(QualityInkColor(item.quality));
    worn::showGems(root(), piece.equipment());
    for (int hole = 0; hole < places; ++hole) {
        const std::string number = itostr(hole + 1);
        if (hole < piece.equipment().gemlist_size()) {
            const VGem& gem = piece.equipment().gemlist(hole);
            setText("Label_GemAttrackAdd" + number, gem.gemaddname() + "+" + itostr(gem.gemvalue()));
        }
        setVisible("Panel_price" + number, piece.equipment().hole() == hole);
        setText("Label_holeCost" + number,
                CLoadXml::GetXml()->GetGlobalVariablesConfigt("Drilling equipment_" + number));
    }
}

void NewGemInsertLayer::initBagView() {
    Ref<Widget> model = layouts::load("ui/NewVersionUI/RewardItem.json");
    if (!gems_ || !model) return;
    gems_->removeAllChildren();
    gems_->setDirection(ScrollDirection::vertical);
    for (const VItem& stack : gemsInBag()) {
        Ref<Widget> cell = model->clone();
        cell->setTag(stack.pos());
        cell->setName("cell_item" + itostr(static_cast<int>(gems_->children().size())));
        cell->setTouchEnabled(true);
        cell->onTouch(this, &NewGemInsertLayer::onBagGem);
        Reward{Reward::item, stack.itemid(), stack.num()}.showIn(cell);
        gems_->addChild(cell);
    }
    gems_->layOut(columns, {20, 12});
    setVisible("Label_noGems", gems_->children().empty());
}

// ---- Touches

void NewGemInsertLayer::onBagGem(Widget* cell, TouchEvent event) {
    const VItem* stack = owned().getOneItemToBag(cell->tag(), false);
    const VItem* worn = piece();
    if (!stack || !worn || event == TouchEvent::pressed) return;
    if (event == TouchEvent::moved) {
        const bool hasRoom = worn->equipment().hole() > worn->equipment().gemlist_size();
        const Vec2 way = cell->touchPosition() - cell->touchStart();
        // Anything steeper scrolls the list.
        const bool aside = std::abs(way.x) >= 30 && std::abs(way.x) >= 2 * std::abs(way.y);
        if (hasRoom && (aside || dragged_.isShown())) drag(cell, stack->itemid(), pieceArea);
        return;
    }
    const bool dropped = endDrag(cell, pieceArea);
    if (dropped && !gems::awaitsReply()) gems::ReqGemSet(generalId_, slot_, stack->pos());
    if (event != TouchEvent::released) return;
    if (Ref<Node> tip = Reward{Reward::item, stack->itemid(), stack->num()}.tip()) addChild(tip, 2);
}

void NewGemInsertLayer::onHole(int hole, Widget* place, TouchEvent event) {
    const VItem* worn = piece();
    if (!worn || event == TouchEvent::pressed) return;
    const VEquipment& equipment = worn->equipment();
    const bool hasGem = hole < equipment.gemlist_size();
    if (event == TouchEvent::moved) {
        if (hasGem) drag(place, equipment.gemlist(hole).itemid(), bagArea);
        return;
    }
    const bool dropped = endDrag(place, bagArea);
    if (gems::awaitsReply()) return;
    if (hasGem && (dropped || event == TouchEvent::released)) return askToRemove(hole);
    if (event == TouchEvent::released && hole >= equipment.hole()) gems::ReqHole(generalId_, slot_);
}

void NewGemInsertLayer::drag(const Widget* from, int gemItemId, const char* target) {
    const VItemData* gem = owned().getOneVItemData(gemItemId);
    if (!gem || gems::awaitsReply()) return;
    if (gems_) gems_->setDirection(ScrollDirection::none);
    dragged_.show(ui(), itemIcon(*gem), from->touchPosition());
    setVisible(target == pieceArea ? "ImageView_GemInset_sign" : "ImageView_GemBack_sign", true);
}

bool NewGemInsertLayer::endDrag(Widget* from, const char* target) {
    const Widget* area = widget(target);
    const bool dropped = dragged_.isShown() && area && area->contains(from->touchPosition());
    dragged_.hide();
    if (gems_) gems_->setDirection(ScrollDirection::vertical);
    setVisible("ImageView_GemInset_sign", false);
    setVisible("ImageView_GemBack_sign", false);
    return dropped;
}

void NewGemInsertLayer::askToRemove(int hole) {
    const VGem& gem = piece()->equipment().gemlist(hole);
    const VItemData* item = owned().getOneVItemData(gem.itemid());
    const GEM_REMOVE_COST* cost = CLoadXml::GetXml()->GetGemRemoveCost(gem.level());
    if (!item || !cost) return;
    const auto answered = [this, id = gem.itemid()](bool confirmed) {
        if (confirmed) gems::ReqGemUnSet(generalId_, slot_, id);
    };
    addChild(NewMyTipLayer::createGemUnsetTip({this, answered}, item->name, cost->data2), 2);
}
