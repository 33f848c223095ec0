#pragma once
#include "guild/GuildPopup.h"

// Whether a member shall leave. Whatever the answer, his card closes too.
class NewGuildKickOutConfirmLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildKickOutConfirmLayer> create(int roleId, const std::string& name) {
        return engine::make<NewGuildKickOutConfirmLayer>(roleId, name);
    }
    NewGuildKickOutConfirmLayer(int roleId, const std::string& name);
    void onBtnKick();
    void onBtnNotKick();

  protected:
    void closed() override;

  private:
    void initNoticeWords(const std::string& name);
    const int roleId_;
};
