#pragma once
#include "GameLogic/NewVersionGame/guild/GuildPopup.h"

enum NoticeType { GUILD_TRANSFER = 0, GUILD_EXIT = 2, GUILD_DISMISS = 4 };

// The question before a guild changes hands, loses the player, or ends.
class NewGuildNoticeLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildNoticeLayer> create(const char* picture, NoticeType type);
    static engine::Ref<NewGuildNoticeLayer> create(int roleId, const std::string& text, NoticeType type);
    NewGuildNoticeLayer(NoticeType type, int roleId);
    void onBtnConfirm();
    void onBtnClose();

  private:
    const NoticeType type_;
    const int roleId_;
};

// A chief can't leave; everybody else is asked whether he means it. Says whether the question came.
bool askToLeaveGuild();
