// Founding a guild, its house with the members, and its level.
#include "core/net/MessageCmd.h"
#include "core/Town.h"
#include "guild/GuildManager.h"
#include "guild/home/NewGuildEntryInfoLayer.h"
#include "guild/home/NewGuildEntryNoGuildLayer.h"
#include "msg/kqMGuildCreate.pb.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/kqMGuildLevelUp.pb.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace guildtexts;

// Takes the answer to a request to found a guild. Refusals return from within the switch, so the
// player's guild and gold are touched only below it.
class RoleGuildCreateCmd : public HandlerOf<RespCreateGuildMsg> {
    void handle(const RespCreateGuildMsg& reply) override {
        using Reply = RespCreateGuildMsg;
        constexpr int nameTaken = 655, badName = 656, founded = 657;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_LEVEL_LIMIT: return GameApi::SendError(levelTooLow);
            case Reply::FAILED_HAS_BEEN_IN_GUILD: return GameApi::SendError(notPossible);
            case Reply::FAILED_NAME_ALREADY_EXISTS: return GameApi::SendError(nameTaken);
            case Reply::FAILED_NAME_ILLEGAL_PARAMS: return GameApi::SendError(badName);
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_NOT_ENOUGH_GOLD:
                // The tip belongs to the town; when no town is there, the refusal passes without a
                // word.
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
        }
        GamePlayer* player = GamePlayer::GetPlayer();
        // The membership is stored before the way to the house is taken, since
        // RoleGuildShowDetailCmd drops the details for a player whose guildid is still 0.
        player->SetGuild(reply.vguild());
        // A field that was not sent would read as 0, and the player would seem to have lost all
        // gold.
        if (reply.has_surplusgold()) player->GetRole()->set_gold(reply.surplusgold());
        GameApi::SendError(founded);
        goToGuildHouse();
    }
};

// Opens the guild house or brings an open one up to date. Whether the player is a member is judged
// by the stored guildid and not by the reply, and an open house without a membership is closed
// before the status is even looked at.
class RoleGuildShowDetailCmd : public HandlerOf<RespGuildDetailMsg> {
    void handle(const RespGuildDetailMsg& reply) override {
        using Reply = RespGuildDetailMsg;
        GamePlayer* player = GamePlayer::GetPlayer();
        const bool isMember = player->GetGuild()->guildid() != 0;
        engine::Node* house = player->GetRegisterLayer("NewGuildEntryInfoLayer");
        if (house && !isMember) return house->removeFromParent();  // the player need not be told twice
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_NOT_ALLOW:
                GameApi::SendError(notPossible);
                // Perhaps the membership ended while the line was lost.
                if (isMember) player->ReqStateAgain();
                return;
            case Reply::FAILED_UNKNOW_ERROR: return GameApi::SendError(somethingWentWrong);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        if (!isMember) return;  // has left meanwhile
        if (Town* town = Town::getInstance()) {
            // Stored before the house is created, because its constructor already reads the
            // details. A house that is open is not built again; its own timer picks the new
            // figures up.
            GuildManager::getGuildManager()->setGuildDetail(reply.guilddetail());
            if (!house) town->addChild(NewGuildEntryInfoLayer::create(), Town::featureZ);
        }
        // The details carry no member list for the screen, so it is asked for separately, for a
        // new house and an open one alike.
        askForGuildMembers();
    }
};

class RoleGuildMemberShowListCmd : public HandlerOf<RespGuildMemberShowListMsg> {
    void handle(const RespGuildMemberShowListMsg& reply) override {
        using Reply = RespGuildMemberShowListMsg;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        auto house = findScreen<NewGuildEntryInfoLayer>();
        // The house may have been closed between request and reply.
        if (!house) return;
        house->showMembers(reply.guildmembershowlist());
        // Who came, left or became chief since the house opened also changes what stands above the list.
        GuildDetail& guild = GuildManager::getGuildManager()->getGuildDetail();
        // Counted after showMembers has taken over the new list, so the number above the list
        // agrees with the rows in it. The chief's name is replaced only if the list holds a chief.
        guild.set_num(house->getMemberNum());
        for (const GuildMemberShow& member : reply.guildmembershowlist()) {
            if (member.guildpermission() == EGuildPermission_Chief) guild.set_chairmanname(member.name());
        }
    }
};

// Takes the answer to a request for a higher guild level. A refusal gives its message and leaves
// the stored details as they were.
class RoleGuildLevelUpCmd : public HandlerOf<RespGuildLevelUpMsg> {
    void handle(const RespGuildLevelUpMsg& reply) override {
        using Reply = RespGuildLevelUpMsg;
        constexpr int notRich = 677, highest = 678, aboveGuild = 679;
        switch (reply.status()) {
            case Reply::SUCC: break;
            case Reply::FAILED_NOT_ALLOW: return GameApi::SendError(notAllowed);
            case Reply::FAILED_WEALTH_NOT_ENOUGH: return GameApi::SendError(notRich);
            case Reply::FAILED_HAS_LEVEL_MAX: return GameApi::SendError(highest);
            case Reply::FAILED_IS_HIGHER_GUILD_LEVEL: return GameApi::SendError(aboveGuild);
            case Reply::FAILED_LEVEL_LIMIT_NOT_OPEN: return GameApi::SendError(levelTooLow);
        }
        GameApi::SendError(done);
        GuildDetail& guild = GuildManager::getGuildManager()->getGuildDetail();
        // Only what the reply carries is written, for a missing field would read as 0. The details
        // are a reference into GuildManager, so an open house shows the new level and wealth at
        // its next refresh without being called.
        if (reply.has_wealth()) guild.set_wealth(reply.wealth());
        if (reply.has_curlevel()) guild.set_guildlevel(reply.curlevel());
    }
};

}  // namespace

// The four classes are hidden in the unnamed namespace, so a new handler takes no part until it is
// named here too.
const Handlers<RoleGuildCreateCmd, RoleGuildShowDetailCmd, RoleGuildMemberShowListCmd, RoleGuildLevelUpCmd>
    guildHomeHandlers;
