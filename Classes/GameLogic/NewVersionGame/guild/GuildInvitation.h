#pragma once
#include "guild/GuildPopup.h"

// Who invites the player into which guild.
class GuildInvitation : public GuildPopup {
  protected:
    explicit GuildInvitation(std::string registeredName);
    void showInviteMsg(const std::string& inviter, const std::string& guild);
    void answer(bool agreed);
    int guildId_ = 0;
};

// From the list of guilds, where the invitation goes when it is turned down.
class NewInviteMsg : public GuildInvitation {
  public:
    static engine::Ref<NewInviteMsg> create(const std::string& inviter, const std::string& guild,
                                            int guildId) {
        return engine::make<NewInviteMsg>(inviter, guild, guildId);
    }
    NewInviteMsg(const std::string& inviter, const std::string& guild, int guildId);
    void onBtnJoin() { answer(true); }
    void onBtnRefuse();
};

// From the rankings.
class NewBillBoardInviteInfoLayer : public GuildInvitation {
  public:
    static engine::Ref<NewBillBoardInviteInfoLayer> create() {
        return engine::make<NewBillBoardInviteInfoLayer>();
    }
    NewBillBoardInviteInfoLayer();
    void changeValueAtPopLayer(const std::string& playerName, const std::string& guildName);
    void receiveGuildId(int guildId) { guildId_ = guildId; }
    void OnAgree();
    void OnRefuse();
    void onClose();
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
