/*
 * Shows the players suggested by the server and asks them all for friendship with one button. The
 * list is drawn once, in the constructor, and does not follow later changes, so the store has to
 * hold the suggestions before the page is created.
 */
#include "social/friends/NewOneKeyApplyLayer.h"

#include "msg/KqMOneKeyMakeFriend.pb.h"
#include "social/FriendManager.h"
#include "social/friends/PersonRow.h"

using namespace engine;

NewOneKeyApplyLayer::NewOneKeyApplyLayer()
    : FriendPage("NewOneKeyApplyLayer", "ui/NewVersionUI/NewFriendLayer_OnekeyAsk.json"),
      list_(widget<ScrollView>("ScrollView_RoleList"), "ui/NewVersionUI/NewFriendLayer_ReqInfoItem.json") {
    onClick("Button_OneKeyAsk", &NewOneKeyApplyLayer::onBtnOneKeyApply);
    setUsable(root(), "Button_OneKeyAsk", !FriendManager::getFriendManager()->getOneKeyApplyList().empty());
    list_.show(
        FriendManager::getFriendManager()->getOneKeyApplyList(),
        [](const VSimpleRole& role) { return "roleid" + itostr(role.id()); },
        [](Widget* row, const VSimpleRole& role) {
            // The layout is shared with the list of requests, where rows can be chosen. Here they
            // cannot, so touch and the selection mark are switched off.
            row->setTouchEnabled(false);
            engine::setVisible(row, "ImageView_Selected", false);
            showPerson(row, role);
        });
}

void NewOneKeyApplyLayer::onBtnOneKeyApply() {
    GameApi::playEffect(Sound::click);
    ReqOneKeyFriendAdd request;
    // The ids are read from the store at the time of the tap, not from the rows.
    for (const VSimpleRole& role : FriendManager::getFriendManager()->getOneKeyApplyList()) {
        request.add_roleid(role.id());
    }
    GameApi::SendMsg(request);
}
