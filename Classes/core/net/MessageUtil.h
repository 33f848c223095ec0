#pragma once
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "core/net/MessageStream.h"
#include "engine/base/Object.h"

class Connection;

// The connection to the game server of the chosen zone: opened by the login, lost when writing fails or the
// heartbeat is no longer answered, and reopened from the connection-lost popup. Main thread only.
class MessageUtil : public engine::Object {
  public:
    static MessageUtil* getInstance();

    // Waits for the server, at most 3 seconds. A failure shows its text.
    bool conn(const std::string& host, int port);
    bool reConn() { return conn(host_, port_); }
    bool isConnected() const { return connection_ != nullptr; }
    void send(int command, const std::string& body);
    void netTimeOut();  // the connection is lost: says so, and offers to reconnect
    void close();

    // Every frame, also while the game is paused: what has arrived, what is still to be sent, the heartbeat.
    void take(std::vector<MSG_DATA>& messages);
    void keepAlive();
    // The game was in the background, where nothing could be heard.
    void forgiveSilence();

    // Requests that the server has not answered yet, and still may: what waits for them goes on after 20 s.
    int awaitedReplies() const;
    bool awaits(int command) const;  // one of these
    void answered(int command);
    const std::string& lastRequest(int command) { return lastRequests_[command]; }  // its body
    // Whether the last line took replies along. Asking makes it false.
    bool hasLostReplies() { return std::exchange(lostReplies_, false); }

  private:
    void OnSendHeartBeat();
    bool isPatienceOver() const;

    struct Request {
        int command;
        double sentAt;
    };
    static bool isLate(const Request& request);

    std::unique_ptr<Connection> connection_;
    std::vector<MSG_DATA> left_;  // of connections that are over
    std::string host_;
    int port_ = 0;
    std::vector<Request> awaited_;
    std::map<int, std::string> lastRequests_;
    double nextHeartBeat_ = 0;
    bool lostReplies_ = false;
    bool firstTick_ = true;  // a new connection is not blamed for the silence before it
};
