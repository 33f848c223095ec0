#pragma once
#include <array>

#include "Player.h"
#include "vo/KqVFightMsg.pb.h"
#include "vo/KqVMonster.pb.h"

// Both sides of a battle, as every mode's check reply carries them.
namespace server {

template <class Message>
using List = google::protobuf::RepeatedPtrField<Message>;

// The player's lineup for the mode, lent generals included; in the tower, as they left their last battle.
void addArmy(Player& player, int mode, List<VGenInfo>& generals, List<VGeneralPos>& places);
// The monsters of the five places, 0 for none.
void addMonsters(const std::array<int, 5>& ids, List<VMonster>& monsters, List<VGeneralPos>& places);

// The id of a soldier who guards a gate; types are 1 to 5.
constexpr int guard(int type, int level) { return 40000 + 1000 * type + level; }

int strengthOf(const Player& player, const List<VGeneralPos>& places);
VGenInfo lentGeneral(int ownerRoleId);  // what this friend lends

}  // namespace server
