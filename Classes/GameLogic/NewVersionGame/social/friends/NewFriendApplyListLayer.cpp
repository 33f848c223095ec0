/*
 * Shows the pending friend requests from FriendManager and lets the player answer one at a time.
 * The page keeps no copy of the requests: update compares the store's change count with the one
 * last drawn and rebuilds the rows when they differ. A tap on a row sets the selection, which the
 * two buttons then act on. Either answer is sent to the server, and the request is taken out of
 * the local store without waiting for a reply.
 */
#include "social/friends/NewFriendApplyListLayer.h"

#include <ranges>

#include "core/GamePlayer.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "social/FriendManager.h"
#include "social/friends/NewFriendInfoViewLayer.h"
#include "social/friends/NewFriendLayer.h"
#include "social/friends/PersonRow.h"
#include "vo/KqVApplyFriend.pb.h"

using namespace engine;

NewFriendApplyListLayer::NewFriendApplyListLayer()
    : FriendPage("NewFriendApplyListLayer", "ui/NewVersionUI/NewFriendLayer_ReqInfo.json"),
      list_(widget<ScrollView>("ScrollView_ApplyInfoList"), "ui/NewVersionUI/NewFriendLayer_ReqInfoItem.json",
            0.2f) {
    onClick("Button_Agree", &NewFriendApplyListLayer::onBtnApplyPass);
    onClick("Button_Refuse", &NewFriendApplyListLayer::onBtnApplyRefuse);
    // Starts with nothing chosen and both buttons unusable. shown_ begins at -1, so any other
    // count makes update(0) fill the list before the first frame.
    select(-1);
    update(0);
    startUpdate();
}

void NewFriendApplyListLayer::update(float) {
    FriendManager* friends = FriendManager::getFriendManager();
    if (friends->changes() == shown_) return;
    shown_ = friends->changes();
    showApplyInfoList();
}

void NewFriendApplyListLayer::closed() {
    LOG_INFO("remove NewFriendApplyListLayer----------");
    FriendPage::closed();
}

void NewFriendApplyListLayer::showApplyInfoList() {
    const auto& requests = FriendManager::getFriendManager()->getApplyList();
    setVisible("Label_Empty", requests.empty());
    list_.show(
        std::views::reverse(requests), [](const auto& request) { return "applyid" + itostr(request.first); },
        [this](Widget* row, const auto& request) {
            // The tag carries the role id, which select and onFriendItem read back from the row.
            row->setTag(request.first);
            row->onClick(this, &NewFriendApplyListLayer::onFriendItem);
            showPerson(row, request.second);
        });
    // The chosen request may have gone from the store since the last drawing. If so the selection
    // falls back to -1; if not, select marks its row again among the rebuilt ones.
    const bool isThere = std::ranges::count(requests, selected_, &std::pair<int, VApplyFriend>::first) > 0;
    select(isThere ? selected_ : -1);
}

void NewFriendApplyListLayer::select(int roleId) {
    selected_ = roleId;
    for (Widget* row : list_.rows()) engine::setVisible(row, "ImageView_Selected", row->tag() == roleId);
    setUsable(root(), "Button_Agree", roleId != -1);
    setUsable(root(), "Button_Refuse", roleId != -1);
}

void NewFriendApplyListLayer::onFriendItem(Widget* row) {
    GameApi::playEffect(Sound::opening);
    select(row->tag());
}

void NewFriendApplyListLayer::onBtnApplyPass() {
    GameApi::playEffect(Sound::click);
    if (selected_ < 0) return;
    FriendManager* friends = FriendManager::getFriendManager();
    friends->sendFriendReqAgree(selected_);
    LOG_INFO("-------------------------Apply Pass Button----------%d", selected_);
    // finish resets selected_ to -1, so sending and logging have to come before it.
    finish();
    friends->sendFriendViewReq();
}

void NewFriendApplyListLayer::onBtnApplyRefuse() {
    GameApi::playEffect(Sound::click);
    if (selected_ < 0) return;
    FriendManager::getFriendManager()->sendFriendReqRefuse(selected_);
    finish();
}

// The friends screen is replaced first and the page is then put into the one found. The other way
// round, the page would be removed along with the old screen.
void NewFriendApplyListLayer::refreshApplyAndFriendList() {
    NewFriendInfoViewLayer::refreshFriendList();
    if (auto screen = findScreen<NewFriendLayer>()) screen->updateChildNode(create());
}

void NewFriendApplyListLayer::finish() {
    FriendManager::getFriendManager()->deleteOneFromApplyList(selected_);
    select(-1);
}
