#pragma once
#include <any>
#include <map>
#include <string>
#include <typeindex>
#include <vector>

#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenPos.pb.h"
#include "vo/KqVGenSoul.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVReward.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

// As the tables number it.
enum MoneyKind { MONEY_GOLD = 1, MONEY_COIN, MONEY_CONTRIBUTION, MONEY_ARENA_POINTS, MONEY_TOWER_COINS };

// All that the server knows of its one player. Features share what stands here by name, and keep what only
// they need in parts of their own.
class Player {
  public:
    bool hasRole() const { return role.id() != 0; }
    void makeRole(const std::string& name, int generalId);

    int accountId = 0;
    std::string loginCode, reLoginCode;
    VRole role;  // name, level, purse and energy
    int contribution = 0, arenaPoints = 0, towerCoins = 0;
    int guideIndex = 0;
    std::map<int, VGenInfo> generals;  // by general id
    VGenInfo* general(int id);         // none when he hasn't joined
    std::map<int, int> souls;          // by general id
    // By position. Materials lie in a bag of their own; here their positions count from `materials` on.
    static constexpr int materials = 1000;
    std::map<int, VItem> bag;
    // By battle mode (ShowGenPosType); modes without one of their own take that of the campaign.
    std::map<int, std::vector<VGeneralPos>> formations;
    const std::vector<VGeneralPos>& formation(int mode = ShowGenPosType_Campaign) const;
    std::vector<VGenInfo*> fighters(int mode = ShowGenPosType_Campaign);  // in it, without the lent ones
    static constexpr int largestBag = 90;
    int bagSize = 40;

    // The state of one feature, made at its first use and gone with the player:
    //     struct Boxes { int left = 5; };
    //     player.part<Boxes>().left--;
    template <class Part>
    Part& part() {
        std::any& place = parts_[typeid(Part)];
        if (!place.has_value()) place = Part{};
        return *std::any_cast<Part>(&place);
    }

    // ---- The purse. False, and nothing happens, when there is not enough.
    bool payCoin(int amount);
    bool payGold(int amount);
    bool payEnergy(int amount);
    bool payWith(int money, int amount);
    void refreshEnergy();       // adds the points that are due
    int secondsToNextEnergy();  // 0 when it is full

    // ---- Goods
    // The stacks of the bag that changed, as they are now; the last may hold less than asked when the bag is
    // full.
    std::vector<VItem> addItem(int itemId, int count);
    const VItem& putIntoBag(VItem item);  // as it is, on the first free position
    void sortBag();
    // Every stack that is not as it was, with its total now; 0 when it is gone.
    std::vector<VItem> changesSince(const std::map<int, VItem>& before) const;
    int itemCount(int itemId) const;
    bool takeItem(int itemId, int count);  // false, and nothing happens, when there are not enough
    void addSouls(int generalId, int count) { souls[generalId] += count; }
    std::map<int, int> laterSouls;  // by general, no reply has room for them; they come when the game enters
    VGenSoul soulsOf(int generalId) const;
    bool hasRoom(int cells = 1) const;  // for anything but materials
    // Coin, gold, items, souls and experience of a reward; its items get their places in the bag.
    void take(VReward& reward);

    // ---- Growth
    void addExp(int amount);  // of the role: levels up, which fills the energy
    void setLevel(int level);
    static constexpr int openPlaces = 5;  // of the formation: the lineup knows no closed ones
    VGenInfo& addGeneral(int generalId);
    static VGenInfo makeGeneral(int generalId, int level);
    void addGeneralExp(VGenInfo& general, int amount) const;
    // Values follow from the tables, level, quality and advance.
    static void refreshValues(VGenInfo& general);
    static VSimpleGen simple(const VGenInfo& general);
    static int strength(const VGenInfo& general);

  private:
    double energyDue_ = 0;  // when the next point comes; 0 while it is full
    std::map<std::type_index, std::any> parts_;
};

namespace server {

using Stacks = google::protobuf::RepeatedPtrField<VItem>;

Player& player();
void forgetPlayer();
VItem* wornPiece(VGenInfo& general, int slot);  // none when the slot is empty
// What a piece of equipment is worth at its level, and what the next one costs.
void refreshEquipment(VItem& item);

}  // namespace server
