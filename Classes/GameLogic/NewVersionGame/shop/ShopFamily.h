#pragma once
#include <optional>
#include <string>

#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "items/Reward.h"

// The shops whose offers the server draws anew at set times and, for a price, at any time.
enum RefreshType : int { REFRESH_MARKET, REFRESH_GUILD_STORE, REFRESH_ARENA_SHOP, REFRESH_TOWER_SHOP };

// Kinds of money, as the tables number them.
enum ConsumeType {
    CONSUME_GOLD = 1,
    CONSUME_COIN,
    CONSUME_CONTRIBUTION,
    CONSUME_ARENA_POINTS,
    CONSUME_TOWER_COINS
};
std::string moneyPicture(int money);  // none for a kind that doesn't exist

// What an offer gives, and what it costs.
struct ShopGoods {
    Reward goods;
    int money = 0;  // a ConsumeType
    int price = 0;
};

// How one of the shops talks to the server. Requests carry the id of the offer.
struct ShopFamily {
    const char* autoRefreshRequest;
    const char* refreshRequest;
    ConsumeType refreshMoney;
    void (*buy)(int offerId);
    std::optional<ShopGoods> (*goods)(int offerId);  // none for an offer that the tables don't know
};
// One that asks for nothing and sells nothing, for a number that names no shop.
const ShopFamily& shopFamily(RefreshType shop);

// Puts away what a purchase in any of the shops has brought. The server has booked it, whatever has become of
// the screen.
template <class Reply>
void takePurchase(const Reply& reply) {
    for (const auto& item : reply.vitem()) GameBagManager::getIndance()->addItemToBag(item, false);
    if (reply.has_vgensoul()) GeneralManager::getInstance()->SetGenSoul(reply.vgensoul());
}
