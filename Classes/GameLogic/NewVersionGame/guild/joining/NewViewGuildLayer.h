#pragma once
#include <vector>

#include "core/widgets/LongList.h"
#include "guild/GuildPopup.h"
#include "msg/kqMGuildShowList.pb.h"

// All guilds of the zone, for a player who looks for one; on top those that have invited him.
class NewViewGuildLayer : public GuildPopup {
  public:
    static engine::Ref<NewViewGuildLayer> create() { return engine::make<NewViewGuildLayer>(); }
    NewViewGuildLayer();

    void respGuildList(const RespGuildShowListMsg& reply);
    void removeOneAndRefresh(int guildId);  // an invitation that was turned down

  private:
    void refreshView();
    void fillRow(engine::Widget* row, int number);
    void addToGuildList(engine::Widget* row, const GuildShow& guild, bool invitation);
    void onBtnApply(int guildId);
    void onBtnJoin(const GuildShow& invitation);

    LongList list_;
    std::vector<GuildShow> guilds_, invitations_;
};
