#pragma once
#include <vector>

#include "msg/KqMPushChat.pb.h"

// What has been said, the oldest line first. Outlives the chat drawer: the next one shows the same lines.
class ChatMsgManager {
  public:
    static ChatMsgManager* getChatMsgManager();

    std::vector<PushChatMsg>& getChatMsg() { return world_; }
    std::vector<PushChatMsg>& getSociatyMsg() { return guild_; }
    void addOneChatMsg(const PushChatMsg& line) { world_.push_back(line); }
    void addOneSociatyMsg(const PushChatMsg& line) { guild_.push_back(line); }

  private:
    std::vector<PushChatMsg> world_, guild_;
};
