#pragma once
#include "core/net/MessageUtil.h"
#include "core/server_peer.h"

// A server that hears what the stores ask for.
class Requests {
  public:
    Requests() {
        MessageUtil::getInstance()->conn("127.0.0.1", peer_.port);
        peer_.answer();
    }
    ~Requests() { MessageUtil::getInstance()->close(); }

    // The next request must be this one.
    bool got(int command, const std::string& body) {
        const std::string frame = MessageStream::frame(command, body);
        return peer_.receive(frame.size()) == frame;
    }
    bool nothingMore() { return peer_.receive(1, 0).empty(); }

  private:
    ServerPeer peer_;
};
