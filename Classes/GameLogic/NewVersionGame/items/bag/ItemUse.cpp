/*
 * Sends off the use of a stack: gift boxes with one kind of request, items of special use with
 * another, while anything else only gets a message. For special use it remembers place and item,
 * which the handler of the reply reads back to find the stack.
 */
#include "items/bag/ItemUse.h"

#include "core/GameApi.h"
#include "data/ItemRows.h"
#include "items/GameBagManager.h"
#include "msg/KqMItemOpenGift.pb.h"
#include "msg/KqMItemUseSpecial.pb.h"

namespace {

constexpr const char* useRequest = "ReqItemSpecialUseMsg";
ItemInUse last;

}  // namespace

void useItem(const VItem& stack, int count, int generalId) {
    enum ItemType { specialUse = 4, giftBox = 6 };
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(stack.itemid());
    if (!item) return;
    if (item->itemType == giftBox) {
        ReqItemOpenGiftMsg request;
        request.set_bagpos(stack.pos());
        GameApi::SendMsg(request);
    } else if (item->itemType == specialUse) {
        // The same place may be asked again before the reply, since the memory stays right for
        // both. Another place is dropped without a word.
        if (stack.pos() != last.position && GameApi::awaitsReply(useRequest)) return;
        last = {stack.pos(), stack.itemid()};
        ReqItemSpecialUseMsg request;
        request.set_bagpos(stack.pos());
        request.set_num(count);
        if (generalId > 0) request.set_genid(generalId);
        GameApi::SendMsg(useRequest, &request);
    } else {
        constexpr int notUsable = 42;
        GameApi::SendError(notUsable);
    }
}

ItemInUse itemInUse() { return last; }
