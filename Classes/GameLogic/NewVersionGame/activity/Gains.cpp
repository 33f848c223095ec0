#include "GameLogic/NewVersionGame/activity/Gains.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "GameLogic/NewVersionGame/generals/GeneralManager.h"
#include "GameLogic/NewVersionGame/items/GameBagManager.h"
#include "GameLogic/NewVersionGame/items/Reward.h"
#include "vo/KqVGenSoul.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

void tell(int kind, int id, int gained) {
    if (gained > 0) GameApi::SendError(Reward{kind, id, gained}.gained());
}

}  // namespace

void gains::coin(int total) {
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    if (total <= role->coin()) return;
    tell(Reward::coin, 0, total - role->coin());
    role->set_coin(total);
}

void gains::gold(int total) {
    VRole* role = GamePlayer::GetPlayer()->GetRole();
    if (total <= role->gold()) return;
    tell(Reward::gold, 0, total - role->gold());
    role->set_gold(total);
}

void gains::stack(const VItem& item) {
    GameBagManager* bag = GameBagManager::getIndance();
    if (!bag->isExistItemToData(item.itemid())) return;
    const VItem* before = bag->getOneItemToBag(item.pos(), bag->isMaterial(item.itemid()));
    const bool grows = before && before->itemid() == item.itemid();
    tell(Reward::item, item.itemid(), item.num() - (grows ? before->num() : 0));
    bag->addItemToBag(item, false);
}

void gains::souls(const VGenSoul& record) {
    if (record.genid() == 0) return;
    GeneralManager* generals = GeneralManager::getInstance();
    const bool isGeneral = record.has_type() && record.type() == VGenSoul::GEN;
    const VGenSoul* before = generals->GetGenSoul(record.genid());
    tell(isGeneral ? Reward::general : Reward::souls, record.genid(),
         record.num() - (before ? before->num() : 0));
    generals->SetGenSoul(record);
}
