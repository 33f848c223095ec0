/*
 * Takes a name for a new guild beside the entry popup and sends it to the server. It closes at
 * once; the answer goes to RoleGuildCreateCmd.
 */
#include "guild/home/NewCreateGuildLayer.h"

#include "engine/base/Log.h"
#include "guild/home/NewGuildEntryNoGuildLayer.h"
#include "msg/kqMGuildCreate.pb.h"

using namespace engine;

NewCreateGuildLayer::NewCreateGuildLayer() : GuildPopup("NewCreateGuildLayer") {
    constexpr float besideEntry = 290;
    Widget* form = load("ui/NewVersionUI/NewGuildLayer_CreateGuild.json");
    form->setPosition(form->position() + Vec2{besideEntry, 0});
    onClick("Button_Confirm", &NewCreateGuildLayer::onBtnConfirm);
    onClick("Button_Close", &NewCreateGuildLayer::onBtnClose);
}

void NewCreateGuildLayer::onBtnConfirm() {
    constexpr int forbiddenWord = 811;
    GameApi::playEffect(Sound::click);
    const std::string name = text(root(), "EditBox_Name");
    // Returns before anything is sent and leaves the form open, so the player can try another
    // name.
    if (GameApi::CheckDirtyWordForBool(name)) return GameApi::SendError(forbiddenWord);
    LOG_DEBUG("-----create confirm---------");
    LOG_DEBUG("-----------------%s---", name.c_str());
    ReqCreateGuildMsg request;
    request.set_name(name);
    GameApi::SendMsg(request);
    removeFromParent();
}

void NewCreateGuildLayer::closed() {
    auto entry = findScreen<NewGuildEntryNoGuildLayer>();
    // The entry is told that the form no longer needs room beside it, unless it is closing itself.
    if (entry && !entry->isClosing()) entry->makeRoom(false);
    GuildPopup::closed();
}
