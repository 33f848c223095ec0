#pragma once
#include <memory>

#include "core/Screen.h"
#include "engine/ui/ScrollView.h"

class ChatList;
class ChattingCursorLeftTextField;
class PushChatMsg;
class RespGuildChatMsg;
class RespRoleInfoMsg;

// The chat drawer of the town: closed, a button with what was said last; open, the channels of the zone and
// the guild. It is there as long as the town.
class NewChattingLayer : public Screen {
  public:
    static engine::Ref<NewChattingLayer> create() { return engine::make<NewChattingLayer>(); }
    NewChattingLayer();
    ~NewChattingLayer() override;

    void onClickToShow();
    void onClickToHide();
    void onClickWorldButton();
    void onClickPartyButton();
    void onClickSendTextButton();
    void onClickToShowPlayerInfo(engine::Widget* row);

    // ---- What the server says
    void addWorldItem(const PushChatMsg& line);  // of either channel
    void clearEditBoxText();                     // the line is sent
    void makeSendTextButtonActive();             // it may be sent again
    void reInitOverGuildScrollViewData(const RespGuildChatMsg& guild);
    void refuseGuild();
    void reconnected() override;
    void lookAtPlayerInfo(const RespRoleInfoMsg& player);

  protected:
    void update(float seconds) override;

  private:
    void setMainUIEnabled(bool enabled);
    void slideTo(engine::Vec2 position, std::function<void()> done);
    void slideOut();
    engine::Vec2 openPlace() const;
    engine::Vec2 hiddenPlace() const;
    void showWorld();
    void showTab(bool world);
    void refrushChatView();
    void showLast();
    void showUnread(int count);

    engine::Widget* drawer_ = nullptr;
    ChattingCursorLeftTextField* field_ = nullptr;
    std::unique_ptr<ChatList> world_, guild_;
    engine::Vec2 layoutPlace_;
    bool isShown_ = false;
    bool isOpen_ = false;  // it has come out whole
    bool isWorldCurrent_ = true;
    bool isGuildReady_ = false;
    int unread_ = 0;
};
