/*
 * Turns the totals in replies into gains. Coin, gold and souls measure the new total against the
 * stored one, announce the difference through tell() and only then store it, since storing first
 * would make the difference 0. For stacks the bag does the comparing.
 */
#include "activity/Gains.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "items/RewardArrival.h"
#include "vo/KqVGenSoul.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

void tell(int kind, int id, int gained) {
    if (gained <= 0) return;
    const Reward reward{kind, id, gained};
    GameApi::SendError(reward.gained());
    RewardArrival::show(reward);
}

}  // namespace

void gains::coin(int total) {
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    if (total <= role->coin()) return;
    // With 500 stored and a total of 650, the line tells 150.
    tell(Reward::coin, 0, total - role->coin());
    role->set_coin(total);
}

void gains::gold(int total) {
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    if (total <= role->gold()) return;
    tell(Reward::gold, 0, total - role->gold());
    role->set_gold(total);
}

int gains::put(const VItem& item) { return GameBagManager::getIndance()->addItemToBag(item, false); }

void gains::stack(const VItem& item) { tell(Reward::item, item.itemid(), put(item)); }

void gains::souls(const VGenSoul& record, int shownAs) {
    if (record.genid() == 0) return;
    GeneralManager* generals = GeneralManager::getInstance();
    const VGenSoul* before = generals->GetGenSoul(record.genid());
    // A general without a record counts as 0; a lower number is stored too, but silently.
    tell(shownAs, record.genid(), record.num() - (before ? before->num() : 0));
    generals->SetGenSoul(record);
}
