#pragma once
#include "core/Screen.h"
#include "guild/GuildInvitation.h"
#include "msg/KqMCharts.pb.h"

// The card of somebody in the rankings or in the arena: a player, a collector of generals, or a guild.
class NewCommonBillBoardTipLayer : public Screen, public GuildCard {
  public:
    enum Kind { PLAYER = 1, RIVAL, COLLECTOR, GUILD };  // a rival can be fought
    static engine::Ref<NewCommonBillBoardTipLayer> create(Kind kind) {
        return engine::make<NewCommonBillBoardTipLayer>(kind);
    }
    explicit NewCommonBillBoardTipLayer(Kind kind);

    void changeAtheticOrLevel(const RespViewChartPlayerMsg& reply);
    void changeAtheticOnly(const RespViewChartPlayerMsg& reply);  // an opponent of the arena screen
    void changeCollectGeneral(const RespViewCollectGeneralPlayerMsg& reply);
    void changeGuildInfo(const RespViewGuildChartGuildMsg& reply, int guildId);

    int GetGuildId() const override { return id_; }
    std::string GetGuildName() const override { return engine::text(root(), "Label_GuildName"); }
    std::string GetPlayerName() const override { return engine::text(root(), "Label_Guilder"); }

  private:
    void showPlayer(const ChartPlayer& player, bool isFriend);
    void showGeneral(size_t place, const VSimpleGen* general);
    void offerFriendship(const std::string& name, bool isFriend);
    void addFriend();
    void battleEachOther();
    void battleEachOtherCalledBack();
    void BattleFromAthletic();
    void joinGuild();

    int id_ = 0;  // of the role or the guild
    std::string friendName_;
};
