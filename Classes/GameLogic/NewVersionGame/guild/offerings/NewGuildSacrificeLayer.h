#pragma once

#include "core/widgets/LongList.h"
#include "guild/GuildPopup.h"
#include "msg/kqMGuildWorship.pb.h"

// The daily worship, in three kinds, and who has worshipped lately.
class NewGuildSacrificeLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildSacrificeLayer> create() { return engine::make<NewGuildSacrificeLayer>(); }
    NewGuildSacrificeLayer();

    void showWorships(const google::protobuf::RepeatedPtrField<RoleGuildWorship>& worships);
    void setSacBtnEnable(bool enabled);  // worship is once a day
    void reconnected() override;

  private:
    void onBtnSac(int kind);

    LongList list_;
};

void askForWorships();  // the reply opens or refreshes the screen
