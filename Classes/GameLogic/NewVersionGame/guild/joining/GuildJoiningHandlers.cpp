// The list of guilds, applications, and invitations in both directions.
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "guild/GuildInvitation.h"
#include "guild/home/NewGuildEntryNoGuildLayer.h"
#include "guild/joining/NewViewGuildLayer.h"
#include "msg/kqMGuildApply.pb.h"
#include "msg/KqMGuildInvit.pb.h"
#include "vo/KqVGuild.pb.h"

namespace {

using namespace guildtexts;

constexpr int tryAgain = 73;

// The house of the new guild opens with the answer.
void joined(const VGuild& guild) {
    constexpr int welcome = 1367;
    GamePlayer::GetPlayer()->SetGuild(guild);
    GameApi::SendError(welcome);
    goToGuildHouse();
}

class RoleGuildShowListCmd : public HandlerOf<RespGuildShowListMsg> {
    void handle(const RespGuildShowListMsg& reply) override {
        if (!isAccepted(reply.status(), {0, 0, levelTooLow})) return;
        if (auto guilds = Town::open<NewViewGuildLayer>()) guilds->respGuildList(reply);
    }
};

class RoleGuildApplyCmd : public HandlerOf<RespGuildApplyMsg> {
    void handle(const RespGuildApplyMsg& reply) override {
        constexpr int levelLimit = 669, full = 668, lessThanAnHour = 697, someHours = 698, closedToAll = 892;
        if (reply.status() == RespGuildApplyMsg::FAILED_LEVEL_LIMIT) {
            return GameApi::SendError(levelLimit, reply.levellimit());
        }
        if (!isAccepted(reply.status(),
                        {0, notPossible, full, lessThanAnHour, someHours, tryAgain, closedToAll})) {
            return;
        }
        GameApi::SendMsg("ReqGuildChatMsg");
        joined(reply.vguild());
    }
};

class GuildInviteHandler : public HandlerOf<RespGuildInviteRoleMsg> {
    void handle(const RespGuildInviteRoleMsg& reply) override {
        constexpr int sent = 288, hasGuild = 603, tooLow = 602, full = 604;
        if (isAccepted(reply.status(), {hasGuild, tooLow, 0, full, tryAgain})) GameApi::SendError(sent);
    }
};

class GuildInviteProcessHandler : public HandlerOf<RespProcessGuildInviteMsg> {
    void handle(const RespProcessGuildInviteMsg& reply) override {
        if (reply.status() == RespProcessGuildInviteMsg::REFUSE_SUCC) LOG_DEBUG("Refuse to Join!");
        constexpr int hasGuild = 1369, tooLow = 1370, full = 1371, refused = 0;
        if (isAccepted(reply.status(), {hasGuild, tooLow, full, wentWrong, refused})) joined(reply.vguild());
    }
};

// Whoever was not invited applies.
class GuildInvitedOrNotHandler : public HandlerOf<RespGuildInvitedOrNotMsg> {
    void handle(const RespGuildInvitedOrNotMsg& reply) override {
        constexpr int notOpen = 1337;
        GamePlayer* player = GamePlayer::GetPlayer();
        auto card = findScreen<GuildCard>("NewCommonBillBoardTipLayer");
        if (reply.status() == RespGuildInvitedOrNotMsg::SUCC) LOG_DEBUG("Pop Process Layer");
        if (reply.status() == RespGuildInvitedOrNotMsg::FAILED) {
            if (!card) return;
            ReqGuildApplyMsg request;
            request.set_guildid(card->GetGuildId());
            return GameApi::SendMsg(request);
        }
        if (!isAccepted(reply.status(), {0, tryAgain, notOpen})) return;
        engine::Node* rankings = player->GetRegisterLayer("NewBillBoardLayer");
        if (!card || !rankings || player->GetRegisterLayer("NewBillBoardInviteInfoLayer")) return;
        auto invitation = NewBillBoardInviteInfoLayer::create();
        invitation->changeValueAtPopLayer(card->GetPlayerName(), card->GetGuildName());
        invitation->receiveGuildId(card->GetGuildId());
        rankings->addChild(invitation, 2);
        player->GetRegisterLayer("NewCommonBillBoardTipLayer")->removeFromParent();
    }
};

}  // namespace

const Handlers<RoleGuildShowListCmd, RoleGuildApplyCmd, GuildInviteHandler, GuildInvitedOrNotHandler,
               GuildInviteProcessHandler>
    guildJoiningHandlers;
