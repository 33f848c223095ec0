/*
 * Holds the role's two bags and the tables that say what items are. The first call of getIndance()
 * fills definitions and property rows from CLoadXml; the bags are filled and changed afterwards
 * through the add, set and remove methods. Which bag an item belongs to follows from its
 * definition, so definitions must be there before stacks are added. The methods that alter
 * something raise changes_, which lets a reader notice by comparing numbers that its view is out
 * of date.
 */
#include "items/GameBagManager.h"

#include <algorithm>
#include <array>

#include "data/CLoadXml.h"
#include "data/ItemRows.h"
#include "vo/KqVItem.pb.h"

// Kept out of the header so that it needs only forward declarations of the row and message types.
// The maps matter for the pointers handed out: a std::map does not move its entries, so a pointer
// to a definition stays good, while one to a stack holds until that stack is erased.
struct GameBagManager::Contents {
    std::map<int, VItem> normal, materials;
    std::map<int, VItemData> definitions;
    std::array<std::map<int, AddPropertyData>, 5> properties;  // by general type, from 1
};

namespace {

enum ItemType { EQUIPMENT = 1, MATERIAL = 3 };

// The map is ordered by position, so this finds the stack with the lowest one.
const VItem* firstOf(const std::map<int, VItem>& bag, int itemId) {
    auto found =
        std::ranges::find_if(bag, [=](const auto& entry) { return entry.second.itemid() == itemId; });
    return found == bag.end() ? nullptr : &found->second;
}

int positionOf(const VItem* stack) { return stack ? stack->pos() : -1; }

}  // namespace

GameBagManager::GameBagManager() : contents_(std::make_unique<Contents>()) {}
GameBagManager::~GameBagManager() = default;

GameBagManager* GameBagManager::getIndance() {
    // The rows go to created and not through getIndance(), which would enter the initialisation of
    // this same static again.
    static GameBagManager* store = [] {
        auto created = new GameBagManager;  // outlives every static
        CLoadXml* tables = CLoadXml::GetXml();
        tables->sendRowsTo<VItemData>([=](const VItemData& item) { created->addVItemData(item); });
        tables->sendPropertyRowsTo(
            [=](const AddPropertyData& row, int generalType) { created->addPropertyData(row, generalType); });
        return created;
    }();
    return store;
}

// ---- What items are

void GameBagManager::addVItemData(const VItemData& item) {
    // A second row with the same id overwrites the first in place.
    contents_->definitions[item.itemId] = item;
    ++changes_;
}

const std::map<int, VItemData>& GameBagManager::getVItemData() const { return contents_->definitions; }

const VItemData* GameBagManager::getOneVItemData(int itemId) const {
    auto found = contents_->definitions.find(itemId);
    return found == contents_->definitions.end() ? nullptr : &found->second;
}

// An item without a definition counts as no material, so lookups for it go to the normal bag.
bool GameBagManager::isMaterial(int itemId) const {
    const VItemData* item = getOneVItemData(itemId);
    return item && item->itemType == MATERIAL;
}

void GameBagManager::addPropertyData(const AddPropertyData& row, int generalType) {
    // General types run from 1 to 5. Any other number, 0 included, makes at() throw.
    contents_->properties.at(static_cast<size_t>(generalType - 1))[row.level] = row;
    ++changes_;
}

int GameBagManager::getPropertyValue(int level, int generalType, int equipType, int quality) const {
    const auto& tables = contents_->properties;
    // A general type of 0 turns into a huge number here, so the one comparison below catches both
    // ends of the range.
    auto table = static_cast<size_t>(generalType - 1);
    if (table >= tables.size() || equipType < 1 || equipType > 4 || quality < 1 || quality > 5) return 0;
    auto row = tables[table].find(level);
    if (row == tables[table].end()) return 0;
    // Each row holds five qualities for each of four equipment types, one type after the other.
    // Type 2 with quality 3 reads index 1 * 5 + 2 = 7; type 4 with quality 5 reads the last, 19.
    return row->second.values[static_cast<size_t>((equipType - 1) * 5 + quality - 1)];
}

int GameBagManager::GetEquipStrongMaxLv() const {
    // The rows of general type 1 stand for all types. 82 rows give a limit of 80.
    return static_cast<int>(contents_->properties[0].size()) - 2;
}

// ---- The bags

std::map<int, VItem>& GameBagManager::bag(bool material) {
    return material ? contents_->materials : contents_->normal;
}

const std::map<int, VItem>& GameBagManager::getItemToBag(bool material) const {
    return material ? contents_->materials : contents_->normal;
}

const VItem* GameBagManager::getOneItemToBag(int position, bool material) const {
    auto found = getItemToBag(material).find(position);
    return found == getItemToBag(material).end() ? nullptr : &found->second;
}

