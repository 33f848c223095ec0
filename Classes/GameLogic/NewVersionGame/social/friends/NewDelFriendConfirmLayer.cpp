/*
 * Asks whether a friend should really be deleted and sends the request on confirmation. The name
 * is looked up in FriendManager by the role id, which is all the layer is given. Confirming leaves
 * the store alone, as the friend is removed there only when the answer comes.
 */
#include "social/friends/NewDelFriendConfirmLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "social/FriendManager.h"
#include "social/friends/NewFriendLayer.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

NewDelFriendConfirmLayer::NewDelFriendConfirmLayer(int roleId)
    : Screen("NewDelFriendConfirmLayer"), roleId_(roleId) {
    load("ui/NewVersionUI/NewFriendLayer_DelConfirm.json");
    onClick("Button_Confirm", &NewDelFriendConfirmLayer::onBtnConfirm);
    onClick("Button_Cancel", &NewDelFriendConfirmLayer::onBtnCancel);
    onClick("Button_Close", &NewDelFriendConfirmLayer::onBtnClose);
    showNotice();
    popUp();
}

void NewDelFriendConfirmLayer::showNotice() {
    constexpr int before = 1318, after = 1319;
    constexpr float roomForName = 360;
    const auto& friends = FriendManager::getFriendManager()->getFriendFindList();
    auto role = friends.find(roleId_);
    setText("Label_Before", GameApi::GetString(before));
    // The friend may be gone from the store already, for instance when he ended the friendship
    // himself; the name is then left empty.
    setLine(root(), "Label_Name", role == friends.end() ? "" : role->second.name(), roomForName);
    setText("Label_After", GameApi::GetString(after));
    // Has to follow the three texts, since their widths decide where the middle is.
    setInMiddle(root(), {"Label_Before", "Label_Name", "Label_After"});
}

void NewDelFriendConfirmLayer::onBtnConfirm() {
    LOG_INFO("-------------DelFriend----------%d", roleId_);
    LOG_INFO("I want to delete a friend, his id is %d", roleId_);
    GameApi::playEffect(Sound::opening);
    FriendManager::getFriendManager()->sendDelFriendReq(roleId_);
    // The friend leaves the list when the server has agreed. Its card goes, and this question with it.
    if (auto screen = findScreen<NewFriendLayer>()) screen->delOneAndRefreshFriendList();
}

void NewDelFriendConfirmLayer::onBtnCancel() {
    LOG_INFO("-------------CancelDelFriend----------%d", roleId_);
    onBtnClose();
}

void NewDelFriendConfirmLayer::onBtnClose() { dismiss(); }
