#pragma once
#include "core/Screen.h"
#include "items/bag/BagGrid.h"
#include "items/bag/NewBackpackPrompt.h"

class VItem;

// The bag: what the role owns, materials on a tab of their own. One stack is chosen; it can be used or sold.
class NewBackpackLayer : public Screen {
  public:
    static engine::Ref<NewBackpackLayer> create() { return engine::make<NewBackpackLayer>(); }
    NewBackpackLayer();

    void OnClose();
    void onBackpack() { turnTo(false); }
    void onMaterial() { turnTo(true); }
    void OnArrange();
    void OnShell();    // sells the chosen stack
    void OnUseItem();  // uses it
    void OnShopGrid();
    void OnItemSelect(int position);  // -1 for none
    void addPromptLayer(NewBackpackPrompt::PromptWinBtnType type);

    const VItem* chosenStack() const;
    bool showsMaterials() const { return materials_; }

    // ---- After the stores have taken a reply
    void ItemSortBagReqCalledBack() { defaultSelect(); }
    void OpenGiftReqCalledBack() { OnItemSelect(-1); }
    void AddBagGirdMsgCalledBack(int firstNewCell) { grid_.scrollToCell(firstNewCell); }

  protected:
    void update(float seconds) override;

  private:
    void turnTo(bool materials) {
        if (materials != materials_) showBag(materials);
    }
    void showBag(bool materials);
    void defaultSelect();
    void updateItemInfor();
    void showPrice(const VItem& stack);
    void showPageMarks();

    BagGrid grid_;
    int chosen_ = -1;
    bool materials_ = false;
    int shownChanges_ = -1;
};
