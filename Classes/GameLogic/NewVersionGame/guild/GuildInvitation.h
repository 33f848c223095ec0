#pragma once
#include "GameLogic/NewVersionGame/guild/GuildPopup.h"

// Who invites the player into which guild.
class GuildInvitation : public GuildPopup {
  public:
    void onBtnJoin() { answer(true); }
    void onBtnRefuse() { answer(false); }

  protected:
    GuildInvitation(std::string registeredName, const std::string& inviter, const std::string& guild,
                    int guildId);
    virtual void answer(bool agreed);
    const int guildId_;

  private:
    void showInviteMsg(const std::string& inviter, const std::string& guild);
};

// From the list of guilds, where the invitation goes when it is turned down.
class NewInviteMsg : public GuildInvitation {
  public:
    static engine::Ref<NewInviteMsg> create(const std::string& inviter, const std::string& guild,
                                            int guildId) {
        return engine::make<NewInviteMsg>(inviter, guild, guildId);
    }
    NewInviteMsg(const std::string& inviter, const std::string& guild, int guildId)
        : GuildInvitation("NewInviteMsg", inviter, guild, guildId) {}

  protected:
    void answer(bool agreed) override;
};

// From the rankings.
class NewBillBoardInviteInfoLayer : public GuildInvitation {
  public:
    static engine::Ref<NewBillBoardInviteInfoLayer> create(const std::string& inviter,
                                                           const std::string& guild, int guildId) {
        return engine::make<NewBillBoardInviteInfoLayer>(inviter, guild, guildId);
    }
    NewBillBoardInviteInfoLayer(const std::string& inviter, const std::string& guild, int guildId)
        : GuildInvitation("NewBillBoardInviteInfoLayer", inviter, guild, guildId) {}
};

// The rankings' card of a guild, registered as "NewCommonBillBoardTipLayer". While it asks whether the player
// was invited, the answer needs to know which guild it was.
class GuildCard {
  public:
    virtual int GetGuildId() const = 0;
    virtual std::string GetGuildName() const = 0;
    virtual std::string GetPlayerName() const = 0;  // of its chief

  protected:
    ~GuildCard() = default;
};
