// Friends: the list, requests in both directions, and the grain that friends give each other.
#include "Friends.h"

#include "data/ShopRows.h"
#include "Feature.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMFriendAdd.pb.h"
#include "msg/KqMFriendAgree.pb.h"
#include "msg/KqMFriendDel.pb.h"
#include "msg/KqMFriendGiveGrain.pb.h"
#include "msg/KqMFriendRefuse.pb.h"
#include "msg/KqMFriendView.pb.h"
#include "msg/KqMOneKeyMakeFriend.pb.h"
#include "msg/KqMPushFriendPassOrRefuse.pb.h"
#include "msg/KqMReLogin.pb.h"
#include "msg/KqMRole.pb.h"
#include "People.h"

namespace {

using server::Friends;

// Keeps the player's friends and applicants and the grain that goes between friends. The Friends
// part holds only ids; names and levels are fetched from server::person when a message is built.
// The Grain part belongs to one day and is reached through grain, which renews it on the first use
// of another day, and grain that is taken turns into energy. Both lists go out with entering and
// with coming back.
constexpr int grainEnergy = 5;

// The two containers run in opposite directions: waiting is what the player may take, given is
// whom he has already served. All of it is dropped together when the day changes.
struct Grain {
    std::map<std::string, VGrain> waiting;  // by giver and time
    std::set<int> given;                    // to whom, today
    int takesLeft = 10, day = 0;
};

// A gift of friend 7 at time 1000 has the key 7_1000. take looks gifts up by the text in the
// request, so the form must stay the one the game sends.
std::string keyOf(const VGrain& gift) {
    return std::to_string(gift.rolefriednid()) + "_" + std::to_string(gift.gavetime());
}

Grain& grain(Player& player) {
    Grain& state = player.part<Grain>();
    // Returns the stored state and not a copy, so what callers change in it lasts for the day.
    if (state.day == server::today()) return state;
    // Gifts left over from another day are lost, and the ten takes are back.
    state = {{}, {}, 10, server::today()};
    // Filled once a day from the friends of that moment; a friend made later brings a gift only at
    // the next renewal.
    for (int id : player.part<Friends>().friends) {
        const VRole* giver = server::person(id);
        VGrain gift;
        gift.set_rolefriednid(id);
        gift.set_rolefriendname(giver->name());
        // Sets the gifts apart in time: that of friend 7 appears seven minutes old.
        gift.set_gavetime(static_cast<int>(server::now()) - 60 * id);
        gift.set_viplevel(giver->viplevel());
        state.waiting[keyOf(gift)] = gift;
    }
    return state;
}

VRole friendRole(Player& player, int id) {
    // A copy, because the flag set next concerns this player's gift and must not end up in the
    // shared person.
    VRole role = *server::person(id);
    role.set_isgavefriend(grain(player).given.contains(id));
    return role;
}

VApplyFriend application(int id) {
    const VRole* role = server::person(id);
    VApplyFriend result;
    result.set_sendroleid(id);
    result.set_name(role->name());
    // Worked out anew for each message, so an application appears one hour old whenever it is
    // sent.
    result.set_time(static_cast<int64_t>(server::now()) - 3600);
    result.set_level(role->level());
    result.set_viplevel(role->viplevel());
    result.set_isonline(role->isonline());
    return result;
}

bool isFull(Player& player) {
    const VIP_Level* vip = server::tables().GetVipLevel(player.role.viplevel());
    // With a setting of 30 and a VIP bonus of 10 the limit is 40, and the fortieth friend fills
    // the list. A VIP level without a row adds nothing.
    size_t limit = static_cast<size_t>(server::setting("friend_count_limit") + (vip ? vip->data6 : 0));
    // Not a test for equality, since a lowered VIP level can leave more friends than the limit.
    return player.part<Friends>().friends.size() >= limit;
}

void view(Player& player, const ReqFriendViewMsg&, RespFriendViewMsg& reply) {
    for (int id : player.part<Friends>().friends) *reply.add_rolelist() = friendRole(player, id);
}

// Whoever is asked agrees at once.
void invite(Player& player, int id) {
    player.part<Friends>().friends.insert(id);
    // The new friend's data travel in this push; the replies to the adding requests carry only a
    // status.
    RespPushFriendPassOrRefuseMsg answer;
    answer.set_status(RespPushFriendPassOrRefuseMsg::SUCC_PASS);
    *answer.mutable_friendroleinfo() = friendRole(player, id);
    server::push(answer);
}

// The two replies name these two statuses differently, so the caller passes them in; the other two
// are spelled alike in both. An existing friend is reported as such even when the list is full.
template <class Reply>
typename Reply::Status judge(Player& player, const VRole* role, typename Reply::Status isFriend,
                             typename Reply::Status unknown) {
    if (!role) return unknown;
    if (player.part<Friends>().friends.contains(role->id())) return isFriend;
    return isFull(player) ? Reply::YOUR_COUNT_LIMIT_ERR : Reply::SUCC;
}

void addById(Player& player, const ReqFriendAddByIdMsg& request, RespFriendAddByIdMsg& reply) {
    using Reply = RespFriendAddByIdMsg;
    if (request.roleid() == player.role.id()) return reply.set_status(Reply::IS_SELF_ERR);
    reply.set_status(
        judge<Reply>(player, server::person(request.roleid()), Reply::IS_YOUR_FRIEND, Reply::NOT_FOUNT));
    // Reads back what judge decided, so the friend is added only on success.
    if (reply.status() == Reply::SUCC) invite(player, request.roleid());
}

void addByName(Player& player, const ReqFriendAddByNameMsg& request, RespFriendAddByNameMsg& reply) {
    using Reply = RespFriendAddByNameMsg;
    if (request.name().empty()) return reply.set_status(Reply::NAME_EMPTY_ERR);
    if (request.name() == player.role.name()) return reply.set_status(Reply::IS_SELF_ERR);
    const VRole* role = server::personCalled(request.name());
    reply.set_status(judge<Reply>(player, role, Reply::IS_YOUR_FRIEND_ERR, Reply::NOT_FOUNT_ERR));
    // SUCC implies that role is not null, because judge answers unknown for a null one.
    if (reply.status() == Reply::SUCC) invite(player, role->id());
}

void agree(Player& player, const ReqFriendAgreeMsg& request, RespFriendAgreeMsg& reply) {
    int id = request.appleyroleid();
    // Asked before the erase, so a full list leaves the application in place and it can be
    // accepted later.
    if (isFull(player)) return reply.set_status(RespFriendAgreeMsg::YOUR_COUNT_LIMIT_ERR);
    // erase returns the number removed; 0 means that nobody with this id has applied.
    if (!player.part<Friends>().applicants.erase(id)) return reply.set_status(RespFriendAgreeMsg::NOT_APLLAY);
    player.part<Friends>().friends.insert(id);
    *reply.mutable_friendrole() = friendRole(player, id);
}

void refuse(Player& player, const ReqFriendRefuseMsg& request, RespFriendRefuseMsg& reply) {
    bool known = player.part<Friends>().applicants.erase(request.appleyroleid()) > 0;
    reply.set_status(known ? RespFriendRefuseMsg::SUCC : RespFriendRefuseMsg::NOT_APLLAY);
}

void remove(Player& player, const ReqFriendDelMsg& request, RespFriendDelMsg& reply) {
    // The grain is left alone: a gift already waiting can still be taken, and a friend who is
    // added again on the same day still counts as served.
    bool known = player.part<Friends>().friends.erase(request.friendroleid()) > 0;
    reply.set_status(known ? RespFriendDelMsg::SUCC : RespFriendDelMsg::NOT_EXIST_ERR);
}

void propose(Player& player, const ReqOneKeyMakeFriendInfo&, RespOneKeyMakeFriendInfo& reply) {
    if (isFull(player)) return reply.set_status(RespOneKeyMakeFriendInfo::FAILED_YOUR_FRIEND_FULL);
    for (const VRole& role : server::people()) {
        bool known = player.part<Friends>().friends.contains(role.id());
        // Offers the first five people who are not friends yet, in the order of the list.
        if (!known && reply.vsimplerole_size() < 5) *reply.add_vsimplerole() = server::inShort(role);
    }
}

void addMany(Player& player, const ReqOneKeyFriendAdd& request, RespOneKeyFriendAdd& reply) {
    bool any = false;
    for (int id : request.roleid()) {
        if (!server::person(id) || player.part<Friends>().friends.contains(id)) continue;
        // Asked anew for each id, since each invitation lengthens the list. Those invited before
        // the limit was met stay friends, though the status then reports the full list.
        if (isFull(player)) return reply.set_status(RespOneKeyFriendAdd::FAILED_YOUR_FRIEND_FULL);
        invite(player, id);
        any = true;
    }
    reply.set_status(any ? RespOneKeyFriendAdd::SUCC : RespOneKeyFriendAdd::FAILED_NO_FRIEND_CAN_ADD);
}

void info(Player& player, const ReqRoleInfoMsg& request, RespRoleInfoMsg& reply) {
    const VRole* role = server::person(request.roleid());
    *reply.mutable_role() = role ? *role : player.role;
    reply.set_guildname("");
    reply.set_guildid(0);
    reply.set_ismyfriend(player.part<Friends>().friends.contains(request.roleid()));
}

// ---- Grain

void showGrain(Player& player, const ReqOpenGaveGrainMsg&, RespOpenGaveGrainMsg& reply) {
    for (const auto& [key, gift] : grain(player).waiting) *reply.add_grainlist() = gift;
    reply.set_surreceivetimes(grain(player).takesLeft);
}

void give(Player& player, const ReqGiveGrainMsg& request, RespGiveGrainMsg& reply) {
    if (!player.part<Friends>().friends.contains(request.friendid())) {
        return reply.set_status(RespGiveGrainMsg::GIVE_GRAIN_FAILED_NOTFRIEND);
    }
    // insert reports whether the id is new, which makes the set itself the rule of one gift per
    // friend and day.
    bool first = grain(player).given.insert(request.friendid()).second;
    reply.set_status(first ? RespGiveGrainMsg::GIVE_GRAIN_SUCC : RespGiveGrainMsg::GIVE_GRAIN_FAILED_GAVE);
}

void take(Player& player, const ReqReceiveGrainMsg& request, RespReceiveGrainMsg& reply) {
    using Reply = RespReceiveGrainMsg;
    Grain& state = grain(player);
    reply.set_recfriendid(request.friend_());
    // The takes are tested before the erase, so a gift is not used up when no take is left to
    // credit it.
    if (state.takesLeft == 0) {
        reply.set_status(Reply::RECEIVE_GRAIN_FAILED_RECEIVE_FULLTIME);
    } else if (!state.waiting.erase(request.friend_())) {
        reply.set_status(Reply::RECEIVE_GRAIN_FAILED_NOGAVE);
    } else {
        state.takesLeft--;
        player.role.set_energy(player.role.energy() + grainEnergy);
        reply.set_status(Reply::RECEIVE_GRAIN_SUCC);
    }
    // Filled for refusals as well, so the game gets the current figures either way.
    reply.set_energyvar(player.role.energy());
    reply.set_surreceivetimes(state.takesLeft);
}

void takeAll(Player& player, const ReqReceiveAllGrainMsg&, RespReceiveAllGrainMsg& reply) {
    using Reply = RespReceiveAllGrainMsg;
    Grain& state = grain(player);
    int taken = 0;
    // Ends with whichever runs out first. Ten takes and twelve gifts give ten taken, 50 energy and
    // two gifts left over.
    for (; state.takesLeft > 0 && !state.waiting.empty(); --state.takesLeft, ++taken) {
        state.waiting.erase(state.waiting.begin());
    }
    player.role.set_energy(player.role.energy() + taken * grainEnergy);
    // If nothing was taken, takesLeft tells why; when takes and gifts are both at an end, the
    // missing takes are reported.
    reply.set_status(taken > 0              ? Reply::RECEIVE_GRAIN_ALL_SUCC
                     : state.takesLeft == 0 ? Reply::RECEIVE_GRAIN_ALL_FAILED_RECEIVE_FULLTIME
                                            : Reply::RECEIVE_GRAIN_ALL_FAILED_NOGAVE);
    reply.set_energyvar(player.role.energy());
    reply.set_addenergy(taken * grainEnergy);
    // Lists what remains after the taking, not what was taken.
    for (const auto& [key, gift] : state.waiting) *reply.add_grainlist() = gift;
    reply.set_surreceivetimes(state.takesLeft);
}

const Answers answers{view,    addById, addByName, agree, refuse, remove, propose,
                      addMany, info,    showGrain, give,  take,   takeAll};

// A template because the entering reply and the refresh data are different types with the same two
// list fields.
template <class Message>
void addFriends(Player& player, Message& message) {
    for (int id : player.part<Friends>().friends) *message.add_friendlist() = friendRole(player, id);
    for (int id : player.part<Friends>().applicants) *message.add_applyfriendlist() = application(id);
}
const Entering entering{[](Player& player, RespEnterGameMsg& reply) {
    addFriends(player, reply);
    // Goes through grain, so entering on a new day already shows the renewed number.
    reply.set_surrecvfriendenergytimes(grain(player).takesLeft);
}};
const Returning returning{[](Player& player, RefreshData& data) { addFriends(player, data); }};

}  // namespace
