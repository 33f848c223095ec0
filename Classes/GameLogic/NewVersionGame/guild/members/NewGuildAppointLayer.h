#pragma once
#include "guild/GuildPopup.h"

// A member gets another rank. The card of the member is back afterwards.
class NewGuildAppointLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildAppointLayer> create(int roleId, const std::string& name = {}) {
        return engine::make<NewGuildAppointLayer>(roleId, name);
    }
    NewGuildAppointLayer(int roleId, std::string name);
    void onBtnConfirm();

  private:
    void choose(int rank);

    const int roleId_;
    const std::string roleName_;
    int chosen_ = 0;  // an EGuildPermission
};

void appointGuildMember(int roleId, int rank);
