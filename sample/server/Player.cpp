/*
 * Holds the state of the one player and the rules for changing it: purse and energy, bag, generals
 * and the values that follow from them. What is paid or taken is checked first, so a refusal
 * leaves the purse and the bag as they were. Derived numbers are stored beside their causes, so
 * refreshValues has to run again after a general's level, quality, advance, training or worn
 * pieces change, and refreshEquipment after a piece's level does. A reward goes through take,
 * which hands its parts to addSouls, addItem and addExp; the last may raise the level through
 * setLevel.
 */
#include "Player.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "Clock.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "data/TextRows.h"
#include "Tables.h"

namespace {

constexpr double energySeconds = 300;
constexpr int dodge = 300, hit = 900;
constexpr int equipment = 1, material = 3;

int nextLevelExp(int roleLevel) { return 12 * roleLevel + 20; }  // what one stage of that level gives

// A level without a row gives 0, which addGeneralExp takes as the end of growth.
int generalExp(int level) {
    const S_GEN_EXP* row = server::tables().GetGenExp(level);
    return row ? row->data2 : 0;
}

bool isMaterial(const VItemData& item) { return item.itemType == material; }

// A negative amount is refused too, since subtracting it would fill the purse.
bool pay(int have, int amount) { return amount >= 0 && have >= amount; }

// What worn equipment and training add, by attribute: 1 attack, 2 defence, 3 soldiers, 5 critical, 6 dodge, 7
// hit.
std::array<int, 8> additions(const VGenInfo& general) {
    std::array<int, 8> sums{};
    for (const VItem& item : general.wearitemlist()) {
        const VItemData* row = server::itemRow(item.itemid());
        if (!row) continue;
        // Type 4 counts as critical, place 5. The rest is held within 0 to 3, so a type 6 would
        // count towards soldiers; place 0 gathers what refreshValues doesn't read.
        int attribute = row->equipType == 4 ? 5 : std::clamp(row->equipType, 0, 3);
        sums[static_cast<size_t>(attribute)] += item.equipment().equipmentvalue();
        for (const VGem& gem : item.equipment().gemlist()) {
            // Held within the eight places of the array: a gem of type 9 counts as 7, hit.
            sums[static_cast<size_t>(std::clamp<int>(gem.type(), 0, 7))] += gem.gemvalue();
        }
    }
    for (const VTraining& training : general.vtraininglist()) {
        if (const TRAINING_HALL* row = server::tables().GetTrainingHall(training.trainingid())) {
            sums[static_cast<size_t>(training.trainingtype())] += row->data4;
        }
    }
    return sums;
}

}  // namespace

void Player::makeRole(const std::string& name, int generalId) {
    // The id follows from the account, so accountId has to be set before: account 5 becomes role
    // 10005. It must not be 0, which hasRole reads as no role.
    role.set_id(10000 + accountId);
    role.set_name(name);
    role.set_exp(0);
    role.set_coin(3000);
    role.set_gold(200);
    role.set_exploit(0);
    role.set_viplevel(0);
    role.set_roleiconid(generalId);
    role.set_isonline(true);
    // This also fills the energy: a fresh role has 0 and gets the maximum of level 1, 102.
    setLevel(1);
    addGeneral(generalId);
    VGeneralPos place;
    place.set_pos(EGeneralBattlePos_1);
    place.set_genid(generalId);
    place.set_ownerroleid(role.id());
    formations[ShowGenPosType_Campaign] = {place};
    // A plain weapon for each kind of soldiers: whoever is recruited first can be armed.
    for (int soldiers = 1; soldiers <= 5; ++soldiers) addItem(10101 + 10 * soldiers, 1);
}

const std::vector<VGeneralPos>& Player::formation(int mode) const {
    // Static because a reference is returned, which has to outlive the call.
    static const std::vector<VGeneralPos> none;
    auto found = formations.find(mode);
    if (found == formations.end()) found = formations.find(ShowGenPosType_Campaign);
    return found == formations.end() ? none : found->second;
}

// The pointer stays good while other generals join, since a map doesn't move its entries.
VGenInfo* Player::general(int id) {
    auto found = generals.find(id);
    return found == generals.end() ? nullptr : &found->second;
}

std::vector<VGenInfo*> Player::fighters(int mode) {
    std::vector<VGenInfo*> own;
    for (const VGeneralPos& place : formation(mode)) {
        // These point into `generals`, so a caller's changes reach the player's own general.
        if (VGenInfo* fighter = general(place.genid())) own.push_back(fighter);
    }
    return own;
}

// ---- The purse

bool Player::payCoin(int amount) {
    if (!pay(role.coin(), amount)) return false;
    role.set_coin(role.coin() - amount);
    return true;
}

bool Player::payGold(int amount) {
    if (!pay(role.gold(), amount)) return false;
    role.set_gold(role.gold() - amount);
    return true;
}

