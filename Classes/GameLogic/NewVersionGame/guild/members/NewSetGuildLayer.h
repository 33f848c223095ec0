#pragma once
#include "guild/GuildPopup.h"

// Who may join: everybody from a level on, or nobody.
class NewSetGuildLayer : public GuildPopup {
  public:
    static engine::Ref<NewSetGuildLayer> create() { return engine::make<NewSetGuildLayer>(); }
    NewSetGuildLayer();
    void onImgLevelLimit();
    void onImgRefuseAll();
    void onBtnConfirm();

  private:
    void choose(bool refuseAll);
    bool refusesAll_ = false;
};
