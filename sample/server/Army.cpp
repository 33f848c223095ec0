/*
 * Fills the lists that describe both sides of a battle, and adds up how strong a lineup is. A
 * general or monster and its place are added together or not at all, which keeps the two lists in
 * step. A lent general is made up on the spot from the friend's icon and level, as the player has
 * no record of it.
 */
#include "Army.h"

#include "People.h"
#include "Tables.h"
#include "Wounds.h"

namespace server {

void addArmy(Player& player, int mode, List<VGenInfo>& generals, List<VGeneralPos>& places) {
    const Wounds& wounds = player.part<Wounds>();
    for (const VGeneralPos& place : player.formation(mode)) {
        auto own = player.generals.find(place.genid());
        // An owner of 0 or the player's own role id means a general of their own; if that one is
        // no longer there, the place is skipped.
        bool lent = place.ownerroleid() != 0 && place.ownerroleid() != player.role.id();
        if (!lent && own == player.generals.end()) continue;
        VGenInfo general = lent ? lentGeneral(place.ownerroleid()) : own->second;
        // The wounds go onto the copy, so the player's own record stays whole. They must come
        // before the next check, which leaves out whoever has no soldiers left.
        if (mode == ShowGenPosType_Tower) wounds.apply(general);
        if (general.soldiernum() < 1) continue;
        *generals.Add() = general;
        *places.Add() = place;
    }
}

void addMonsters(const std::array<int, 5>& ids, List<VMonster>& monsters, List<VGeneralPos>& places) {
    for (size_t i = 0; i < ids.size(); ++i) {
        const Monster* row = monsterRow(ids[i]);
        if (!row) continue;
        VMonster& monster = *monsters.Add();
        monster.set_id(row->data1);
        monster.set_skillid(row->data8);
        monster.set_level(row->data9);
        monster.set_attack(row->data10);
        monster.set_defend(row->data11);
        monster.set_soldiernum(row->data12);
        monster.set_soldiertotalnum(row->data12);
        monster.set_speed(row->data13);
        monster.set_crit(row->data14);
        monster.set_miss(row->data15);
        monster.set_hit(row->data16);
        VGeneralPos& place = *places.Add();
        // The position comes from the index, not from the count of monsters: if the first id has
        // no row, the second still stands at 2.
        place.set_pos(static_cast<EGeneralBattlePos>(i + 1));
        place.set_genid(row->data1);
    }
}

int strengthOf(const Player& player, const List<VGeneralPos>& places) {
    int sum = 0;
    for (const VGeneralPos& place : places) {
        auto own = player.generals.find(place.genid());
        sum +=
            Player::strength(own == player.generals.end() ? lentGeneral(place.ownerroleid()) : own->second);
    }
    return sum;
}

// An owner who isn't found gives an empty VGenInfo instead of a fault.
VGenInfo lentGeneral(int ownerRoleId) {
    const VRole* owner = person(ownerRoleId);
    return owner ? Player::makeGeneral(owner->roleiconid(), owner->level()) : VGenInfo();
}

}  // namespace server
