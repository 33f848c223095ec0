/*
 * Runs the bag screen: a grid of cells, the description of the chosen stack, and the buttons that
 * work on it. The choice is kept as a position together with the bag it belongs to, and the stack
 * is looked up again for each use, so no pointer outlives a change of the bag. A touch on a cell
 * changes the choice, which marks the cell and fills in the description. Buttons send requests or
 * open prompts but change no stock themselves. Replies do that, and the regular update sees it by
 * the count of changes and draws everything again.
 */
#include "items/bag/NewBackpackLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "core/widgets/Tabs.h"
#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "engine/ui/Label.h"
#include "items/bag/ItemUse.h"
#include "items/bag/NewBackpackGenUser.h"
#include "items/bag/NewBackpackSellAskLayer.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "vo/KqVItem.pb.h"

using namespace engine;

namespace {

// The numbers of texts. The last two are bases, to which the type of general or of equipment is
// added.
constexpr int nothingChosen = 137, cannotBeSold = 108, anyGeneral = 836, generalTypes = 1325,
              attributes = 178;
constexpr int atMostOneByOne = 3;  // of a larger stack the player says how many
enum ItemType { equipment = 1, specialUse = 4, giftBox = 6 };

const GameBagManager& owned() { return *GameBagManager::getIndance(); }

// Asks before gold is spent on more cells.
class CellOffer : public Screen {
  public:
    // The name matters: OnShopGrid looks for it so as not to open a second offer.
    CellOffer() : Screen("NewShopTipLayer") {
        load("ui/NewVersionLogin/NewShopTipLayer.json");
        constexpr int price = 20;
        setText("Label_TipDis", GameApi::GetString(text(root(), "Label_TipDis"), price));
        onClick("Button_Cancel", &CellOffer::close);
        onClick("Button_Determine", [this](Widget*) {
            // The offer closes without waiting, so it sends one request at most; the handler of
            // the reply does the rest, whether cells were added or money was short.
            GameApi::SendMsg("ReqAddBagGirdMsg");
            close();
        });
        popUp();
    }
};

}  // namespace

NewBackpackLayer::NewBackpackLayer()
    : Screen("NewBackpackLayer"),
      grid_(load("ui/NewVersionUI/NewBackpackLayer_1.json")->find<PageView>("Panel_item"),
            {this, &NewBackpackLayer::OnItemSelect}, {this, &NewBackpackLayer::OnShopGrid}) {
    onClick("Button_close", &NewBackpackLayer::OnClose);
    onClick("Button_use", &NewBackpackLayer::OnUseItem);
    onClick("Button_settle", &NewBackpackLayer::OnArrange);
    onClick("Button_sell", &NewBackpackLayer::OnShell);
    onClick("Button_Backpack", &NewBackpackLayer::onBackpack);
    onClick("Button_Material", &NewBackpackLayer::onMaterial);
    if (auto pages = widget<PageView>("Panel_item")) {
        pages->onPage(this, [this](PageView*, int page) {
            // The grid learns of the turn first, as it loads the cells of a page only when told.
            grid_.turnedTo(page);
            showPageMarks();
        });
    }
    showBag(false);
    showPageMarks();
    startUpdate();
    popUp();
}

// ---- Buttons

void NewBackpackLayer::OnClose() { dismiss(); }

void NewBackpackLayer::OnArrange() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqItemSortBagMsg");
}

void NewBackpackLayer::OnShell() {
    GameApi::playEffect(Sound::click);
    const VItem* stack = chosenStack();
    if (!stack) return GameApi::SendError(nothingChosen);
    // A stack of 4 or more opens the prompt for the number; from 1 to 3 only a single piece is
    // offered for sale.
    if (stack->num() > atMostOneByOne) return addPromptLayer(NewBackpackPrompt::sell);
    NewBackpackSellAskLayer::sell(this, *stack, 1, materials_);
}

void NewBackpackLayer::OnUseItem() {
    GameApi::playEffect(Sound::click);
    const VItem* stack = chosenStack();
    const VItemData* item = stack ? owned().getOneVItemData(stack->itemid()) : nullptr;
    // The same message serves for no choice, for an emptied place and for an item without a row in
    // the table.
    if (!item) return GameApi::SendError(nothingChosen);
    constexpr int generalExperience = 2;
    // Comes before the question of number, since here a general has to be chosen, and the picker
    // then uses up the stack one by one.
    if (item->useType == generalExperience) return addChild(make<NewBackpackGenUser>(*stack), 2);
    // Boxes are opened one at a time: a number would promise more.
    if (stack->num() > atMostOneByOne && item->itemType != giftBox)
        return addPromptLayer(NewBackpackPrompt::use);
    useItem(*stack, 1);
}

void NewBackpackLayer::OnShopGrid() {
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewShopTipLayer")) addChild(make<CellOffer>(), 3);
}

