// What members do for their guild and get for it: donations, worship, the store.
#include "data/ActivityRows.h"
#include "data/ShopRows.h"
#include "Feature.h"
#include "Guild.h"
#include "msg/kqMGuildDonate.pb.h"
#include "msg/KqMGuildShop.pb.h"
#include "Shop.h"

namespace {

using server::guild;

// Lets a player give gold or worship for the guild and spend the contribution earned in a store.
// Donations and worships change the guild's wealth and leave entries in its records, which
// addFirst keeps newest first and limits to this length. The same contribution balance that donate
// raises pays for redrawing the store. Store handlers go through store(), which brings the shelf
// up to date before it is shown, redrawn or sold from.
constexpr size_t longestRecord = 30;

// Returns a blank entry at the front for the caller to fill in. With 30 entries present the oldest
// is dropped from the back first, so the length stays at 30.
template <class Entry>
Entry& addFirst(std::deque<Entry>& record) {
    if (record.size() == longestRecord) record.pop_back();
    return record.emplace_front();
}

// ---- Donations

void showDonations(Player& player, const ReqGuildDonateInfoMsg&, RespGuildDonateInfoMsg& reply) {
    if (!guild(player).exists()) return reply.set_status(RespGuildDonateInfoMsg::OPEN_FAILED_NOGUILD);
    reply.set_status(RespGuildDonateInfoMsg::OPEN_SUCC);
    reply.set_mycontribute(player.contribution);
    reply.set_guildwealth(guild(player).wealth);
    reply.set_currentgold(player.role.gold());
    for (const VDonate& donation : guild(player).donations) *reply.add_donatelist() = donation;
}

void donate(Player& player, const ReqGuildDonateMsg& request, RespGuildDonateMsg& reply) {
    server::Guild& own = guild(player);
    // Kind 2 costs 100 gold and adds 1000 wealth; any other number is treated as the small
    // donation, 10 gold for 100 wealth. Contribution grows by the gold, not by the wealth.
    const int gold = request.donateid() == 2 ? 100 : 10, wealth = 10 * gold;
    if (!own.exists()) return reply.set_status(RespGuildDonateMsg::FAILED_UNKNOW_ERROR);
    // Paid only after the guild is known to exist, so a refused donation costs nothing.
    if (!player.payGold(gold)) return reply.set_status(RespGuildDonateMsg::FAILED_NUM_NOT_ENOUGH);
    own.wealth += wealth;
    player.contribution += gold;
    VDonate& donation = addFirst(own.donations);
    donation.set_roleid(player.role.id());
    donation.set_rolename(player.role.name());
    donation.set_donatevalue(wealth);

    reply.set_wealth(own.wealth);
    reply.set_surplusgold(player.role.gold());
    reply.set_mycontribute(player.contribution);
    reply.set_exploit(player.contribution);
    // Here the latest is the last one.
    for (auto entry = own.donations.rbegin(); entry != own.donations.rend(); ++entry) {
        *reply.add_donatelist() = *entry;
    }
}

// ---- Worship

struct Worship {
    int gold, energy, exp, vipLevel;
};
// Kinds count from 1, so kind k is at index k - 1. Kind 3, for example, costs 100 gold, gives 50
// energy and 1000 experience, and needs VIP level 8.
constexpr Worship worships[] = {{0, 10, 100, 0}, {20, 20, 300, 2}, {100, 50, 1000, 8}};

void showWorships(Player& player, const ReqGuildWorshipListRecentMsg& request,
                  RespGuildWorshipListRecentMsg& reply) {
    if (!guild(player).exists()) return reply.set_status(RespGuildWorshipListRecentMsg::FAILED_NULL);
    for (const RoleGuildWorship& worship : guild(player).worships) {
        // The record is newest first, so stopping at the requested count keeps the latest entries;
        // a count of zero or less returns none.
        if (reply.roleguildworship_size() < request.count()) *reply.add_roleguildworship() = worship;
    }
    reply.set_isworshiped(guild(player).lastWorship == server::today());
}

// Not a mere test: on success the gold has already been paid, so call it once for each worship.
// Payment comes last so that no other refusal costs gold, and the range check comes before kind is
// used as an index.
RespRoleGuildWorshipMsg::Status judge(Player& player, int kind) {
    using Reply = RespRoleGuildWorshipMsg;
    if (!guild(player).exists() || kind < 1 || kind > 3) return Reply::FAILED_UNKNOW_ERROR;
    if (guild(player).lastWorship == server::today()) return Reply::FAILED_HAVE_DONE;
    const Worship& worship = worships[kind - 1];
    if (player.role.viplevel() < worship.vipLevel) {
        return kind == 2 ? Reply::FAILED_VIP_LEVEL_NOT_ENOUGH : Reply::FAILED_VIP_LEVEL_NOT_ENOUGH_SENIOR;
    }
    return player.payGold(worship.gold) ? Reply::SUCC : Reply::FAILED_GOLD_NOTENOUGH;
}

void worship(Player& player, const ReqRoleGuildWorshipMsg& request, RespRoleGuildWorshipMsg& reply) {
    const int kind = request.worshiplv();
    reply.set_status(judge(player, kind));
    if (reply.status() != RespRoleGuildWorshipMsg::SUCC) return;
    server::Guild& own = guild(player);
    const Worship& gain = worships[kind - 1];
    // From here on judge refuses another worship until the day changes.
    own.lastWorship = server::today();
    own.wealth += server::tables().GetSacTable().at(kind).data6;
    RoleGuildWorship& entry = addFirst(own.worships);
    entry.set_roleid(player.role.id());
    entry.set_name(player.role.name());
    entry.set_recentlv(kind);
    player.role.set_energy(player.role.energy() + gain.energy);
    player.addExp(gain.exp);

    reply.set_addenergy(gain.energy);
    reply.set_addexp(gain.exp);
    // The role's figures are read after energy and experience were added, so the reply shows the
    // results.
    reply.set_afteraddingenergy(player.role.energy());
    reply.set_afteraddingexp(player.role.exp());
    reply.set_surplusgold(player.role.gold());
    reply.set_surpluscontribute(player.contribution);
    reply.set_nextuplevelexp(player.role.nextuplevelexp());
    reply.set_level(player.role.level());
}

// ---- The store

constexpr int redrawPrice = 50;

// A type of its own, because player.part looks state up by type and a plain Shelf would not be
// told apart from another one.
struct Store : server::Shelf {};

std::optional<server::Goods> goods(int id) {
    return server::goodsOf(server::tables().GetMysteryItemById(id));
}

Store& store(Player& player) {
    Store& found = player.part<Store>();
    found.drawWhenDue(goods);
    return found;
}

void openStore(Player& player, const ReqGuildShopInfoMsg&, RespGuildShopInfoMsg& reply) {
    const bool isOpen = guild(player).exists() && guild(player).level > 1;
    reply.set_status(isOpen ? RespGuildShopInfoMsg::OPEN_SUCC
                            : RespGuildShopInfoMsg::OPEN_FAILED_LEVEL_LIMIT);
    if (!isOpen) return;
    store(player).show(reply);
    reply.set_myjungong(player.contribution);
    reply.set_nextfreshtime(Store::nextDraw());
    reply.set_freshconsume(redrawPrice);
}

// Free of charge: store() draws anew only when a draw is due, otherwise the same goods are shown
// again.
void redraw(Player& player, const ReqAutoRefreshGuildShopMsg&, RespAutoRefreshGuildShopMsg& reply) {
    store(player).show(reply);
    reply.set_nextfreshtime(Store::nextDraw());
    reply.set_status(RespAutoRefreshGuildShopMsg::AUTO_REFRESH_SUCC);
}

void payForRedraw(Player& player, const ReqRefreshGuildShopMsg&, RespRefreshGuildShopMsg& reply) {
    const bool paid = player.payWith(MONEY_CONTRIBUTION, redrawPrice);
    reply.set_status(paid ? RespRefreshGuildShopMsg::REFRESH_SUCC
                          : RespRefreshGuildShopMsg::REFRESH_FAILED_JUNGONG_NOTENOUGH);
    // Drawn only after payment. A player who lacks the 50 contribution still gets the present
    // shelf and balances in the reply.
    if (paid) store(player).draw(goods);
    store(player).show(reply);
    reply.set_surplusgold(player.role.gold());
    reply.set_surpluscontribute(player.contribution);
}

void buy(Player& player, const ReqBuyItemMsg& request, RespBuyItemMsg& reply) {
    // The function turns the currency that ran short into a status; whatever is neither gold nor
    // coin is reported as contribution.
    store(player).sell<RespBuyItemMsg>(player, request.id(), goods, reply, [](int money) {
        return money == MONEY_GOLD   ? RespBuyItemMsg::BUY_FAILED_GOLD_NOTENOUGH
               : money == MONEY_COIN ? RespBuyItemMsg::BUY_FAILED_COIN_NOTENOUGH
                                     : RespBuyItemMsg::BUY_FAILED_JUNGONG_NOTENOUGH;
    });
    reply.set_surplusgold(player.role.gold());
    reply.set_surpluscoin(player.role.coin());
    reply.set_surpluscontribute(player.contribution);
}

const Answers answers{showDonations, donate, showWorships, worship, openStore, redraw, payForRedraw, buy};

}  // namespace
