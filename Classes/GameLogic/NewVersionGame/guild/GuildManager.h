#pragma once
#include <memory>
#include <string>
#include <vector>

class GuildDetail;
class VArmy;
class VGuild;

// What the guild's screens share. The player's own membership is GamePlayer::GetGuild.
class GuildManager {
  public:
    static GuildManager* getGuildManager();
    GuildManager();
    ~GuildManager();

    GuildDetail& getGuildDetail();  // replies also write single fields of it
    void setGuildDetail(const GuildDetail& detail);

    // The guild battle: the stage that the map shows, its armies, and today's times in seconds since 1970.
    std::vector<VArmy>& getArmyList();
    int getCurLevel() const { return curLevel_; }
    void setCurLevel(int stage) { curLevel_ = stage; }
    int getBattlePrepTime() const;
    int getBattleStartTime() const;
    int getBattleEndTime() const;

    // What an officer has sent, until the server agrees.
    std::string getGuildNotice() const { return guildNotice_; }
    void setGuildNotice(std::string notice) { guildNotice_ = std::move(notice); }
    int getLevelLimit() const { return levelLimit_; }
    void setLevelLimit(int level) { levelLimit_ = level; }

    // Where the lists of guilds and of members start.
    int getGuildPage() const { return guildPage_; }
    void setGuildPage(int start) { guildPage_ = start; }
    int getMemberPage() const { return memberPage_; }
    void setMemberPage(int start) { memberPage_ = start; }

    VGuild& getGuild();
    void setGuild(const VGuild& guild);

    // Something waits: a reward of the guild battle, today's worship, an invitation.
    bool m_bGuildFightRewardDot = false;
    bool m_bGuildWorshipDot = false;
    bool m_bGuildInviteDot = false;

  private:
    struct Messages;
    std::unique_ptr<Messages> messages_;
    std::string guildNotice_;
    int guildPage_ = 0, memberPage_ = 0;
    int levelLimit_ = 0, curLevel_ = 0;
};