void NewBackpackLayer::addPromptLayer(NewBackpackPrompt::PromptWinBtnType type) {
    GameApi::playEffect(Sound::opening);
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewBackpackPrompt")) {
        addChild(make<NewBackpackPrompt>(this, type), 2);
    }
}

// ---- Choosing

void NewBackpackLayer::showBag(bool materials) {
    materials_ = materials;
    showChosen(root(), "Button_Backpack", !materials);
    showChosen(root(), "Button_Material", materials);
    // The grid drops its mark when it changes bags, so the default choice has to follow. Both read
    // the bag set above.
    grid_.show(materials);
    defaultSelect();
}

const VItem* NewBackpackLayer::chosenStack() const { return owned().getOneItemToBag(chosen_, materials_); }

void NewBackpackLayer::defaultSelect() {
    const auto& stacks = owned().getItemToBag(materials_);
    // An empty bag gives -1, which stands for no choice everywhere on this screen.
    OnItemSelect(stacks.empty() ? -1 : stacks.begin()->first);
}

void NewBackpackLayer::OnItemSelect(int position) {
    chosen_ = position;
    grid_.choose(position);
    updateItemInfor();
}

// ---- What shows

void NewBackpackLayer::update(float) {
    // Costs one comparison as long as nothing changes, and catches a change whatever reply it came
    // from.
    if (owned().changes() == shownChanges_) return;
    shownChanges_ = owned().changes();
    grid_.refresh();
    // The choice stays with the place, not with the item: after a sort it means whatever lies
    // there now. If nothing does, it is given up.
    OnItemSelect(chosenStack() ? chosen_ : -1);
    if (chosenStack()) return;
    // A prompt about a stack that has gone would have nothing left to sell or use.
    if (auto prompt = findScreen<NewBackpackPrompt>()) prompt->close();
}

void NewBackpackLayer::showPageMarks() {
    constexpr int marks = 6;
    for (int mark = 1; mark <= marks; ++mark) {
        const std::string name = "ImageView_ye" + itostr(mark);
        // Marks count from 1, pages from 0. With three pages and the first one open, mark 1 is
        // lit, 2 and 3 are plain, and 4 to 6 are hidden.
        const bool current = mark == grid_.page() + 1;
        setPicture(name,
                   current ? "ui/NewVersionUI/Common/New_Page1.png" : "ui/NewVersionUI/Common/New_Page2.png");
        setVisible(name, mark <= grid_.pageCount());
    }
}

void NewBackpackLayer::updateItemInfor() {
    const VItem* stack = chosenStack();
    const VItemData* item = stack ? owned().getOneVItemData(stack->itemid()) : nullptr;
    setEnabled("Panel_Info", item);
    setVisible("Panel_NoItem", !item);
    if (!item) return;

    const int level = stack->equipment().stronglevel();
    setText("Label_ItemName", level > 0 ? item->name + "  +" + itostr(level) : item->name);
    if (auto name = widget<Label>("Label_ItemName")) name->setColor(QualityInkColor(item->quality));
    setText("Label_stone2", itostr(item->needLevel));
    // Type 0 suits any general; type 2, for example, takes text 1327.
    setText("Label_stone1",
            GameApi::GetString(item->genType == 0 ? anyGeneral : generalTypes + item->genType));
    setText("Label_desc", item->desc);
    setPicture("ImageView_equipInfore", itemIcon(*item));
    setPicture("ImageView_QualityBg", itemFrame(*item));

    const bool worn = item->itemType == equipment;
    setVisible("Label_AtkKey", worn);
    setVisible("Label_atk", worn);
    // Equipment of type 3, for example, takes text 181.
    if (worn) setText("Label_AtkKey", GameApi::GetString(attributes + item->equipType) + ":");
    setText("Label_atk",
            itostr(owned().getPropertyValue(level, item->genType, item->equipType, item->quality)));
    showPrice(*stack);

    // The same two types that useItem sends a request for; it answers others with a message.
    const bool usable = item->itemType == specialUse || item->itemType == giftBox;
    setVisible("Button_use", usable);
}

// Needs a stack whose item has a row in the table, as it reads the row unchecked; updateItemInfor
// returns earlier without one.
void NewBackpackLayer::showPrice(const VItem& stack) {
    const VItemData& item = *owned().getOneVItemData(stack.itemid());
    const int level = stack.equipment().stronglevel();
    // A strengthened piece is priced by quality and level, all else by its row.
    const int price = level > 0 ? CLoadXml::GetXml()->getEquipPrice(item.quality, level) : item.price;
    setText("Label_price", item.canSell ? itostr(price) : GameApi::GetString(cannotBeSold));
    setVisible("ImageView_644", item.canSell);
    engine::setUsable(root(), "Button_sell", item.canSell);
    const Widget* label = widget("Label_price");
    if (Widget* coin = widget("ImageView_644"); coin && label) {
        // Placed after the price is written, because its width decides: a label at 200, 60 wide,
        // puts a coin 30 wide at 110.
        coin->setPosition(label->position().x - label->size().width - coin->size().width,
                          label->position().y);
    }
}