int GameBagManager::countItemNumToBag(int itemId, bool material) const {
    int count = 0;
    for (const auto& [position, stack] : getItemToBag(material)) {
        if (stack.itemid() == itemId) count += stack.num();
    }
    return count;
}

int GameBagManager::getItemTotalNumById(int itemId) const {
    return countItemNumToBag(itemId, isMaterial(itemId));
}

int GameBagManager::getCanStackItemPos(int itemId) const {
    return positionOf(firstOf(getItemToBag(isMaterial(itemId)), itemId));
}

int GameBagManager::getEqupPosForBag(int itemId) const {
    return positionOf(firstOf(contents_->normal, itemId));
}

// Shared by the two searches below. The stacks come in order of position and are copies, so later
// changes to the bag do not show in them.
template <class Test>
std::vector<VItem> GameBagManager::equipment(Test test) const {
    std::vector<VItem> stacks;
    for (const auto& [position, stack] : contents_->normal) {
        const VItemData* item = getOneVItemData(stack.itemid());
        if (item && item->itemType == EQUIPMENT && test(*item)) stacks.push_back(stack);
    }
    return stacks;
}

std::vector<VItem> GameBagManager::getEquiItemFromBag(int equipType, int generalType) const {
    return equipment(
        [=](const VItemData& item) { return item.equipType == equipType && item.genType == generalType; });
}

std::vector<VItem> GameBagManager::getEquiItemForBag(int equipType) const {
    return equipment([=](const VItemData& item) { return item.equipType == equipType; });
}

std::map<int, VGem> GameBagManager::getMosaicGem(int position, bool material) const {
    constexpr int weapon = 1;
    std::map<int, VGem> gems;
    const VItem* stack = getOneItemToBag(position, material);
    const VItemData* item = stack ? getOneVItemData(stack->itemid()) : nullptr;
    if (!item || item->equipType != weapon) return gems;
    // The size before each insertion is the key, so the gems are numbered 0, 1, 2 in the order of
    // the message.
    for (const VGem& gem : stack->equipment().gemlist()) gems.emplace(static_cast<int>(gems.size()), gem);
    return gems;
}

// The result is the difference to what lay at this position, if it was the same item. A stack of 3
// that is now 5 gives 2, and one that is now 0 gives -3. Where another item lay before, the whole
// new number counts as gained.
int GameBagManager::addItemToBag(const VItem& item, bool replace) {
    if (!isExistItemToData(item.itemid())) return 0;
    auto& stacks = bag(isMaterial(item.itemid()));
    auto stack = stacks.find(item.pos());
    const bool grows = stack != stacks.end() && stack->second.itemid() == item.itemid();
    // Read before the stack is overwritten or erased below.
    const int had = grows ? stack->second.num() : 0;
    if (replace || stack == stacks.end()) {
        stacks[item.pos()] = item;
    } else if (item.num() < 1) {
        stacks.erase(stack);
    } else if (stack->second.itemid() != item.itemid()) {
        stack->second = item;  // the server has used the position anew
    } else {
        // Only the number is taken over; the other data of the stack stays as it was. With replace
        // the whole message is stored instead.
        stack->second.set_num(item.num());
    }
    ++changes_;
    return item.num() - had;
}

void GameBagManager::addItemToBagEx(const VItem& item) {
    // Without a position it found no room.
    if (!isExistItemToData(item.itemid()) || item.pos() < 1) return;
    // A position not used so far yields a blank stack, which is then filled with the whole item. A
    // stack of 3 of the same item that gains 2 becomes 5.
    VItem& stack = bag(isMaterial(item.itemid()))[item.pos()];
    if (stack.itemid() == item.itemid()) {
        stack.set_num(stack.num() + item.num());
    } else {
        stack = item;
    }
    ++changes_;
}

// Zero or less removes the stack, so no empty one is left behind. An unknown position changes
// nothing, not even the counter.
void GameBagManager::setItemNumToBag(int position, int num, bool material) {
    auto stack = bag(material).find(position);
    if (stack == bag(material).end()) return;
    if (num > 0) {
        stack->second.set_num(num);
    } else {
        bag(material).erase(stack);
    }
    ++changes_;
}

// Taking more than there is empties the position: 3 less 5 is -2, which erases the stack.
void GameBagManager::removeItemToBag(int position, int num, bool material) {
    if (const VItem* stack = getOneItemToBag(position, material)) {
        setItemNumToBag(position, stack->num() - num, material);
    }
}

// Definitions, property rows and the numbers of cells are kept.
void GameBagManager::removeAllItemToBag() {
    contents_->normal.clear();
    contents_->materials.clear();
    ++changes_;
}

// ---- Cells

void GameBagManager::setOpenBagPosNum(int num) {
    // Neither this number nor the maximum limits what the methods above put into the bags.
    openCells_ = num;
    ++changes_;
}

void GameBagManager::setMaxBagPosNum(int num) {
    maxCells_ = num;
    ++changes_;
}
