#pragma once
#include "guild/GuildPopup.h"

// The rules of the guild battle, in sections.
class NewGuildRegulationLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildRegulationLayer> create() { return engine::make<NewGuildRegulationLayer>(); }
    NewGuildRegulationLayer();

  private:
    void initRegulation();
};
