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

class RoleGuildMemberDetailCmd : public HandlerOf<RespGuildMemberDetailMsg> {
    void handle(const RespGuildMemberDetailMsg& reply) override {
        constexpr int nobody = 410;
        if (!isAccepted(reply.status(), {nobody, wentWrong, levelTooLow})) return;
        Town* town = Town::getInstance();
        if (town && !GamePlayer::GetPlayer()->GetRegisterLayer("NewViewMemberInfoLayer")) {
            town->addChild(NewViewMemberInfoLayer::create(reply.guildmemberdetail()), Town::featureZ);
        }
    }
};

// ---- What officers ask for

class RoleGuildAlertLevelCmd : public HandlerOf<respAlertLevelMsg> {
    void handle(const respAlertLevelMsg& reply) override {
        constexpr int badLevel = 675;
        if (reply.status() == respAlertLevelMsg::ALERT_GUILE_LEVEL_FAILED_LEVEL_ERR) LOG_DEBUG("LEVEL_ERR");
        if (reply.status() == respAlertLevelMsg::ALERT_GUILE_LEVEL_FAILED_NO_ALLOW) LOG_DEBUG("NO_ALLOW");
        if (!isAccepted(reply.status(), {badLevel, notAllowed, wentWrong, levelTooLow})) return;
        GameApi::SendError(done);
        VGuild* guild = GamePlayer::GetPlayer()->GetGuild();
        guild->set_limitlv(GuildManager::getGuildManager()->getLevelLimit());
        guild->set_isrefuse(0);
    }
};

class RoleGuildRefuseHandler : public HandlerOf<RespRefuseApplyGuildMsg> {
    void handle(const RespRefuseApplyGuildMsg& reply) override {
        constexpr int closedToAll = 1369;
        if (!isAccepted(reply.status(), {wentWrong})) return;
        GameApi::SendError(closedToAll);
        GamePlayer::GetPlayer()->GetGuild()->set_isrefuse(1);
    }
};

class RoleGuildChangeNoticeCmd : public HandlerOf<RespGuildChangeNoticeMsg> {
    void handle(const RespGuildChangeNoticeMsg& reply) override {
        constexpr int changed = 261;
        if (!isAccepted(reply.status(), {notAllowed, wentWrong, levelTooLow})) return;
        GameApi::SendError(changed);
        GuildManager* store = GuildManager::getGuildManager();
        store->getGuildDetail().set_notice(store->getGuildNotice());
    }
};

class RoleGuildMemberAppointCmd : public HandlerOf<RespGuildMemberAppointMsg> {
    void handle(const RespGuildMemberAppointMsg& reply) override {
        constexpr int rankIsTaken = 671;
        if (!isAccepted(reply.status(), {rankIsTaken, notAllowed, wentWrong, levelTooLow})) return;
        GameApi::SendError(done);
        askForGuildMembers();
    }
};

class RoleGuildMemberKickOutCmd : public HandlerOf<RespGuildMemberKickOutMsg> {
    void handle(const RespGuildMemberKickOutMsg& reply) override {
        if (isAccepted(reply.status(), {notAllowed, wentWrong, levelTooLow})) GameApi::SendError(done);
    }
};

class RoleGuildExitCmd : public HandlerOf<RespGuildExitMsg> {
    void handle(const RespGuildExitMsg& reply) override {
        if (reply.status() == RespGuildExitMsg::FAILED_NOT_ALLOW) LOG_DEBUG("not allow");
        if (!isAccepted(reply.status(), {notAllowed, wentWrong, levelTooLow})) return;
        LOG_DEBUG("succ");
        GamePlayer::GetPlayer()->SetGuild(reply.guild());
        closeHouse();
    }
};

class GuildDissolutionHandler : public HandlerOf<RespDissolutionGuild> {
    void handle(const RespDissolutionGuild& reply) override {
        if (!isAccepted(reply.status(), {wentWrong, levelTooLow})) return;
        GamePlayer::GetPlayer()->SetGuild({});
        closeHouse();
    }
};

// ---- News

class IHandler229 : public HandlerOf<RespPushVGuildMsg> {
    void handle(const RespPushVGuildMsg& news) override {
        GamePlayer* player = GamePlayer::GetPlayer();
        const bool isOwn = news.targetroleid() == player->GetRole()->id();
        switch (news.event()) {
            case RespPushVGuildMsg::JOIN:
                if (isOwn) player->SetGuild(news.guild());
                break;
            case RespPushVGuildMsg::PERMISSION:
                tellRank(news.guild().permission());
                player->SetGuild(news.guild());
                break;
            case RespPushVGuildMsg::KICKOUT:
                if (isOwn) return leave();
                break;
        }
        askForGuildMembers();
    }

    static void tellRank(EGuildPermission rank) {
        constexpr int newRank = 676, chief = 241, warlord = 243, member = 244;
        const int name = rank == EGuildPermission_Chief     ? chief
                         : rank == EGuildPermission_Warlord ? warlord
                                                            : member;
        GameApi::SendError(newRank, GameApi::GetString(name));
    }

    static void leave() {
        constexpr int hasLeft = 263;
        GamePlayer* player = GamePlayer::GetPlayer();
        player->SetGuild({});
        GameApi::SendError(hasLeft);
        closeHouse();
        for (const char* name :
             {"NewViewMemberInfoLayer", "NewGuildBattleLevelInfoLayer", "NewGuildDonateLayer",
              "NewGuildMysteryStoreLayer", "NewGuildSacrificeLayer"}) {
            if (auto screen = player->GetRegisterLayer(name)) screen->removeFromParent();
        }
    }
};

// The list of guilds shows invitations.
class IHandler233 : public HandlerOf<RespPushGuildInviteMsg> {
    void handle(const RespPushGuildInviteMsg&) override {}
};

}  // namespace

const Handlers<RoleGuildMemberDetailCmd, RoleGuildAlertLevelCmd, RoleGuildRefuseHandler,
               RoleGuildChangeNoticeCmd, RoleGuildMemberAppointCmd, RoleGuildMemberKickOutCmd,
               RoleGuildExitCmd, GuildDissolutionHandler, IHandler229, IHandler233>
    guildMemberHandlers;
