// The lineup before a battle: the saved one, generals that friends lend, its strength, saving it.
#include <algorithm>
#include <set>

#include "Army.h"
#include "Feature.h"
#include "Friends.h"
#include "msg/KqMDragGeneral.pb.h"
#include "msg/KqMGetFriendHelpGen.pb.h"
#include "msg/KqMGetTotalCombatPower.pb.h"
#include "msg/KqMReinforcement.pb.h"
#include "msg/KqMShowGenPos.pb.h"
#include "People.h"
#include "Wounds.h"

namespace {

// Shows, weighs and saves the generals chosen for each type of battle, including one that a friend
// may lend. A lineup sent by the player passes through judge before save replaces the stored one.
// The tower has further conditions, which canClimb applies both when a lineup is shown and when it
// is saved, so a general who has since lost his soldiers there disappears from view.
constexpr int reinforcementOrder = 50020;  // the item that calls help into a battle

VGenCombatPower power(const VGenInfo& general) {
    VGenCombatPower result;
    result.set_genid(general.genid());
    result.set_combatpower(Player::strength(general));
    result.set_cursoldiernum(general.soldiernum());
    result.set_totalsoldiernum(general.soldiernumtotal());
    return result;
}

// The tower is for the experienced, and for those who still have soldiers there.
RespDragGeneralMsg::Status canClimb(Player& player, const VGeneralPos& place) {
    using Reply = RespDragGeneralMsg;
    const VGenInfo* own = player.general(place.genid());
    if (!own) return Reply::SUCC;  // lent
    // A copy, so that the tower's wounds are applied for this test without changing the player's
    // own general.
    VGenInfo general = *own;
    player.part<server::Wounds>().apply(general);
    if (general.soldiernum() <= 0) return Reply::FAILED_GEN_DEAD;
    const bool isExperienced = general.level() >= server::setting("ExquisiteTower_battle_level");
    return isExperienced ? Reply::SUCC : Reply::FAILED_TOWER_GEN_LEVEL_LIMIT;
}

void show(Player& player, const ReqShowGeneralPosMsg& request, RespShowGeneralPosMsg& reply) {
    const bool isTower = request.type() == ShowGenPosType_Tower;
    for (const VGeneralPos& place : player.formation(request.type())) {
        // Only the reply leaves the general out; the saved formation stays as it was.
        if (isTower && canClimb(player, place) != RespDragGeneralMsg::SUCC) continue;
        *reply.add_genposlist() = place;
    }
    // Taken by value on purpose: with a reference, the wounds would be written into the stored
    // generals.
    for (auto [id, general] : player.generals) {
        if (isTower) player.part<server::Wounds>().apply(general);
        *reply.add_gencombatpowerlist() = power(general);
    }
}

void lend(Player& player, const ReqGetFriendHelpGenMsg& request, RespGetFriendHelpGenMsg& reply) {
    reply.set_type(request.type());
    for (int id : player.part<server::Friends>().friends) {
        VGenInfo general = server::lentGeneral(id);
        FriendGenInfo& offer = *reply.add_friendgeninfolist();
        offer.set_ownerroleid(id);
        *offer.mutable_vsimplegen() = Player::simple(general);
        *offer.mutable_gencombatpower() = power(general);
    }
}

void weigh(Player& player, const ReqGetTotalCombatPowerMsg& request, RespGetTotalCombatPowerMsg& reply) {
    reply.set_type(request.type());
    // Weighs the positions in the request, so a lineup can be compared before it is saved.
    reply.set_totalcombatpower(server::strengthOf(player, request.generalpos()));
}

RespDragGeneralMsg::Status judge(Player& player, const ReqDragGeneralMsg& request) {
    using Reply = RespDragGeneralMsg;
    std::set<int> places, generals;
    int own = 0, lent = 0;
    for (const VGeneralPos& place : request.genposlist()) {
        if (place.genid() == 0) continue;
        // An owner of 0 means the player, just like the player's own id.
        bool isOwn = place.ownerroleid() == 0 || place.ownerroleid() == player.role.id();
        if (isOwn && !player.generals.contains(place.genid())) return Reply::UID_ERROR;
        // A lent general must be the very one that this friend lends at present.
        if (!isOwn && server::lentGeneral(place.ownerroleid()).genid() != place.genid())
            return Reply::UID_ERROR;
        const auto climbs = request.type() == ShowGenPosType_Tower ? canClimb(player, place) : Reply::SUCC;
        if (climbs != Reply::SUCC) return climbs;
        (isOwn ? own : lent)++;
        if (!places.insert(place.pos()).second) return Reply::REPEAT_ERROR;
        // Which answer a clash gets depends on the order of the list: it names the lent general
        // only if that one comes after the player's own.
        if (!generals.insert(place.genid()).second)
            return isOwn ? Reply::REPEAT_ERROR : Reply::FRIEND_HELP_GEN_REPEAT_ERR;
    }
    if (own == 0) return Reply::NEED_ONE_ERR;
    if (lent > 1) return Reply::FRIEND_HELP_COUNT_RRR;
    // The lent general takes up a place too: with four places open, four own and one lent are
    // refused.
    if (own + lent > player.openPlaces) return Reply::NOT_OPEN;
    return Reply::SUCC;
}

void save(Player& player, const ReqDragGeneralMsg& request, RespDragGeneralMsg& reply) {
    reply.set_type(request.type());
    reply.set_status(judge(player, request));
    // A refused lineup returns before the clear below, so the saved one survives.
    if (reply.status() != RespDragGeneralMsg::SUCC) return;
    auto& formation = player.formations[request.type()];
    formation.clear();
    // Empty places are dropped, so the saved formation lists only places with a general.
    std::ranges::copy_if(request.genposlist(), std::back_inserter(formation),
                         [](const VGeneralPos& place) { return place.genid() != 0; });
}

void reinforce(Player& player, const ReqReinforcementMsg&, RespReinforcementMsg& reply) {
    // Taking the item is both the test and the payment.
    bool called = player.takeItem(reinforcementOrder, 1);
    reply.set_status(called ? RespReinforcementMsg::REINFORCEMENT_SUCC
                            : RespReinforcementMsg::REINFORCEMENT_FAILD_TOOLNOTENOUGH);
}

const Answers answers{show, lend, weigh, save, reinforce};

}  // namespace