// Gold and coin lie in the role message, the other kinds in plain numbers of the player, so a
// reference picks the one to test and lessen. A kind that isn't named here draws on the tower
// coins.
bool Player::payWith(int money, int amount) {
    if (money == MONEY_GOLD) return payGold(amount);
    if (money == MONEY_COIN) return payCoin(amount);
    int& purse = money == MONEY_CONTRIBUTION   ? contribution
                 : money == MONEY_ARENA_POINTS ? arenaPoints
                                               : towerCoins;
    if (!pay(purse, amount)) return false;
    purse -= amount;
    return true;
}

bool Player::payEnergy(int amount) {
    // Points that came due since the last look have to count before the price is tested.
    refreshEnergy();
    if (!pay(role.energy(), amount)) return false;
    role.set_energy(role.energy() - amount);
    // Paying from a full store has to start the clock: 102 less 6 leaves 96, and the next point is
    // due 300 seconds from now.
    refreshEnergy();
    return true;
}

// Energy isn't counted by a timer but caught up whenever someone asks. On return energyDue_ is 0
// when the energy is full, and otherwise the time of the next point.
void Player::refreshEnergy() {
    if (role.energy() >= role.maxenergy()) {
        energyDue_ = 0;
        return;
    }
    if (energyDue_ == 0) energyDue_ = server::now() + energySeconds;
    while (energyDue_ <= server::now() && role.energy() < role.maxenergy()) {
        role.set_energy(role.energy() + 1);
        // Counted on from the due time and not from now, so that started intervals aren't lost:
        // 700 seconds after the clock began two points are added, and the third is due in 200.
        energyDue_ += energySeconds;
    }
    if (role.energy() >= role.maxenergy()) energyDue_ = 0;
}

int Player::secondsToNextEnergy() {
    refreshEnergy();
    // Rounded up, so 0.2 seconds are told as 1 and 0 keeps its meaning of a full store.
    return energyDue_ == 0 ? 0 : static_cast<int>(std::ceil(energyDue_ - server::now()));
}

// ---- Goods

std::vector<VItem> Player::addItem(int itemId, int count) {
    const VItemData* row = server::itemRow(itemId);
    // An unknown id or a count below 1 changes nothing; the empty list tells the caller so.
    if (!row || count <= 0) return {};
    std::vector<VItem> changed;
    bool stacks = row->itemType != equipment;
    if (stacks) {
        for (auto& [position, item] : bag) {
            if (item.itemid() != itemId) continue;
            // A stack has no upper limit, so one that is there takes the whole count and needs no
            // free cell.
            item.set_num(item.num() + count);
            return {item};
        }
    }
    // Stacking goods need one round, since the new stack takes the whole count. Equipment needs a
    // round and a cell for each piece: of three pieces with two free cells, two are added and the
    // third is left out. Materials go in even when the bag is full.
    while (count > 0 && (isMaterial(*row) || hasRoom())) {
        VItem item;
        item.set_itemid(itemId);
        item.set_num(stacks ? count : 1);
        if (!stacks) {
            item.mutable_equipment()->set_itemid(itemId);
            // The level has to stand before refreshEquipment, which looks up value and cost by it.
            item.mutable_equipment()->set_stronglevel(1);
            server::refreshEquipment(item);
        }
        count -= item.num();
        changed.push_back(putIntoBag(item));
    }
    return changed;
}

const VItem& Player::putIntoBag(VItem item) {
    const VItemData* row = server::itemRow(item.itemid());
    // Materials get keys from 1001 on, the rest from 1, so the two share a map without meeting.
    const int first = row && isMaterial(*row) ? materials + 1 : 1;
    int key = first;
    while (bag.contains(key)) ++key;
    // The position inside the item counts from 1 in either bag, unlike the key: key 1003 becomes
    // position 3. An earlier position of the item is overwritten.
    item.set_pos(key - first + 1);
    return bag[key] = item;
}

bool Player::hasRoom(int cells) const {
    // Only keys below 1000 count, so materials take no room. With 39 of 40 cells filled, one more
    // fits and two don't.
    return std::distance(bag.begin(), bag.lower_bound(materials)) + cells <= bagSize;
}

// What can be used comes first, then the better before the plainer.
void Player::sortBag() {
    // The keys are the positions, so the order can't change in place: the items are copied out,
    // sorted, and put back into the emptied bag one by one.
    std::vector<VItem> items;
    for (const auto& [key, item] : bag) items.push_back(item);
    std::ranges::stable_sort(items, {}, [](const VItem& item) {
        const VItemData* row = server::itemRow(item.itemid());
        const bool used = row->itemType == 4 || row->itemType == 6;
        // Smaller comes first and false is smaller than true, hence the negated `used`. The minus
        // signs put higher quality and higher level in front.
        return std::tuple(!used, row->itemType, -row->quality, item.itemid(),
                          -item.equipment().stronglevel());
    });
    bag.clear();
    for (const VItem& item : items) putIntoBag(item);
}

