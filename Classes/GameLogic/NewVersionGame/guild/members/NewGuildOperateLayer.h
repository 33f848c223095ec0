#pragma once
#include "guild/GuildPopup.h"

// What officers do with the guild itself.
class NewGuildOperateLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildOperateLayer> create() { return engine::make<NewGuildOperateLayer>(); }
    NewGuildOperateLayer();
    void onBtnExitGuild();
    void onBtnDismissGuild();
    void onBtnSetGuild();
};
