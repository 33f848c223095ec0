/*
 * Sends a request for friendship from the two input fields, by name through FriendManager or by
 * role id as a message built here. The answers arrive in the handlers for friend messages, so this
 * page shows only the errors it can find in the input itself.
 */
#include "social/friends/NewAddFriendLayer.h"

#include "data/Cells.h"
#include "engine/base/Log.h"
#include "engine/ui/EditBox.h"
#include "msg/KqMFriendAdd.pb.h"
#include "social/FriendManager.h"

using namespace engine;

NewAddFriendLayer::NewAddFriendLayer()
    : FriendPage("NewAddFriendLayer", "ui/NewVersionUI/NewFriendLayer_AddFriend.json") {
    constexpr int namePlaceholder = 1364, idPlaceholder = 1365;
    if (auto name = widget<EditBox>("TextField_InputName")) {
        name->setPlaceholder(GameApi::GetString(namePlaceholder));
    }
    if (auto id = widget<EditBox>("TextField_InputId")) id->setPlaceholder(GameApi::GetString(idPlaceholder));
    onClick("Button_Confirm", &NewAddFriendLayer::onBtnAddFriendConfirm);
    onClick("Button_Cancel", &NewAddFriendLayer::onBtnClose);
}

void NewAddFriendLayer::onBtnAddFriendConfirm() {
    constexpr int nothingEntered = 1366, noSuchPlayer = 410;
    GameApi::playEffect(Sound::click);
    const std::string name = text(root(), "TextField_InputName");
    ReqFriendAddByIdMsg request;
    // A name takes precedence: when both fields are filled, the id is ignored.
    if (!name.empty()) {
        FriendManager::getFriendManager()->sendFriendReqByName(name);
    } else if (int id; cells::readNumber(text(root(), "TextField_InputId"), id)) {
        request.set_roleid(id);
        GameApi::SendMsg(request);
    } else if (!text(root(), "TextField_InputId").empty()) {
        return GameApi::SendError(noSuchPlayer);  // no id is that large
    } else {
        LOG_INFO("No Input");
        return GameApi::SendError(nothingEntered);
    }
    // Reached only when a request went out; the error branches return earlier and leave the input
    // to be corrected.
    setText("TextField_InputName", "");
    setText("TextField_InputId", "");
}