std::vector<VItem> Player::changesSince(const std::map<int, VItem>& before) const {
    std::vector<VItem> changes;
    // First the positions that are empty now. One that holds another item by now isn't told as
    // gone; the second loop reports what lies there.
    for (const auto& [position, old] : before) {
        if (bag.contains(position)) continue;
        changes.push_back(old);
        changes.back().set_num(0);
    }
    for (const auto& [position, item] : bag) {
        auto old = before.find(position);
        // Compared by their serialized bytes, so a change in the equipment part, such as its
        // level, is noticed as well as one in the count.
        if (old == before.end() || old->second.SerializeAsString() != item.SerializeAsString())
            changes.push_back(item);
    }
    return changes;
}

int Player::itemCount(int itemId) const {
    int count = 0;
    for (const auto& [position, item] : bag) count += item.itemid() == itemId ? item.num() : 0;
    return count;
}

bool Player::takeItem(int itemId, int count) {
    // Counted over all stacks before anything is touched, so nothing is taken halfway. A count of
    // 0 succeeds and changes nothing.
    if (count < 0 || itemCount(itemId) < count) return false;
    for (auto entry = bag.begin(); entry != bag.end() && count > 0;) {
        VItem& item = entry->second;
        int taken = item.itemid() == itemId ? std::min(count, item.num()) : 0;
        count -= taken;
        item.set_num(item.num() - taken);
        // Erasing makes the entry's iterator useless, so the loop goes on from the one that erase
        // returns. An emptied stack has to go, since its key would still fill a cell.
        entry = item.num() == 0 ? bag.erase(entry) : std::next(entry);
    }
    return true;
}

VGenSoul Player::soulsOf(int generalId) const {
    VGenSoul soul;
    soul.set_genid(generalId);
    // Looked up with find, since [] would add an entry for a general without souls.
    auto found = souls.find(generalId);
    soul.set_num(found == souls.end() ? 0 : found->second);
    soul.set_type(VGenSoul::SOUL);
    return soul;
}

void Player::take(VReward& reward) {
    role.set_coin(role.coin() + reward.coinreward());
    role.set_gold(role.gold() + reward.goldreward());
    role.set_exploit(role.exploit() + reward.exploit());
    for (const VGenSoul& soul : reward.vgensoullist()) addSouls(soul.genid(), soul.num());
    for (VItem& item : *reward.mutable_itemlist()) {
        int count = item.num();
        std::vector<VItem> stacks = addItem(item.itemid(), count);
        // Nothing found a place, so the entry of the reward stays as it was.
        if (stacks.empty()) continue;
        item = stacks.front();
        // The stack is copied for its position and equipment, but the reward tells what was
        // gained: 3 added to a stack of 5 make 8 in the bag and 3 here.
        item.set_num(count);
    }
    addExp(reward.roleexpreward());
}

// ---- Growth

void Player::addExp(int amount) {
    role.set_exp(role.exp() + amount);
    // setLevel raises the need, so each round tests against that of the new level. From level 1
    // with no experience, 100 points pay 32 and then 44, and leave 24 of the 56 that level 3
    // needs.
    while (role.exp() >= role.nextuplevelexp()) {
        role.set_exp(role.exp() - role.nextuplevelexp());
        setLevel(role.level() + 1);
    }
}

void Player::setLevel(int level) {
    role.set_level(level);
    role.set_nextuplevelexp(nextLevelExp(level));
    role.set_maxenergy(100 + 2 * level);
    // Fills the energy up, but never lowers it. The clock is set to 0 by the next refreshEnergy.
    role.set_energy(std::max(role.energy(), role.maxenergy()));
}

// Belongs to no player, so that rivals can be given generals too. Without a row the quality is 1,
// the skill takes the general's id, and the battle values stay unset.
VGenInfo Player::makeGeneral(int generalId, int level) {
    const GEN_ID_CONFIG* row = server::tables().GetGenIDConfig(generalId);
    VGenInfo general;
    general.set_genid(generalId);
    general.set_level(level);
    general.set_exp(0);
    general.set_quality(row ? row->data3 : 1);
    general.set_generaladvance(0);
    VSkill* skill = general.add_skilllist();
    skill->set_skillid(row ? row->data8 : generalId);
    skill->set_skilllevel(1);
    for (int hall = 1; hall <= 7; ++hall) {
        VTraining* training = general.add_vtraininglist();
        training->set_trainingtype(static_cast<ETrainingType>(hall));
        training->set_traininglevel(0);
        training->set_trainingid(1000 * hall);
    }
    // Last, since the values are worked out from the level, quality and training set above.
    refreshValues(general);
    return general;
}

