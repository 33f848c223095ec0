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

class RoleGuildCreateCmd : public HandlerOf<RespCreateGuildMsg> {
    void handle(const RespCreateGuildMsg& reply) override {
        constexpr int nameTaken = 655, badName = 656, founded = 657;
        if (reply.status() == RespCreateGuildMsg::FAILED_NOT_ENOUGH_GOLD) {
            if (auto town = Town::getInstance()) town->OnPrivilegeTip();
            return;
        }
        if (!isAccepted(reply.status(), {levelTooLow, 0, notPossible, nameTaken, badName, wentWrong})) return;
        GamePlayer* player = GamePlayer::GetPlayer();
        player->SetGuild(reply.vguild());
        if (reply.has_surplusgold()) player->GetRole()->set_gold(reply.surplusgold());
        GameApi::SendError(founded);
        goToGuildHouse();
    }
};

class RoleGuildShowDetailCmd : public HandlerOf<RespGuildDetailMsg> {
    void handle(const RespGuildDetailMsg& reply) override {
        GamePlayer* player = GamePlayer::GetPlayer();
        const bool isMember = player->GetGuild()->guildid() != 0;
        engine::Node* house = player->GetRegisterLayer("NewGuildEntryInfoLayer");
        if (house && !isMember) return house->removeFromParent();  // the player need not be told twice
        if (!isAccepted(reply.status(), {notPossible, wentWrong, levelTooLow})) {
            // Perhaps the membership ended while the line was lost.
            if (isMember && reply.status() == RespGuildDetailMsg::FAILED_NOT_ALLOW) player->ReqStateAgain();
            return;
        }
        if (!isMember) return;  // has left meanwhile
        if (Town* town = Town::getInstance()) {
            GuildManager::getGuildManager()->setGuildDetail(reply.guilddetail());
            if (!house) town->addChild(NewGuildEntryInfoLayer::create(), Town::featureZ);
        }
        askForGuildMembers();
    }
};

class RoleGuildMemberShowListCmd : public HandlerOf<RespGuildMemberShowListMsg> {
    void handle(const RespGuildMemberShowListMsg& reply) override {
        if (!isAccepted(reply.status(), {levelTooLow})) return;
        auto house = findScreen<NewGuildEntryInfoLayer>();
        if (!house) return;
        house->showMembers(reply.guildmembershowlist());
        // Who came, left or became chief since the house opened also changes what stands above the list.
        GuildDetail& guild = GuildManager::getGuildManager()->getGuildDetail();
        guild.set_num(house->getMemberNum());
        for (const GuildMemberShow& member : reply.guildmembershowlist()) {
            if (member.guildpermission() == EGuildPermission_Chief) guild.set_chairmanname(member.name());
        }
    }
};

class RoleGuildLevelUpCmd : public HandlerOf<RespGuildLevelUpMsg> {
    void handle(const RespGuildLevelUpMsg& reply) override {
        constexpr int notRich = 677, highest = 678, aboveGuild = 679;
        if (!isAccepted(reply.status(), {notAllowed, notRich, highest, aboveGuild, levelTooLow})) return;
        GameApi::SendError(done);
        GuildDetail& guild = GuildManager::getGuildManager()->getGuildDetail();
        if (reply.has_wealth()) guild.set_wealth(reply.wealth());
        if (reply.has_curlevel()) guild.set_guildlevel(reply.curlevel());
    }
};

}  // namespace

const Handlers<RoleGuildCreateCmd, RoleGuildShowDetailCmd, RoleGuildMemberShowListCmd, RoleGuildLevelUpCmd>
    guildHomeHandlers;
