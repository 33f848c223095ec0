/*
 * Puts the player of a town into a guild, or into none, for the tests built on it. The constructor
 * clears what the player and the guild manager hold, and openHouse then sets a membership, answers
 * the two requests of the house and waits a little. The static builders fill the messages.
 */
#pragma once
#include "guild/GuildManager.h"
#include "msg/kqMGuildDetail.pb.h"
#include "msg/kqMGuildMemberShowList.pb.h"
#include "social/social_stage.h"
#include "vo/KqVGuild.pb.h"

// A town whose player belongs to a guild, or to none.
class GuildStage : public SocialStage {
  protected:
    // The manager is reached through a static accessor, so what an earlier test left in it is
    // cleared here.
    GuildStage() {
        player->SetGuild({});
        GuildManager* store = GuildManager::getGuildManager();
        store->setGuildDetail({});
        store->m_bGuildFightRewardDot = store->m_bGuildWorshipDot = store->m_bGuildInviteDot = false;
        // Level and gold go into the reply before SetRole takes its role, so both agree.
        reply.mutable_role()->set_level(30);
        reply.mutable_role()->set_gold(5000);
        player->SetRole(reply.role());
        MainLayerAniManager::getMainLayerAniManager()->setLevelUpInfo(true);
    }
    static VGuild membership(EGuildPermission rank) {
        VGuild guild;
        guild.set_guildid(7);
        guild.set_guildname("桃園");
        guild.set_permission(rank);
        guild.set_contribute(500);
        return guild;
    }
    static GuildMemberShow member(int id, const std::string& name) {
        GuildMemberShow row;
        row.set_roleid(id);
        row.set_name(name);
        row.set_guildpermission(EGuildPermission_Member);
        row.set_lasttime(0);
        return row;
    }
    static RespGuildDetailMsg detail(int level) {
        RespGuildDetailMsg message;
        message.mutable_guilddetail()->set_guildlevel(level);
        message.mutable_guilddetail()->set_wealth(900);
        return message;
    }
    // The house of the guild, with the player and two others.
    void openHouse(EGuildPermission rank, int level = 3) {
        // May be called again in one test, with another rank or level: the town is entered once
        // and the earlier house is removed.
        if (!isOpen("FinalMainLayer")) enterTown();
        if (engine::Node* house = player->GetRegisterLayer("NewGuildEntryInfoLayer"))
            house->removeFromParent();
        player->SetGuild(membership(rank));
        answer("ReqGuildDetailMsg", detail(level));
        RespGuildMemberShowListMsg members;
        *members.add_guildmembershowlist() = member(player->GetRole()->id(), "漢中王");
        *members.add_guildmembershowlist() = member(101, "趙子龍");
        *members.add_guildmembershowlist() = member(102, "大喬");
        answer("ReqGuildMemberShowListMsg", members);
        run(0.3);
        // Drops the requests made so far, so a test sees only its own.
        asked();
    }
    void enterTown() {
        enter();
        noMoreAnswers();
        asked();
    }
};
