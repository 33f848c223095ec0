#pragma once
#include <map>
#include <memory>
#include <vector>

class VGem;
class VItem;
struct AddPropertyData;
struct VItemData;

// What the role owns, and what each item is. Materials lie in a bag of their own; both bags are keyed by the
// position that the server gave a stack.
class GameBagManager {
  public:
    static GameBagManager* getIndance();
    GameBagManager();
    ~GameBagManager();

    int changes() const { return changes_; }  // grows whenever anything here changes

    // ---- What items are. Definitions stay where they are for the rest of the run.
    void addVItemData(const VItemData& item);
    const std::map<int, VItemData>& getVItemData() const;
    const VItemData* getOneVItemData(int itemId) const;
    bool isExistItemToData(int itemId) const { return getOneVItemData(itemId); }
    bool isMaterial(int itemId) const;

    // ---- What equipment is worth at a strengthen level
    void addPropertyData(const AddPropertyData& row, int generalType);
    int getPropertyValue(int level, int generalType, int equipType, int quality) const;
    int GetEquipStrongMaxLv() const;  // of equipment that has no limit of its own

    // ---- The bags
    const std::map<int, VItem>& getItemToBag(bool material) const;
    const VItem* getOneItemToBag(int position, bool material) const;
    int countItemNumToBag(int itemId, bool material) const;
    int getItemTotalNumById(int itemId) const;
    int getCanStackItemPos(int itemId) const;  // position of the first such stack, -1 for none
    int getEqupPosForBag(int itemId) const;    // the same among all but the materials
    std::vector<VItem> getEquiItemFromBag(int equipType, int generalType) const;
    std::vector<VItem> getEquiItemForBag(int equipType) const;
    std::map<int, VGem> getMosaicGem(int position, bool material) const;  // set in a weapon, from 0

    // Stacks as a reply sends them. Those of items without a definition are left out.
    // Its number is the stack's new total; how many more there are now.
    int addItemToBag(const VItem& item, bool replace);
    void addItemToBagEx(const VItem& item);  // its number is what was gained
    void setItemNumToBag(int position, int num, bool material);
    void removeItemToBag(int position, int num, bool material);
    void removeAllItemToBag();

    // ---- Cells
    void setOpenBagPosNum(int num);
    int getOpenBagPosNum() const { return openCells_; }
    void setMaxBagPosNum(int num);
    int getMaxBagPosNum() const { return maxCells_; }

  private:
    std::map<int, VItem>& bag(bool material);
    template <class Test>
    std::vector<VItem> equipment(Test test) const;

    struct Contents;
    std::unique_ptr<Contents> contents_;
    int changes_ = 0;
    int openCells_ = 0, maxCells_ = 0;
};