VGenInfo& Player::addGeneral(int generalId) {
    // A general who is already there stays as he is, with his level and equipment; the new one is
    // dropped.
    return generals.try_emplace(generalId, makeGeneral(generalId, 1)).first->second;
}

void Player::addGeneralExp(VGenInfo& general, int amount) const {
    general.set_exp(general.exp() + amount);
    // Nobody outgrows his lord.
    while (general.nextlevelneedexp() > 0 && general.exp() >= general.nextlevelneedexp() &&
           general.level() < role.level()) {
        // The old need is paid before refreshValues replaces it with that of the next level.
        general.set_exp(general.exp() - general.nextlevelneedexp());
        general.set_level(general.level() + 1);
        refreshValues(general);
    }
    // What can't be used is cut off at one full level: with a need of 100, 250 points become 100,
    // which count once the lord has risen. Where no further level exists, it becomes 0.
    general.set_exp(std::min(general.exp(), std::max(general.nextlevelneedexp(), 0)));
}

void Player::refreshValues(VGenInfo& general) {
    const GEN_ID_CONFIG* row = server::tables().GetGenIDConfig(general.genid());
    if (!row) return;
    // At quality 1, level 1 and no advance the growth is 25/25 * 10/10 * 10/10 = 1, so the row
    // holds the values of such a general. Quality 2, level 11 and one advance make 1.08 * 2 * 1.1
    // = 2.376.
    int level = general.level();
    // The same growth as that of the enemies in the tables; each advance is worth a tenth.
    double growth =
        (23 + 2 * general.quality()) / 25. * (9 + level) / 10 * (10 + general.generaladvance()) / 10;
    std::array<int, 8> more = additions(general);
    // The fraction is dropped before the equipment is added: 50 in the row at a growth of 2.376
    // gives 118, and a weapon of 30 makes it 148.
    general.set_attack(static_cast<int>(row->data9 * growth) + more[1]);
    general.set_defend(static_cast<int>(row->data13 * growth) + more[2]);
    general.set_soldiernumtotal(static_cast<int>(std::atoi(row->data11.c_str()) * growth) + more[3]);
    // Any refresh also brings the soldiers back to their full number.
    general.set_soldiernum(general.soldiernumtotal());
    general.set_speed(row->data17);
    general.set_crit(4 * level + more[5]);
    general.set_miss(dodge + more[6]);
    general.set_hit(hit + more[7]);
    general.set_rage(row->data21);
    general.set_nextlevelneedexp(generalExp(level));
}

VSimpleGen Player::simple(const VGenInfo& general) {
    VSimpleGen result;
    result.set_genid(general.genid());
    result.set_level(general.level());
    result.set_exp(general.exp());
    result.set_nextlevelupexp(general.nextlevelneedexp());
    result.set_quality(general.quality());
    *result.mutable_wearitemlist() = general.wearitemlist();
    *result.mutable_vtraininglist() = general.vtraininglist();
    result.set_generaladvance(general.generaladvance());
    result.set_cursoldiernum(general.soldiernum());
    result.set_totalsoldiernum(general.soldiernumtotal());
    return result;
}

int Player::strength(const VGenInfo& general) {
    // Ten soldiers weigh as much as one point of attack, and a started ten is dropped: 1239
    // soldiers add 123.
    return general.attack() + general.defend() + general.soldiernumtotal() / 10 + general.crit();
}

// ---- The one player

namespace server {
namespace {

Player only;

}  // namespace

Player& player() { return only; }
// The object is overwritten and not replaced, so references from player() stay good, while
// pointers to his generals or items don't. The parts of the features go as well.
void forgetPlayer() { only = Player{}; }

// The result points into the general's own list. After changing the piece, refreshValues has to
// run for his values to follow.
VItem* wornPiece(VGenInfo& general, int slot) {
    for (VItem& piece : *general.mutable_wearitemlist()) {
        const VItemData* row = itemRow(piece.itemid());
        if (row && row->equipType == slot) return &piece;
    }
    return nullptr;
}

void refreshEquipment(VItem& item) {
    const VItemData* row = itemRow(item.itemid());
    if (!row) return;
    VEquipment& piece = *item.mutable_equipment();
    piece.set_equipmentvalue(equipmentValue(*row, piece.stronglevel()));
    // The cost is listed under the level it leads to, so a piece of level 1 asks for the row of
    // level 2.
    piece.set_upneedcoin(tables().GetEquipStrongMoney(piece.stronglevel() + 1));
    constexpr int slotNames = 1321;
    if (const TEXT_DATA* text = tables().GetTextData(slotNames + row->equipType)) {
        piece.set_typename_(text->data3);
    }
}

}  // namespace server
