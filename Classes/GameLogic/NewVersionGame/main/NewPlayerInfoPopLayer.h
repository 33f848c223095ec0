#pragma once
#include "core/Screen.h"

class RespRoleInfoMsg;

// The card of another player, with offers of friendship and of a place in the own guild.
class NewPlayerInfoPopLayer : public Screen {
  public:
    static engine::Ref<NewPlayerInfoPopLayer> create() { return engine::make<NewPlayerInfoPopLayer>(); }
    NewPlayerInfoPopLayer();
    void changeValueInPopLayer(const RespRoleInfoMsg& player);
    void onAddToFriend();
    void onPartyInvite();

  private:
    int roleId_ = 0;
    std::string name_;
};
