// Members and what officers do with them and the guild. The server also tells unasked who comes and goes.
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "engine/base/Log.h"
#include "guild/GuildManager.h"
#include "guild/home/NewGuildEntryInfoLayer.h"
#include "guild/members/NewViewMemberInfoLayer.h"
#include "msg/KqMGuildAlertLevel.pb.h"
#include "msg/kqMGuildChangeNotice.pb.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/KqMGuildDissolution.pb.h"
#include "msg/kqMGuildExit.pb.h"
#include "msg/kqMGuildMemberAppoint.pb.h"
#include "msg/kqMGuildMemberKickOut.pb.h"
#include "msg/KqMGuildRefuse.pb.h"
#include "msg/KqMPushGuildInvite.pb.h"
#include "msg/KqMPushVGuild.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace guildtexts;

// With all popups on it.
void closeHouse() {
    if (auto house = GamePlayer::GetPlayer()->GetRegisterLayer("NewGuildEntryInfoLayer")) {
        house->removeFromParent();
    }
}

// Opens the card of a member once the server has sent the details.
class RoleGuildMemberDetailCmd : public HandlerOf<RespGuildMemberDetailMsg> {
    void handle(const RespGuildMemberDetailMsg& reply) override {
        using Reply = RespGuildMemberDetailMsg;
        constexpr int nobody = 410;
        // No default case here or in the handlers below: a status without a case of its own would
        // be treated as success wherever code follows the switch.
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_NULL: return GameApi::SendError(nobody);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        Town* town = Town::getInstance();
        // One card at a time: an answer that arrives while a card is open is dropped, as is one
        // that arrives without a town.
        if (town && !GamePlayer::GetPlayer()->GetRegisterLayer("NewViewMemberInfoLayer")) {
            town->addChild(NewViewMemberInfoLayer::create(reply.guildmemberdetail()), Town::featureZ);
        }
    }
};

// ---- What officers ask for

class RoleGuildAlertLevelCmd : public HandlerOf<respAlertLevelMsg> {
    void handle(const respAlertLevelMsg& reply) override {
        using Reply = respAlertLevelMsg;
        constexpr int badLevel = 675;
        switch (reply.status()) {
            case Reply::ALERT_GUILE_LEVEL_SUCC: break;
            case Reply::ALERT_GUILE_LEVEL_FAILED_LEVEL_ERR:
                LOG_DEBUG("LEVEL_ERR");
                return GameApi::SendError(badLevel);
            case Reply::ALERT_GUILE_LEVEL_FAILED_NO_ALLOW:
                LOG_DEBUG("NO_ALLOW");
                return GameApi::SendError(notAllowed);
            case Reply::ALERT_GUILE_LEVEL_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::ALERT_GUILE_LEVEL_FAILED_LEVEL_LIMIT_NOT_OPEN_ERR:
                return GameApi::SendError(levelTooLow);
        }
        GameApi::SendError(done);
        VGuild* guild = GamePlayer::GetPlayer()->GetGuild();
        // The reply is not asked for the new level; it is taken from the GuildManager, which must
        // still hold the value that was requested.
        guild->set_limitlv(GuildManager::getGuildManager()->getLevelLimit());
        // Setting a level limit also opens the guild to applications again, undoing what
        // RoleGuildRefuseHandler sets.
        guild->set_isrefuse(0);
    }
};

// Closes the guild to all applications. The flag changes only after the server has agreed, so a
// failure leaves the local guild as it was.
class RoleGuildRefuseHandler : public HandlerOf<RespRefuseApplyGuildMsg> {
    void handle(const RespRefuseApplyGuildMsg& reply) override {
        using Reply = RespRefuseApplyGuildMsg;
        constexpr int closedToAll = 1369;
        switch (reply.status()) {
            case Reply::REFUSE_SUCC: break;
            case Reply::REFUSE_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
        }
        GameApi::SendError(closedToAll);
        GamePlayer::GetPlayer()->GetGuild()->set_isrefuse(1);
    }
};

class RoleGuildChangeNoticeCmd : public HandlerOf<RespGuildChangeNoticeMsg> {
    void handle(const RespGuildChangeNoticeMsg& reply) override {
        using Reply = RespGuildChangeNoticeMsg;
        constexpr int changed = 261;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_PERMISSION_NOT_ALLOW: return GameApi::SendError(notAllowed);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        GameApi::SendError(changed);
        GuildManager* store = GuildManager::getGuildManager();
        // The text sent for approval waits in getGuildNotice and becomes the visible notice only
        // now. A refused change therefore leaves the old notice in the details.
        store->getGuildDetail().set_notice(store->getGuildNotice());
    }
};

