#pragma once
#include <string_view>

#include "engine/base/Object.h"

// The message pump: once a frame it hands over everything that has arrived, in that order, one message after
// another on the main thread.
class CMessageHandler : public engine::Object {
  public:
    static constexpr float m_periodHeartBeat = 30;  // seconds; ten of them without a reply are a lost line
    static constexpr int m_cmdIdHeartBeat = 1;      // of request and reply

    static CMessageHandler* getInstance();
    void start();  // at the launch

    // When the last reply to a heartbeat came, on the clock of the frames, which nobody sets; 0 before the
    // first.
    double getHeartBeat() const { return lastHeartBeat_; }

  private:
    void update();
    static void HandlerMmessage(int command, std::string_view body);

    double lastHeartBeat_ = 0;
};
