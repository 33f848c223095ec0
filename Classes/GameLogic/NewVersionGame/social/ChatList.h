#pragma once
#include <vector>

#include "engine/ui/ScrollView.h"

class PushChatMsg;

// The panels of rows by who speaks, for layouts that tell them apart.
inline constexpr const char* ChatPanelNames[] = {"Panel_ChatOther", "Panel_ChatSelf",
                                                 "Panel_PrivateChatOther", "Panel_PrivateChatSelf",
                                                 "Panel_SystemChat"};

// The lines of one channel in the chat drawer, the newest on top.
class ChatList {
  public:
    enum Channel { world, guild };

    // A tapped row carries the speaker's role id as its tag.
    ChatList(engine::ScrollView* view, Channel channel, engine::Handler<engine::Widget*> tapped);
    void show(const std::vector<PushChatMsg>& lines);

  private:
    engine::Widget* row(size_t index);
    void fill(engine::Widget* row, const PushChatMsg& line) const;

    engine::ScrollView* view_;
    Channel channel_;
    engine::Handler<engine::Widget*> tapped_;
    engine::Ref<engine::Widget> model_;
    std::vector<engine::Widget*> rows_;
};

// A text as it may be shown: without forbidden words, and no longer than anybody reads.
std::string chatText(const PushChatMsg& line);
