/*
 * Stores friends, requests, suggestions and energy gifts, and sends the requests about them to the
 * server. Sending leaves the lists as they are, except that askForAllFriends empties the friends
 * first; the lists change when other code calls the methods for it. Each such change raises one
 * shared counter, by which a screen can tell that it must draw again, though not what has changed.
 */
#include "social/FriendManager.h"

#include <algorithm>
#include <optional>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "msg/KqMFriendAdd.pb.h"
#include "msg/KqMFriendAgree.pb.h"
#include "msg/KqMFriendDel.pb.h"
#include "msg/KqMFriendGiveGrain.pb.h"
#include "msg/KqMFriendRefuse.pb.h"
#include "vo/KqVApplyFriend.pb.h"
#include "vo/KqVGrain.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleRole.pb.h"

// Defined here so that the header can do with forward declarations of the message classes. Friends
// are held twice, in order and by id, so adding, deleting and clearing must touch both.
struct FriendManager::Lists {
    std::vector<VRole> friends;
    std::map<int, VRole> friendsById;
    std::vector<std::pair<int, VApplyFriend>> requests;
    std::optional<VApplyFriend> accepted;  // awaits the server's answer
    std::vector<VSimpleRole> suggestions;
    std::vector<VGrain> gifts;
};

namespace {

// Command ids of the requests, which go without the table of commands.
enum Command {
    ADD_BY_NAME = 129,
    AGREE = 131,
    REMOVE = 132,
    VIEW = 133,
    REFUSE = 137,
    GIVE_GIFT = 142,
    TAKE_GIFT = 143,
    VIEW_GIFTS = 144,
    TAKE_ALL_GIFTS = 145,
};

}  // namespace

FriendManager::FriendManager() : lists_(std::make_unique<Lists>()) {}
// Must stand after Lists is complete, since the unique_ptr in the header can't delete an
// incomplete type.
FriendManager::~FriendManager() = default;

FriendManager* FriendManager::getFriendManager() {
    static auto store = new FriendManager;  // outlives every static
    return store;
}

// ---- Friends

const std::vector<VRole>& FriendManager::getFriendOrderedList() const { return lists_->friends; }
const std::map<int, VRole>& FriendManager::getFriendFindList() const { return lists_->friendsById; }

void FriendManager::addToFriendList(const VRole& role) {
    lists_->friends.push_back(role);
    lists_->friendsById[role.id()] = role;
    ++changes_;
}

// An id that isn't in the list removes nothing, but the counter still grows.
void FriendManager::deleteOneFromFriendList(int roleId) {
    lists_->friendsById.erase(roleId);
    auto listed = std::ranges::find(lists_->friends, roleId, &VRole::id);
    if (listed != lists_->friends.end()) lists_->friends.erase(listed);
    ++changes_;
}

void FriendManager::clearFriends() {
    lists_->friends.clear();
    lists_->friendsById.clear();
    // Clearing also ends the wait for a list, so askForAllFriends must raise the flag after this
    // call, not before.
    listUnderWay_ = false;
    ++changes_;
}

void FriendManager::askForAllFriends() {
    clearFriends();
    listUnderWay_ = true;
    sendFriendViewReq();
}

void FriendManager::setGaveFriend(int roleId) {
    for (VRole& role : lists_->friends) {
        if (role.id() == roleId) role.set_isgavefriend(true);
    }
    ++changes_;
}

// The limit is the general one plus what the VIP level adds: 50 and 10 would give 60. A level
// without a row in the table adds nothing.
void FriendManager::updateMaxFriendNum() {
    CLoadXml* tables = CLoadXml::GetXml();
    int max = strtoi(tables->GetGlobalVariablesConfigt("friend_count_limit"));
    const VIP_Level* vip = tables->GetVipLevel(GamePlayer::GetPlayer()->GetRole()->viplevel());
    if (vip) max += vip->data6;
    // getMaxFriendNum comes through here on every read. If the counter grew each time, reading the
    // limit would itself look like a change to whoever watches.
    if (max == maxFriends_) return;
    maxFriends_ = max;
    ++changes_;
}

int FriendManager::getMaxFriendNum() {
    updateMaxFriendNum();
    return maxFriends_;
}

// ---- Requests

const std::vector<std::pair<int, VApplyFriend>>& FriendManager::getApplyList() const {
    return lists_->requests;
}

void FriendManager::addToApplyList(const VApplyFriend& request) {
    lists_->requests.emplace_back(request.sendroleid(), request);
    ++changes_;
}

