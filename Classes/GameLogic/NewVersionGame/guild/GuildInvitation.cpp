#include "GameLogic/NewVersionGame/guild/GuildInvitation.h"

#include "GameLogic/NewVersionGame/guild/joining/NewViewGuildLayer.h"
#include "msg/KqMGuildInvit.pb.h"

using namespace engine;

GuildInvitation::GuildInvitation(std::string registeredName, const std::string& inviter,
                                 const std::string& guild, int guildId)
    : GuildPopup(std::move(registeredName)), guildId_(guildId) {
    load("ui/NewVersionUI/NewInviteGuild.json");
    showInviteMsg(inviter, guild);
    onClick("Button_Join", &GuildInvitation::onBtnJoin);
    onClick("Button_Refuse", &GuildInvitation::onBtnRefuse);
    onClick("Button_Close", &GuildInvitation::onBtnClose);
    popUp();
}

// One sentence of four labels, in the middle.
void GuildInvitation::showInviteMsg(const std::string& inviter, const std::string& guild) {
    setText("Label_0", inviter);
    setText("Label_2", guild);
    constexpr float gap = 8;
    float width = -gap;
    for (int part = 0; part < 4; ++part) {
        Widget* label = widget("Label_" + itostr(part));
        if (!label) return;
        if (label->size().width == 0) continue;
        label->setPosition(width + gap, label->position().y);
        width += gap + label->size().width;
    }
    if (Widget* sentence = widget("Panel_Text")) {
        sentence->setPosition((root()->size().width - width) / 2, sentence->position().y);
    }
}

void GuildInvitation::answer(bool agreed) {
    ReqProcessGuildInviteMsg request;
    request.set_guildid(guildId_);
    request.set_isagree(agreed ? ReqProcessGuildInviteMsg::AGREE : ReqProcessGuildInviteMsg::REFUSE);
    GameApi::SendMsg("ReqProcessGuildInviteMsg", &request);
    close();
}

void NewInviteMsg::answer(bool agreed) {
    GuildInvitation::answer(agreed);
    auto guilds = findScreen<NewViewGuildLayer>("NewViewGuildLayer");
    if (guilds && !agreed) guilds->removeOneAndRefresh(guildId_);
}
