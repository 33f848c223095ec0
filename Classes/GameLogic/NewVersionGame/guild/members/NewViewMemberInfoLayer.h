#pragma once
#include "guild/GuildPopup.h"
#include "msg/kqMGuildMemberDetail.pb.h"

// The card of another member: a friendship, and for officers his rank and his end in the guild.
class NewViewMemberInfoLayer : public GuildPopup {
  public:
    static engine::Ref<NewViewMemberInfoLayer> create(const GuildMemberDetail& member) {
        return engine::make<NewViewMemberInfoLayer>(member);
    }
    explicit NewViewMemberInfoLayer(const GuildMemberDetail& member);
    void onBtnAddFriend();
    void onBtnAppoint();
    void onBtnKickOut();

  private:
    void leadTo(engine::Ref<engine::Node> question);

    const int roleId_;
    const std::string roleName_;
};