// Removes all requests of this role, as one role may have several.
void FriendManager::deleteOneFromApplyList(int roleId) {
    std::erase_if(lists_->requests, [=](const auto& request) { return request.first == roleId; });
    ++changes_;
}

// The exchange empties accepted, so a second call can't add the same request again.
void FriendManager::keepAccepted() {
    if (auto request = std::exchange(lists_->accepted, {})) addToApplyList(*request);
}

void FriendManager::clearApplyList() {
    lists_->requests.clear();
    // Otherwise a later keepAccepted would bring a request from the old list into the new one.
    lists_->accepted.reset();
    ++changes_;
}

// ---- Suggestions

const std::vector<VSimpleRole>& FriendManager::getOneKeyApplyList() const { return lists_->suggestions; }

void FriendManager::setOneKeyApplyList(std::vector<VSimpleRole> roles) {
    lists_->suggestions = std::move(roles);
    ++changes_;
}

// ---- Energy

const std::vector<VGrain>& FriendManager::getStrengthList() const { return lists_->gifts; }

void FriendManager::addToStrengthList(const VGrain& gift) {
    lists_->gifts.push_back(gift);
    ++changes_;
}

// "12x345" removes the gifts that role 12 sent at time 345. A key with fewer than two parts, or
// with a part that isn't a number, changes nothing.
void FriendManager::delOneFromStrengthList(std::string_view key) {
    auto parts = cells::split(key, 'x');
    int roleId, time;
    if (parts.size() < 2 || !cells::readNumber(parts[0], roleId) || !cells::readNumber(parts[1], time))
        return;
    std::erase_if(lists_->gifts, [=](const VGrain& gift) {
        return gift.rolefriednid() == roleId && gift.gavetime() == time;
    });
    ++changes_;
}

void FriendManager::clearStengthList() {
    lists_->gifts.clear();
    ++changes_;
}

void FriendManager::setstrengthTime(int gifts) {
    giftsLeft_ = gifts;
    ++changes_;
}

void FriendManager::setLeftRecvTime(int gifts) {
    giftsLeftAtServer_ = gifts;
    ++changes_;
}

// ---- Requests to the server

void FriendManager::sendFriendReqByName(const std::string& name) {
    ReqFriendAddByNameMsg request;
    request.set_name(name);
    GameApi::SendMsg(ADD_BY_NAME, &request);
    LOG_INFO("OK, I've sent a add friend infomation to server");
}

void FriendManager::sendFriendReqAgree(int roleId) {
    // Keeps a copy, since the request may be deleted from the list before keepAccepted needs it.
    // The loop runs to the end, so of several requests by one role the newest is kept.
    for (const auto& [applicant, request] : lists_->requests) {
        if (applicant == roleId) lists_->accepted = request;
    }
    ReqFriendAgreeMsg request;
    request.set_appleyroleid(roleId);
    GameApi::SendMsg(AGREE, &request);
}

void FriendManager::sendFriendReqRefuse(int roleId) {
    ReqFriendRefuseMsg request;
    request.set_appleyroleid(roleId);
    GameApi::SendMsg(REFUSE, &request);
}

void FriendManager::sendDelFriendReq(int roleId) {
    // A call made while an answer is awaited is dropped, not queued.
    if (MessageUtil::getInstance()->awaits(REMOVE)) return;
    ReqFriendDelMsg request;
    request.set_friendroleid(roleId);
    GameApi::SendMsg(REMOVE, &request);
}

void FriendManager::sendFriendViewReq() { GameApi::SendMsg(VIEW); }

void FriendManager::sendGiveStrengthReq(int roleId) {
    ReqGiveGrainMsg request;
    request.set_friendid(roleId);
    GameApi::SendMsg(GIVE_GIFT, &request);
}

void FriendManager::sendGetStrengthFromOneReq(const std::string& key) {
    // Dropped while an earlier one waits, because the handler of the reply finds the gift through
    // the request that was sent.
    if (MessageUtil::getInstance()->awaits(TAKE_GIFT)) return;
    ReqReceiveGrainMsg request;
    request.set_friend_(key);
    GameApi::SendMsg(TAKE_GIFT, &request);
}

void FriendManager::sendGetAllStrengthReq() { GameApi::SendMsg(TAKE_ALL_GIFTS); }
void FriendManager::sendViewStrengthReq() { GameApi::SendMsg(VIEW_GIFTS); }