class RoleGuildMemberAppointCmd : public HandlerOf<RespGuildMemberAppointMsg> {
    void handle(const RespGuildMemberAppointMsg& reply) override {
        using Reply = RespGuildMemberAppointMsg;
        constexpr int rankIsTaken = 671;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_PERMISSION_FULL: return GameApi::SendError(rankIsTaken);
            case Reply::FAILED_PERMISSION_NOT_ALLOW: return GameApi::SendError(notAllowed);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        GameApi::SendError(done);
        // The list is fetched anew instead of changing a rank locally, because only the status of
        // the reply is read here.
        askForGuildMembers();
    }
};

// Reports the outcome and leaves the member list alone. The list is asked for when IHandler229
// receives the news that somebody else was removed.
class RoleGuildMemberKickOutCmd : public HandlerOf<RespGuildMemberKickOutMsg> {
    void handle(const RespGuildMemberKickOutMsg& reply) override {
        using Reply = RespGuildMemberKickOutMsg;
        switch (reply.status()) {
            case Reply::SUCC: return GameApi::SendError(done);
            case Reply::FAILED_PERMISSION_NOT_ALLOW: return GameApi::SendError(notAllowed);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
    }
};

class RoleGuildExitCmd : public HandlerOf<RespGuildExitMsg> {
    void handle(const RespGuildExitMsg& reply) override {
        using Reply = RespGuildExitMsg;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_NOT_ALLOW: LOG_DEBUG("not allow"); return GameApi::SendError(notAllowed);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAIELD_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        LOG_DEBUG("succ");
        // The state after leaving comes from the server here, unlike a dissolution, where an empty
        // guild is put in. It is stored before the house closes.
        GamePlayer::GetPlayer()->SetGuild(reply.guild());
        closeHouse();
    }
};

class GuildDissolutionHandler : public HandlerOf<RespDissolutionGuild> {
    void handle(const RespDissolutionGuild& reply) override {
        using Reply = RespDissolutionGuild;
        switch (reply.status()) {
            case Reply::DISSOLUTION_SUCC: break;
            case Reply::DISSOLUTION_FAILED_UNKNOW: return GameApi::SendError(somethingWentWrong);
            case Reply::DISSOLUTION_FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        // An empty guild stands for no membership; the entry screen takes a guild id of 0 the same
        // way.
        GamePlayer::GetPlayer()->SetGuild({});
        closeHouse();
    }
};

// ---- News

class IHandler229 : public HandlerOf<RespPushVGuildMsg> {
    // Applies news that the server sends unasked. Except when the player himself was removed, it
    // ends with a request for the member list, so an open house catches up with who came, went or
    // changed rank.
    void handle(const RespPushVGuildMsg& news) override {
        GamePlayer* player = GamePlayer::GetPlayer();
        const bool isOwn = news.targetroleid() == player->GetRole()->id();
        switch (news.event()) {
            case RespPushVGuildMsg::JOIN:
                // When somebody else joins, the player's own guild data stays untouched and only
                // the member list is renewed.
                if (isOwn) player->SetGuild(news.guild());
                break;
            case RespPushVGuildMsg::PERMISSION:
                tellRank(news.guild().permission());
                player->SetGuild(news.guild());
                break;
            case RespPushVGuildMsg::KICKOUT:
                // Returns early because the player has no guild any more whose members could be
                // asked for.
                if (isOwn) return leave();
                break;
        }
        askForGuildMembers();
    }

    static void tellRank(EGuildPermission rank) {
        constexpr int newRank = 676, chief = 241, warlord = 243, member = 244;
        // Whatever is neither chief nor warlord is called a member. A warlord, for example, gets
        // text 243, which is then inserted into text 676.
        const int name = rank == EGuildPermission_Chief     ? chief
                         : rank == EGuildPermission_Warlord ? warlord
                                                            : member;
        GameApi::SendError(newRank, GameApi::GetString(name));
    }

    // The same end as a dissolution, but with a message, because the player did not ask for it.
    // The guild is emptied before the house closes, so whatever reads membership from then on
    // finds none.
    static void leave() {
        constexpr int hasLeft = 263;
        GamePlayer* player = GamePlayer::GetPlayer();
        player->SetGuild({});
        GameApi::SendError(hasLeft);
        closeHouse();
    }
};

// The list of guilds shows invitations.
class IHandler233 : public HandlerOf<RespPushGuildInviteMsg> {
    // Being empty is intended: the push is accepted and changes nothing. The invitations
    // themselves arrive in RespGuildShowListMsg, beside the guilds.
    void handle(const RespPushGuildInviteMsg&) override {}
};

}  // namespace

// Each handler above has to be named here as well; a class left out would compile but be used by
// nothing in this file.
const Handlers<RoleGuildMemberDetailCmd, RoleGuildAlertLevelCmd, RoleGuildRefuseHandler,
               RoleGuildChangeNoticeCmd, RoleGuildMemberAppointCmd, RoleGuildMemberKickOutCmd,
               RoleGuildExitCmd, GuildDissolutionHandler, IHandler229, IHandler233>
    guildMemberHandlers;
