#pragma once
#include <vector>

#include "msg/KqMLotteryDraw.pb.h"

// What has been won in the lottery, to be announced, the oldest first.
class AwardMsgManager {
  public:
    static AwardMsgManager* getAwardMsgManager();

    std::vector<RespLotteryDrawMsg>& getChatMsg() { return prizes_; }
    void setChatMsg(std::vector<RespLotteryDrawMsg>& prizes) { prizes_ = prizes; }
    void addOneChatMsg(const RespLotteryDrawMsg& prize) { prizes_.push_back(prize); }

  private:
    std::vector<RespLotteryDrawMsg> prizes_;
};
