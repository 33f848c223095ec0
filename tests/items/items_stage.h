/*
 * Common ground for the item tests: ids, a builder for stacks, a known bag and a fixture that
 * enters the town with it. The goods travel in the reply that enter hands out, so ownGoods has to
 * run before enter.
 */
#pragma once
#include "core/GameApi.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "town/town_stage.h"

constexpr int blade = 10231, lance = 10531, copper = 20021, pill = 30002, food = 30061, banknote = 30021,
              gift = 60001, key = 50001;
constexpr int smith = 2;  // who wears the blade

inline VItem stackOf(int position, int itemId, int count, int level = 0) {
    VItem stack;
    stack.set_pos(position);
    stack.set_itemid(itemId);
    stack.set_num(count);
    // Without a level the equipment part stays unset, as it should for goods and materials.
    if (level > 0) stack.mutable_equipment()->set_stronglevel(level);
    return stack;
}

// Five stacks of goods and two of materials in a bag of 40 cells, and a general with a blade.
inline void ownGoods(RespEnterGameMsg& reply) {
    // The bag manager is shared by the tests, so stacks left by an earlier one go first.
    GameBagManager::getIndance()->removeAllItemToBag();
    reply.clear_bagitemlist();
    // Copper and 20051 use positions 1 and 2 a second time, because materials are numbered apart
    // from goods.
    for (const VItem& stack :
         {stackOf(1, banknote, 2), stackOf(2, food, 7), stackOf(3, pill, 5), stackOf(4, gift, 2),
          stackOf(5, lance, 1, 4), stackOf(6, key, 3), stackOf(1, copper, 12), stackOf(2, 20051, 40)}) {
        *reply.add_bagitemlist() = stack;
    }
    reply.mutable_open()->set_openbagposnum(40);
    reply.mutable_open()->set_maxbagposnum(90);
    for (VSimpleGen& general : *reply.mutable_simplegenlist()) {
        general.set_nextlevelupexp(1000);
        // Differs from one general to the next: number 2 has 20 of 1000.
        general.set_exp(10 * general.genid());
        general.set_generaladvance(general.genid() % 6);
        // The blade is appended, so it is piece 0, as the next lines expect, only if the smith
        // came without any.
        if (general.genid() != smith) continue;
        *general.add_wearitemlist() = stackOf(0, blade, 1, 12);
        general.mutable_wearitemlist(0)->mutable_equipment()->set_equipmentvalue(84);
        general.mutable_wearitemlist(0)->mutable_equipment()->set_upneedcoin(752);
    }
}

class ItemsStage : public TownStage {
  protected:
    ItemsStage() {
        ownGoods(reply);
        enter();
        // Drops the requests made on entering, so a test sees only its own.
        asked();
    }

    // A reply with this status and nothing else.
    template <class Reply>
    static void refuse(const char* request, typename Reply::Status status) {
        Reply reply;
        reply.set_status(status);
        tell(request, reply);
    }
    // Gives 0 for an empty position as well. Position 1 means the banknotes, or the copper if
    // material is true.
    static int count(int position, bool material = false) {
        const VItem* stack = GameBagManager::getIndance()->getOneItemToBag(position, material);
        return stack ? stack->num() : 0;
    }
    VRole& role() { return *player->GetRole(); }
};
