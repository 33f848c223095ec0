#pragma once
#include <vector>

#include "msg/KqMFourBeast.pb.h"
#include "msg/KqMPushChat.pb.h"

// What has been said, the oldest line first. Outlives the chat drawer: the next one shows the same lines, but
// those of a guild only as long as the player is in it. Also keeps who has defeated the four beasts.
class ChatMsgManager {
  public:
    static ChatMsgManager* getChatMsgManager();

    std::vector<PushChatMsg>& getChatMsg() { return world_; }
    std::vector<PushChatMsg>& getSociatyMsg();
    std::vector<RespPushFourbeastMsg>& getBroadFour() { return beasts_; }
    void setChatMsg(std::vector<PushChatMsg>& lines) { world_ = lines; }
    void addOneChatMsg(const PushChatMsg& line) { world_.push_back(line); }
    void addOneSociatyMsg(const PushChatMsg& line) { getSociatyMsg().push_back(line); }
    void addOneBroCastForFourBeat(const RespPushFourbeastMsg& deed) { beasts_.push_back(deed); }

  private:
    std::vector<PushChatMsg> world_, guild_;
    std::vector<RespPushFourbeastMsg> beasts_;
    int guildId_ = 0;  // where guild_ was said
};
