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

// The house of the new guild opens with the answer.
void joined(const VGuild& guild) {
    constexpr int welcome = 1367;
    // The guild has to be stored before the screens change, because the entry screen and others
    // read membership from the player. Applications and accepted invitations both end here.
    GamePlayer::GetPlayer()->SetGuild(guild);
    // SendError carries good news too, not just failures; it takes the number of a text.
    GameApi::SendError(welcome);
    goToGuildHouse();
}

class RoleGuildShowListCmd : public HandlerOf<RespGuildShowListMsg> {
    void handle(const RespGuildShowListMsg& reply) override {
        using Reply = RespGuildShowListMsg;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
            case Reply::FAILED_NULL:
            // These two failures end without a word to the player.
            case Reply::FAILED_ERROR: return;
        }
        // The list screen is opened only once there is something to fill it with. If the town
        // yields no screen, the reply is dropped.
        if (auto guilds = Town::open<NewViewGuildLayer>()) guilds->respGuildList(reply);
    }
};

class RoleGuildApplyCmd : public HandlerOf<RespGuildApplyMsg> {
    void handle(const RespGuildApplyMsg& reply) override {
        using Reply = RespGuildApplyMsg;
        constexpr int levelLimit = 669, full = 668, lessThanAnHour = 697, someHours = 698, closedToAll = 892;
        // There is no default case: a status added to the message needs a case here, or it would
        // run on into the code for success below. The same holds for the other handlers that break
        // on success.
        switch (reply.status()) {
            case Reply::SUCC: break;
            // The text has a gap for the level that this guild demands, which comes with the
            // reply.
            case Reply::FAILED_LEVEL_LIMIT: return GameApi::SendError(levelLimit, reply.levellimit());
            case Reply::FAILED_NOT_ALLOW: return GameApi::SendError(notPossible);
            case Reply::FAILED_ROLE_FULL: return GameApi::SendError(full);
            case Reply::FAILED_TIME_NOTENOUGH_ONEHOUR: return GameApi::SendError(lessThanAnHour);
            case Reply::FAILED_TIME_NOTENOUGH_SOMEHOURS: return GameApi::SendError(someHours);
            case Reply::FAILED_UNKNOWN_ERR: return GameApi::SendError(tryAgain);
            case Reply::FAILED_REFUSE_JOIN: return GameApi::SendError(closedToAll);
        }
        GameApi::SendMsg("ReqGuildChatMsg");
        joined(reply.vguild());
    }
};

// Answers an invitation that this player sent to somebody else. It only reports the outcome, since
// nothing about the player's own guild changes.
class GuildInviteHandler : public HandlerOf<RespGuildInviteRoleMsg> {
    void handle(const RespGuildInviteRoleMsg& reply) override {
        using Reply = RespGuildInviteRoleMsg;
        constexpr int sent = 288, hasGuild = 603, tooLow = 602, full = 604;
        switch (reply.status()) {
            case Reply::INVITE_SUCC: return GameApi::SendError(sent);
            case Reply::INVITE_FAILED_HAVEGUILD: return GameApi::SendError(hasGuild);
            case Reply::INVITE_FAILED_LEVEL_NOTENOUGH: return GameApi::SendError(tooLow);
            case Reply::INVITE_FAILED_ROLE_FULL: return GameApi::SendError(full);
            case Reply::INVITE_FAILED_UNKNOW: return GameApi::SendError(tryAgain);
        }
    }
};

// Answers the player's decision on an invitation he received. Acceptance brings the new guild
// along and goes the same way as a successful application; a refusal is merely logged.
class GuildInviteProcessHandler : public HandlerOf<RespProcessGuildInviteMsg> {
    void handle(const RespProcessGuildInviteMsg& reply) override {
        using Reply = RespProcessGuildInviteMsg;
        constexpr int hasGuild = 1369, tooLow = 1370, full = 1371;
        switch (reply.status()) {
            case Reply::AGREEGUILD_SUCC: return joined(reply.vguild());
            case Reply::AGREEGUILD_FAILED_HAVEGUILD: return GameApi::SendError(hasGuild);
            case Reply::AGREEGUILD_FAILED_LEVEL_NOTENOUGH: return GameApi::SendError(tooLow);
            case Reply::INVITE_FAILED_ROLE_FULL: return GameApi::SendError(full);
            case Reply::AGREEGUILD_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::REFUSE_SUCC: LOG_DEBUG("Refuse to Join!"); return;
        }
    }
};

// Whoever was not invited applies.
class GuildInvitedOrNotHandler : public HandlerOf<RespGuildInvitedOrNotMsg> {
    // Decides how the player gets into the guild on the open card. FAILED means that there is no
    // invitation, so an application is sent; SUCC puts the invitation in place of the card.
    void handle(const RespGuildInvitedOrNotMsg& reply) override {
        using Reply = RespGuildInvitedOrNotMsg;
        constexpr int notOpen = 1337;
        GamePlayer* player = GamePlayer::GetPlayer();
        // The guild id and names come from this card, not from the reply. If the card was closed
        // before the answer arrived, neither an application nor an invitation follows.
        auto card = findScreen<GuildCard>("NewCommonBillBoardTipLayer");
        switch (reply.status()) {
            case Reply::SUCC: LOG_DEBUG("Pop Process Layer"); break;
            case Reply::FAILED:
                if (card) {
                    ReqGuildApplyMsg request;
                    request.set_guildid(card->GetGuildId());
                    GameApi::SendMsg(request);
                }
                return;
            case Reply::FAILED_UNKNOWN_ERR: return GameApi::SendError(tryAgain);
            case Reply::FAILED_LEVEL_LIMIT: return GameApi::SendError(notOpen);
        }
        engine::Node* rankings = player->GetRegisterLayer("NewBillBoardLayer");
        // The invitation needs the card for its contents and the rankings as its parent, and a
        // second one must not be stacked on the first.
        if (!card || !rankings || player->GetRegisterLayer("NewBillBoardInviteInfoLayer")) return;
        auto invitation = NewBillBoardInviteInfoLayer::create();
        invitation->changeValueAtPopLayer(card->GetPlayerName(), card->GetGuildName());
        invitation->receiveGuildId(card->GetGuildId());
        rankings->addChild(invitation, 2);
        // The card goes last, after its names and guild id have been handed to the invitation.
        player->GetRegisterLayer("NewCommonBillBoardTipLayer")->removeFromParent();
    }
};

}  // namespace

// A new handler class has to be added to this list, as nothing else here uses the classes.
const Handlers<RoleGuildShowListCmd, RoleGuildApplyCmd, GuildInviteHandler, GuildInvitedOrNotHandler,
               GuildInviteProcessHandler>
    guildJoiningHandlers;
