// VIP levels, recharges, the monthly card and the gift packs.
#include <algorithm>
#include <map>
#include <set>

#include "Codes.h"
#include "data/ShopRows.h"
#include "Feature.h"
#include "Mailing.h"
#include "msg/KqMPushRoleVip.pb.h"
#include "msg/KqMRoleVip.pb.h"
#include "RedDots.h"
#include "Web.h"

namespace {

// Credits what players pay for and sells the gift packs of the VIP levels. A purchase takes two
// steps: addOrder() notes a new order number with the offer's id, and the pay order takes it out
// again, marks a card or a limited offer, and calls credit(). That raises the total, the gold and
// the VIP level and tells the client; the recharge order goes there directly. The monthly card is
// counted in day numbers of server::today(), and its gold is fetched once a day.
enum Kind { monthCard = 1, limited = 3 };

struct Recharge {
    int total = 0;                       // gold ever recharged
    int cardEnds = 0, cardFetched = -1;  // days
    std::set<int> limitedBought, packs;
    std::map<std::string, int> orders;  // that wait for their payment, by number
};

Recharge& state(Player& player) { return player.part<Recharge>(); }
// cardEnds is the first day that no longer counts: bought on day 100 for 30 days it is 130, and on
// day 129 one day is left. Without a card, or after its end, the difference would be negative,
// hence the 0.
int cardDays(Player& player) { return std::max(state(player).cardEnds - server::today(), 0); }
bool cardFetched(Player& player) { return state(player).cardFetched == server::today(); }
// On which the card still pays. After the last one it can be bought like the first.
int daysToFetch(Player& player) { return std::max(cardDays(player) - cardFetched(player), 0); }

// Climbs from level 1 for as long as the total reaches what the next row asks for in data2. The
// rows must be numbered without gaps and ask for rising totals. If levels 1 and 2 asked for 100
// and 500, a total of 300 would give level 1.
int vipLevelFor(int total) {
    int level = 0;
    while (const VIP_Level* next = server::tables().GetVipLevel(level + 1)) {
        if (next->data2 > total) break;
        ++level;
    }
    return level;
}

// ---- The screen

void show(Player& player, const ReqShowRechargeInfoMsg&, RespShowRechargeInfoMsg& reply) {
    constexpr int renewable = 7;  // days before the end
    const Recharge& recharge = state(player);
    for (int id : recharge.limitedBought) reply.add_limitpurchaseid(id);
    reply.set_hasboughtmonthcard(daysToFetch(player) > 0);
    reply.set_todayhasgotmonthcard(cardFetched(player));
    reply.set_monthcardsurplusday(daysToFetch(player));
    // With 8 days to fetch it is still closed; today's fetch leaves 7 and opens it.
    reply.set_monthcardrenew(daysToFetch(player) <= renewable);
    for (int level : recharge.packs) reply.add_vipspreeitemid(level);
    reply.set_addupgold(recharge.total);
    reply.set_viplevel(player.role.viplevel());
    reply.set_curgold(player.role.gold());
}

void buyPack(Player& player, const ReqBuyVipSpreeItemMsg& request, RespBuyVipSpreeItemMsg& reply) {
    using Reply = RespBuyVipSpreeItemMsg;
    const int level = request.itemid();
    const VIP_Level* row = server::tables().GetVipLevel(level);
    std::vector<int> pack;  // package, a number, price
    if (row) CLoadXml::intParseUnderlineInt(row->data7, pack);
    // A text that doesn't give exactly three numbers leaves this null, and the sale is refused
    // like that of an unknown level.
    const VIP_Package* goods = pack.size() == 3 ? server::tables().GetPackageVip(pack[0]) : nullptr;
    reply.set_curgold(player.role.gold());
    if (!goods || level > player.role.viplevel()) return reply.set_status(Reply::FAILED_UNKNOW_ERROR);
    if (state(player).packs.contains(level)) return reply.set_status(Reply::HAD_BOUGHT_THE_ITEM);
    // The last refusal. What comes before it costs nothing, and once the gold is gone the level is
    // marked at once, so it can't be bought a second time.
    if (!player.payGold(pack[2])) return reply.set_status(Reply::LACK_OF_GOLD);
    state(player).packs.insert(level);
    // The reply has room for one thing; the others come by mail.
    for (const auto& [item, count] : server::goodsIn(goods->data2)) {
        if (!reply.has_vitem() && player.hasRoom()) {
            *reply.mutable_vitem() = player.addItem(item, count).back();
        } else {
            server::mailItem("貴賓禮包", "禮包中的一份，請查收。", item, count);
        }
    }
    // Souls fit into neither.
    for (const auto& [general, count] : server::goodsIn(goods->data3)) player.laterSouls[general] += count;
    reply.set_curgold(player.role.gold());
    reply.set_status(Reply::SUCC);
}

void fetchCardGold(Player& player, const ReqGetMonthCardGoldMsg&, RespGetMonthCardGoldMsg& reply) {
    using Reply = RespGetMonthCardGoldMsg;
    const int days = cardDays(player);
    // Kept from before the fetch. Asked again below, it would be true even for a success, and the
    // status would say that today's gold was already taken.
    const bool fetched = cardFetched(player);
    if (days > 0 && !fetched) {
        state(player).cardFetched = server::today();
        player.role.set_gold(player.role.gold() + server::tables().GetRechargeType(1)->data6);
    }
    reply.set_status(days == 0 ? Reply::FAILED_DUE_MONTH_CARD
                     : fetched ? Reply::FAILED_TODAY_HAS_GOT
                               : Reply::SUCC);
    reply.set_curgold(player.role.gold());
    // Asked anew, so today's fetch is already taken off.
    reply.set_monthcardsurpluscangetday(daysToFetch(player));
}

const Answers answers{show, buyPack, fetchCardGold};

// Lit under the same conditions under which fetchCardGold() pays.
const RedDot dot{RespPushRedDotStatus::HAS_MONTH_CARD,
                 [](Player& player) { return daysToFetch(player) > 0 && !cardFetched(player); }};

// ---- Money

void credit(Player& player, int money, int gold) {
    RespPushRoleVipMsg message;
    // Taken before anything is credited, as the message shows the level before and after.
    message.set_beforerechargeviplevel(player.role.viplevel());
    // A total of 0 marks the first recharge, so this has to come before the addition below. Slots
    // are read from 1 up to the first that has no row; one whose data2 is 0 gives nothing but
    // doesn't end the list.
    if (state(player).total == 0) {
        for (int slot = 1; const First_Reward* reward = server::tables().GetFirstReward(slot); ++slot) {
            if (reward->data2 != 0) server::mailItem("首充厚禮", "多謝主公，薄禮奉上。", reward->data2, 1);
        }
    }
    state(player).total += gold;
    player.role.set_gold(player.role.gold() + gold);
    // The larger of the two, so that a small recharge can't lower a level that the total alone
    // wouldn't give.
    player.role.set_viplevel(std::max(player.role.viplevel(), vipLevelFor(state(player).total)));
    message.set_afterrechargeviplevel(player.role.viplevel());
    message.set_consumermb(money);
    message.set_gaingold(gold);
    message.set_curgold(player.role.gold());
    message.set_status(RespPushRoleVipMsg::RECHARGE);
    server::push(message);
}

std::string addOrder(server::Query& query) {
    Player& player = server::player();
    const int id = std::atoi(query["productId"].c_str());
    if (!server::tables().GetRechargeType(id)) return R"({"code":801,"msg":"此商品已下架"})";
    const std::string order = "P" + server::newCode().substr(0, 12);
    // Kept with the offer's id, against which the payment is checked later.
    state(player).orders[order] = id;
    return R"({"code":800,"msg":"","orderNum":")" + order + R"(","summitTime":"20140305090307"})";
}
const server::Page orderPage{"/Ombrel_platform/pay/channel/addOrder.php", addOrder};
const server::Page otherOrderPage{"/Ombrel_platform/pay/channel/TessaPay/TessaPayAddOrder.php", addOrder};

const Order pay{"pay",
                "OFFER ORDER: the player has paid it, which the shells of this machine do by themselves",
                [](std::istream& in) -> std::string {
                    Player& player = server::player();
                    const int id = server::number(in);
                    const std::string text = server::word(in);
                    // The order is taken out as it is found, so a second payment with the same
                    // number finds nothing. Whatever follows an & in the word is cut off; without
                    // one the whole word is the number.
                    auto order = state(player).orders.extract(text.substr(0, text.find('&')));
                    if (!order || order.mapped() != id) throw std::runtime_error("no such order waits");
                    const Recharge_Type& offer = *server::tables().GetRechargeType(id);
                    if (offer.data2 == monthCard) {
                        // Days that are left are added, so renewing early loses none: on day 100,
                        // with 5 left and an offer of 30, the card ends on 135.
                        state(player).cardEnds = server::today() + cardDays(player) + offer.data7;
                    }
                    if (offer.data2 == limited) state(player).limitedBought.insert(id);
                    // Both parts of the gold count towards the total, and so towards the VIP
                    // level.
                    credit(player, offer.data3, offer.data4 + offer.data5);
                    return "ok";
                }};

const Order recharge{"recharge", "GOLD: it is paid, credited, and the game is told",
                     [](std::istream& in) -> std::string {
                         const int gold = server::number(in);
                         // Ten gold stand for one unit of money, and the remainder is dropped: 95
                         // gold are told as 9.
                         credit(server::player(), gold / 10, gold);
                         return "ok";
                     }};

}  // namespace
