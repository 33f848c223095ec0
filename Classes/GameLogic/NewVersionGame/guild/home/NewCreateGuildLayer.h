#pragma once
#include "guild/GuildPopup.h"

// The name of a guild that is to be founded. Stands beside the entry.
class NewCreateGuildLayer : public GuildPopup {
  public:
    static engine::Ref<NewCreateGuildLayer> create() { return engine::make<NewCreateGuildLayer>(); }
    NewCreateGuildLayer();
    void onBtnConfirm();

  protected:
    void closed() override;
};
