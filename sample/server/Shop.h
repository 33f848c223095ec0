#pragma once
#include <algorithm>
#include <functional>
#include <optional>
#include <vector>

#include "Player.h"
#include "Tables.h"
#include "vo/KqVGuildShopItem.pb.h"

// The shops whose six offers change at set times of the day, and for a price at any time.
namespace server {

struct Goods {
    int kind, id, count;  // 1 an item, 2 a general's souls
    int money, price;
};
std::optional<Goods> goodsOf(const MysteryStoreTable* row);
std::optional<Goods> goodsOf(const ArenaShop* row);

// What one shop shows to the player; a part of it.
class Shelf {
  public:
    using Table = std::optional<Goods> (*)(int offerId);  // counted from 1

    void draw(Table table);         // six new offers
    void drawWhenDue(Table table);  // if a time has passed since the last draw
    static int nextDraw();

    template <class Reply>
    void show(Reply& reply) const {
        for (const VGuildShopItem& offer : offers_) *reply.add_vguildshopitemlist() = offer;
    }

    // `refuse` is the status for a purse that is too light.
    template <class Reply>
    void sell(Player& player, int offerId, Table table, Reply& reply,
              std::function<typename Reply::Status(int money)> refuse) {
        auto offer = std::ranges::find(offers_, offerId, &VGuildShopItem::itemid);
        if (offer == offers_.end()) return reply.set_status(Reply::BUY_FAILED_NOITEM);
        if (offer->isselled()) return reply.set_status(Reply::BUY_FAILED_AREADY);
        const Goods goods = table(offerId).value();
        if (goods.kind == 1 && !player.hasRoom()) return reply.set_status(Reply::BUY_FAILED_BAGFULL);
        if (!player.payWith(goods.money, goods.price)) return reply.set_status(refuse(goods.money));
        offer->set_isselled(true);
        if (goods.kind == 1) {
            for (const VItem& stack : player.addItem(goods.id, goods.count)) *reply.add_vitem() = stack;
        } else {
            player.addSouls(goods.id, goods.count);
            *reply.mutable_vgensoul() = player.soulsOf(goods.id);
        }
        *reply.mutable_vguildshopitem() = *offer;
        reply.set_status(Reply::BUY_SUCC);
    }

  private:
    std::vector<VGuildShopItem> offers_;
    int drawnUntil_ = 0;  // when the next draw is due
};

}  // namespace server
