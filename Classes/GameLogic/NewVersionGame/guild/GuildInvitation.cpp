/*
 * Shows who invites the player into which guild and sends his answer. The base class fills in the
 * text and sends the request, and two popups build on it: one gets names and guild id when it is
 * made, the other is made empty and has them set afterwards. Either way guildId_ must be set
 * before a button is pressed, since the answer carries it.
 */
#include "guild/GuildInvitation.h"

#include "core/widgets/Line.h"
#include "engine/base/Log.h"
#include "guild/joining/NewViewGuildLayer.h"
#include "msg/KqMGuildInvit.pb.h"

using namespace engine;

GuildInvitation::GuildInvitation(std::string registeredName) : GuildPopup(std::move(registeredName)) {
    load("ui/NewVersionUI/NewInviteGuild.json");
    popUp();
}

void GuildInvitation::showInviteMsg(const std::string& inviter, const std::string& guild) {
    setLine(root(), "Label_0", inviter);
    setLine(root(), "Label_2", guild);
    // The labels are placed only after both names are in, because their widths depend on the text.
    setInMiddle(root(), {"Label_0", "Label_1", "Label_2", "Label_3"}, 8);
}

void GuildInvitation::answer(bool agreed) {
    ReqProcessGuildInviteMsg request;
    request.set_guildid(guildId_);
    request.set_isagree(agreed ? ReqProcessGuildInviteMsg::AGREE : ReqProcessGuildInviteMsg::REFUSE);
    GameApi::SendMsg(request);
    // The popup closes without waiting for the server, so a refusal of this request cannot be
    // shown here.
    close();
}

// ---- From the list

NewInviteMsg::NewInviteMsg(const std::string& inviter, const std::string& guild, int guildId)
    : GuildInvitation("NewInviteMsg") {
    guildId_ = guildId;
    showInviteMsg(inviter, guild);
    onClick("Button_Join", &NewInviteMsg::onBtnJoin);
    onClick("Button_Refuse", &NewInviteMsg::onBtnRefuse);
    onClick("Button_Close", &NewInviteMsg::onBtnClose);
}

void NewInviteMsg::onBtnRefuse() {
    answer(false);
    // The list drops the guild at once, not on a reply. It may have been closed meanwhile, hence
    // the check. Joining leaves the list as it is.
    auto guilds = findScreen<NewViewGuildLayer>();
    if (guilds) guilds->removeOneAndRefresh(guildId_);
}

// ---- From the rankings

NewBillBoardInviteInfoLayer::NewBillBoardInviteInfoLayer() : GuildInvitation("NewBillBoardInviteInfoLayer") {
    LOG_DEBUG("NewBillBoardInviteInfoLayer::NewBillBoardInviteInfoLayer");
    LOG_DEBUG("NewBillBoardInviteInfoLayer::BindData");
    LOG_DEBUG("NewBillBoardInviteInfoLayer::BindEvent");
    onClick("Button_Join", &NewBillBoardInviteInfoLayer::OnAgree);
    onClick("Button_Refuse", &NewBillBoardInviteInfoLayer::OnRefuse);
    onClick("Button_Close", &NewBillBoardInviteInfoLayer::onClose);
}

void NewBillBoardInviteInfoLayer::changeValueAtPopLayer(const std::string& playerName,
                                                        const std::string& guildName) {
    LOG_DEBUG("NewBillBoardInviteInfoLayer::changeValueAtPopLayer");
    // Sets the names alone; the id comes separately through receiveGuildId, and until then it is
    // 0.
    showInviteMsg(playerName, guildName);
}

void NewBillBoardInviteInfoLayer::OnAgree() {
    LOG_DEBUG("NewBillBoardInviteInfoLayer::OnAgree");
    answer(true);
}
void NewBillBoardInviteInfoLayer::OnRefuse() {
    LOG_DEBUG("NewBillBoardInviteInfoLayer::OnRefuse");
    answer(false);
}
void NewBillBoardInviteInfoLayer::onClose() {
    LOG_DEBUG("NewBillBoardInviteInfoLayer::onClose");
    onBtnClose();
}
