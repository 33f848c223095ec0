// The tower: twenty floors with their guards, what they bring, the boxes, resets, and the shop for tower
// coins.
#include <algorithm>
#include <array>

#include "Army.h"
#include "data/ShopRows.h"
#include "data/TownRows.h"
#include "Feature.h"
#include "msg/KqMExquisteTowerShop.pb.h"
#include "msg/KqMRoleExquisiteTower.pb.h"
#include "Shop.h"
#include "Wounds.h"

namespace {

// Leads a player up a tower floor by floor. A battle takes two requests: check sends out both
// armies and notes the floor as being fought, and finish accepts a result only for that floor,
// keeps the losses of both sides and pays for a win. After a win climb moves the role on, except
// on each fifth floor, where it waits until openBox has given out the box. The state is fetched
// through towerOf, which renews the daily resets and fills an empty garrison. The shop at the end
// shares only the tower coins with the rest.
constexpr int floors = 20, floorsABox = 5, resetsADay = 2, redrawPrice = 50;

// Who guards a floor; his neighbours in the list stand by him.
struct Guard {
    int general;
    const char* floor;
};
// The guard of floor n stands at index n - 1, so the order of this list is the order of the climb.
constexpr std::array<Guard, floors> guards{{{62, "塔門"},   {68, "糧倉"},   {66, "更鼓"},   {63, "符水壇"},
                                            {54, "汴水廊"}, {56, "火場"},   {44, "玉璽閣"}, {47, "河北廊"},
                                            {21, "弩臺"},   {45, "白馬廄"}, {43, "盟主堂"}, {49, "陷陣營"},
                                            {59, "瘴雨閣"}, {16, "虎痴廳"}, {15, "惡來廳"}, {26, "疾風廊"},
                                            {31, "識變閣"}, {14, "逍遙津"}, {8, "郿塢"},    {7, "虎牢關"}}};

struct Tower {
    int floor = 1;
    bool isBeaten = false;  // its box keeps the role on it
    // Boxes open strictly in order, so their number is enough to tell which ones are open.
    int openedBoxes = 0, resets = resetsADay, day = 0;
    // The floor of the battle that check has started, or 0 while there is none.
    int fighting = 0;
    std::vector<VGenInfo> garrison;  // of the floor, as the last battle left it
    // The last answer of finish, kept so that the same result sent twice gets the same answer and
    // no second reward.
    RespExquisiteTowerBattleMsg last;
};

std::vector<VGenInfo> garrisonOf(int floor) {
    std::vector<VGenInfo> garrison;
    // Floors 1 to 5 have two generals, 6 to 10 three, 11 to 15 four and 16 to 20 five.
    const int count = std::min(2 + (floor - 1) / floorsABox, 5);
    for (int i = 0; i < count; ++i) {
        // The list is used as a ring: the five of floor 20 are at index 19 and then 0, 1, 2 and 3.
        // Their level is 9 above the number of the floor, as enter shows it.
        garrison.push_back(
            Player::makeGeneral(guards[static_cast<size_t>((floor - 1 + i) % floors)].general, 9 + floor));
    }
    return garrison;
}

Tower& towerOf(Player& player) {
    Tower& tower = player.part<Tower>();
    if (tower.day != server::today()) {
        tower.day = server::today();
        // Only the resets are renewed each day; floor, boxes and garrison stay.
        tower.resets = resetsADay;
    }
    // An empty garrison means a new tower, a reset or a floor set by order. All of them rely on
    // this line to man the floor.
    if (tower.garrison.empty()) tower.garrison = garrisonOf(tower.floor);
    return tower;
}

bool isOpen(const Player& player) {
    return player.role.level() >= server::setting("ExquisiteTower_open_grade");
}

void enter(Player& player, const ReqEnterExquisiteTowerMsg&, RespEnterExquisiteTowerMsg& reply) {
    const Tower& tower = towerOf(player);
    if (!isOpen(player)) return reply.set_status(RespEnterExquisiteTowerMsg::FAILED_LEVEL_NOT_ENOUGH);
    reply.set_curfloor(tower.floor);
    reply.set_surplusreset(tower.resets);
    for (int box = 1; box <= tower.openedBoxes; ++box) reply.add_openedboxlist(box);
    for (int number = 1; number <= floors; ++number) {
        const Guard& guard = guards[static_cast<size_t>(number - 1)];
        TowerFloor& floor = *reply.add_towerfloorlist();
        floor.set_floor(number);
        floor.set_name(guard.floor);
        floor.set_level(9 + number);
        floor.set_iconid(guard.general);
        // The current floor shows its garrison with the losses it has taken; the others are made
        // anew for display and not stored.
        for (const VGenInfo& general : number == tower.floor ? tower.garrison : garrisonOf(number)) {
            VSimpleGen& shown = *floor.add_vsimplegenlist() = Player::simple(general);
            // Floors already passed show their guards as beaten, since their real garrison is no
            // longer kept.
            if (number < tower.floor) shown.set_cursoldiernum(0);
        }
    }
}

// ---- Battles

void check(Player& player, const ReqCheckExquisiteTowerBattleMsg& request,
           RespCheckExquisiteTowerBattleMsg& reply) {
    using Reply = RespCheckExquisiteTowerBattleMsg;
    Tower& tower = towerOf(player);
    if (!isOpen(player)) return reply.set_status(Reply::FAILED_LEVEL_NOT_ENOUGH);
    // Only the current floor can be fought, and not while it is beaten and its box is still
    // closed.
    if (request.floor() != tower.floor || tower.isBeaten) return reply.set_status(Reply::FAILED_FLOOR_ERROR);
    if (!player.hasRoom()) return reply.set_status(Reply::FAILED_BAG_NOT_ENOUGH);
    server::addArmy(player, ShowGenPosType_Tower, *reply.mutable_mygeninfolist(),
                    *reply.mutable_mygenposlist());
    if (reply.mygeninfolist().empty()) return reply.set_status(Reply::FAILED_ALL_DEAD);
    for (const VGenInfo& general : tower.garrison) {
        // Guards without soldiers from an earlier battle stay out, so a floor can be won in
        // several attempts.
        if (general.soldiernum() < 1) continue;
        *reply.add_defgeninfolist() = general;
        VGeneralPos& place = *reply.add_defgenposlist();
        place.set_genid(general.genid());
        // The size is read after the entry was added, so places run from 1 without a gap even when
        // fallen guards were skipped.
        place.set_pos(static_cast<EGeneralBattlePos>(reply.defgenposlist_size()));
    }
    // Set last, so a refused request starts no battle that finish would then accept.
    tower.fighting = tower.floor;
}

// Materials, and souls of one of the three who can be chosen first.
VReward rewardOf(int floor) {
    constexpr int drill = 30001;
    VReward reward;
    VItem& item = *reward.add_itemlist();
    item.set_itemid(drill);
    // Floors 1 to 4 bring one, floors 5 to 9 two, and floor 20 brings 1 + 20 / 5 = 5; the souls
    // below follow the same rule.
    item.set_num(1 + floor / floorsABox);
    VGenSoul& soul = *reward.add_vgensoullist();
    // The remainder picks one of three settings in turn: floor 3 gives number 1, floor 4 number 2
    // and floor 5 number 3.
    soul.set_genid(server::setting("first_generral_id_" + std::to_string(1 + floor % 3)));
    soul.set_num(1 + floor / floorsABox);
    soul.set_type(VGenSoul::SOUL);
    return reward;
}

void climb(Tower& tower) {
    tower.isBeaten = false;
    // There is nothing above the top floor, so the role stays on it until a reset.
    if (tower.floor == floors) return;
    ++tower.floor;
    tower.garrison = garrisonOf(tower.floor);
}

void win(Player& player, Tower& tower, RespExquisiteTowerBattleMsg& reply) {
    *reply.mutable_reward() = rewardOf(tower.floor);
    player.take(*reply.mutable_reward());
    // Floor 1 brings 60 coins and floor 20 brings 440. Like the reward above, this has to be
    // reckoned before climb changes the floor.
    player.towerCoins += 40 + 20 * tower.floor;
    // True on floors 5, 10, 15 and 20. There the role stays, and openBox calls climb later.
    tower.isBeaten = tower.floor % floorsABox == 0;
    if (!tower.isBeaten) climb(tower);
}

void finish(Player& player, const ReqExquisiteTowerBattleMsg& request, RespExquisiteTowerBattleMsg& reply) {
    Tower& tower = towerOf(player);
    // A result whose answer was lost with the line comes again: it has been counted.
    if (tower.fighting == 0 && tower.last.has_status()) {
        reply = tower.last;
        return;
    }
    // Reached without a battle only when there is no earlier answer to repeat, for example just
    // after a reset.
    if (tower.fighting == 0 || request.floor() != tower.fighting) {
        return reply.set_status(RespExquisiteTowerBattleMsg::UNKOW_ERROR);
    }
    // Cleared before the result is counted, so that the same result coming again finds no battle
    // and gets the stored answer.
    tower.fighting = 0;
    for (const VPosInfo& own : request.vfightmsg().myinfo()) {
        // The losses of his own generals outlast the battle; a reset of the tower clears them.
        player.part<server::Wounds>().left[own.genid()] = own;
    }
    for (const VPosInfo& enemy : request.vfightmsg().enemyinfo()) {
        auto general = std::ranges::find(tower.garrison, enemy.genid(), &VGenInfo::genid);
        // This has to happen before win, because climb puts in the next garrison. Neighbouring
        // floors share guards, so late losses could hit the new ones.
        if (general != tower.garrison.end()) general->set_soldiernum(enemy.cursoldiernum());
    }
    const bool won = request.vfightmsg().win();
    reply.set_status(won ? RespExquisiteTowerBattleMsg::WIN : RespExquisiteTowerBattleMsg::LOSE);
    if (won) win(player, tower, reply);
    for (VGenInfo* general : player.fighters(ShowGenPosType_Tower))
        *reply.add_simplegenlist() = Player::simple(*general);
    // Stored only when the reply is complete, so that a repeated answer also carries the generals
    // and the reward.
    tower.last = reply;
}

// ---- Boxes and resets

void openBox(Player& player, const ReqOpenExquisiteTowerBoxMsg& request,
             RespOpenExquisiteTowerBoxMsg& reply) {
    using Reply = RespOpenExquisiteTowerBoxMsg;
    Tower& tower = towerOf(player);
    const TowerBoxReview* row = server::tables().GetTowerBoxReview(request.boxid());
    if (!row) return reply.set_status(Reply::FAILED_UNKNOWN_ERR);
    if (request.boxid() <= tower.openedBoxes) return reply.set_status(Reply::FAILED_IS_OPENED);
    // Box 2, for example, opens only while the role stands on floor 10 and has beaten it.
    if (!tower.isBeaten || request.boxid() * floorsABox != tower.floor) {
        return reply.set_status(Reply::FAILED_NO_DEFEAT);
    }
    if (!player.hasRoom(2)) return reply.set_status(Reply::FAILED_BAG_NOT_ENOUGH);
    for (const auto& [item, count] : server::goodsIn(row->data3)) {
        for (const VItem& stack : player.addItem(item, count)) *reply.add_vitem() = stack;
        // The gain is listed as item and count, apart from the stacks that addItem returns.
        VItem& gain = *reply.add_addvitem();
        gain.set_itemid(item);
        gain.set_num(count);
    }
    for (const auto& [general, count] : server::goodsIn(row->data4)) {
        player.addSouls(general, count);
        *reply.add_vgensoul() = player.soulsOf(general);
        // Starts as a copy of the souls he now has, to take over the other fields, and then has
        // its number replaced by the gain.
        VGenSoul& gain = *reply.add_addvgensoul() = player.soulsOf(general);
        gain.set_num(count);
    }
    ++tower.openedBoxes;
    // Ends the stay on this floor. Without it the role could neither fight here nor go on.
    climb(tower);
}

void reset(Player& player, const ReqResetExquisiteTowerMsg&, RespResetExquisiteTowerMsg& reply) {
    Tower& tower = towerOf(player);
    if (tower.resets == 0) return reply.set_status(RespResetExquisiteTowerMsg::FAILED_RESET_COUNT_LIMIT);
    // Everything left out returns to its default: floor 1, no boxes, no battle, no stored answer
    // and an empty garrison. The day has to be carried over, or the next towerOf would take it for
    // a new day and give all the resets back.
    tower = {.resets = tower.resets - 1, .day = tower.day};
    player.part<server::Wounds>() = {};
}

// ---- The shop

struct TowerShelf : server::Shelf {};

std::optional<server::Goods> goods(int id) { return server::goodsOf(server::tables().getTowerShopById(id)); }

TowerShelf& shelf(Player& player) {
    TowerShelf& found = player.part<TowerShelf>();
    // Runs before each use of the shelf, so the handlers below don't have to ask whether new goods
    // are due.
    found.drawWhenDue(goods);
    return found;
}

void openShop(Player& player, const ReqOpenExquisteTowerShopMsg&, RespOpenExquisteTowerShopMsg& reply) {
    shelf(player).show(reply);
    reply.set_nextfreshtime(TowerShelf::nextDraw());
    reply.set_freshconsume(redrawPrice);
    reply.set_curexquisitecoin(player.towerCoins);
    reply.set_status(RespOpenExquisteTowerShopMsg::OPEN_SUCC);
}

void redraw(Player& player, const ReqAutoRefreshExquisteTowerShopMsg&,
            RespAutoRefreshExquisteTowerShopMsg& reply) {
    // Nothing is drawn by hand or paid here: fetching the shelf already renews it when the time
    // has come.
    shelf(player).show(reply);
    reply.set_nextfreshtime(TowerShelf::nextDraw());
    reply.set_status(RespAutoRefreshExquisteTowerShopMsg::AUTO_REFRESH_SUCC);
}

void payForRedraw(Player& player, const ReqRefreshExquisteTowerShopMsg&,
                  RespRefreshExquisteTowerShopMsg& reply) {
    using Reply = RespRefreshExquisteTowerShopMsg;
    const bool paid = player.payWith(MONEY_TOWER_COINS, redrawPrice);
    reply.set_status(paid ? Reply::REFRESH_SUCC : Reply::REFRESH_FAILED_EXQUISITE_COIN_NOT_ENOUGH);
    // New goods are drawn only after the coins were paid; the shelf is shown in both cases, so a
    // refusal returns the old goods.
    if (paid) shelf(player).draw(goods);
    shelf(player).show(reply);
    reply.set_curexquisitecoin(player.towerCoins);
}

void buy(Player& player, const ReqBuyExquisteTowerShopItemMsg& request,
         RespBuyExquisteTowerShopItemMsg& reply) {
    using Reply = RespBuyExquisteTowerShopItemMsg;
    // The shelf does the selling; the function passed last gives it the status for too few coins,
    // the same whatever number it is called with.
    shelf(player).sell<Reply>(player, request.id(), goods, reply,
                              [](int) { return Reply::BUY_FAILED_EXQUISITE_COIN_NOT_ENOUGH; });
    reply.set_curexquisitecoin(player.towerCoins);
}

const Answers answers{enter, check, finish, openBox, reset, openShop, redraw, payForRedraw, buy};

const Order coins{"towercoin", "N: coins for the shop of the tower", [](std::istream& in) -> std::string {
                      server::player().towerCoins = server::number(in);
                      return "ok";
                  }};
const Order floorOrder{"floor", "N: the role stands on this floor of the tower",
                       [](std::istream& in) -> std::string {
                           // Checked before the tower is touched, as the floor serves as an index
                           // into guards.
                           const int floor = server::number(in);
                           if (floor < 1 || floor > floors) throw std::runtime_error("no such floor");
                           Tower& tower = towerOf(server::player());
                           // Boxes below the floor count as opened: floor 6 gives 5 / 5 = 1, while
                           // floor 5 gives 0, as its own box is still to come. Resets and day are
                           // kept, and the next towerOf fills the garrison.
                           tower = {.floor = floor,
                                    .openedBoxes = (floor - 1) / floorsABox,
                                    .resets = tower.resets,
                                    .day = tower.day};
                           return "ok";
                       }};

}  // namespace
