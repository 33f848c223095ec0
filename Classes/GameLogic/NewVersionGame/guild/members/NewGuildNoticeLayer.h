#pragma once
#include "guild/GuildPopup.h"

enum NoticeType { GUILD_TRANSFER, DONATE_BUY, GUILD_EXIT, Market_Buy, GUILD_DISMISS };

// The question before a guild changes hands, loses the player, or ends, and before something is bought in the
// guild's shop or the market.
class NewGuildNoticeLayer : public GuildPopup {
  public:
    static engine::Ref<NewGuildNoticeLayer> create(const char* picture, NoticeType type);
    static engine::Ref<NewGuildNoticeLayer> create(int id, const std::string& text, NoticeType type);
    NewGuildNoticeLayer(NoticeType type, int id);
    void setNoticeType(NoticeType type) { type_ = type; }
    void setNoticeText(const std::string& text);
    void onBtnConfirm();
    void onBtnCancel() { GuildPopup::onBtnClose(); }  // back to the choice of a rank
    void onBtnClose();

  private:
    NoticeType type_;
    const int id_;  // of the member, or of the offer
};

// A chief can't leave; everybody else is asked whether he means it. Says whether the question came.
bool askToLeaveGuild();
