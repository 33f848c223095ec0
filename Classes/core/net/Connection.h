#pragma once
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "core/net/MessageStream.h"
#include "core/net/ODSocket.h"

// One line to the server, with the thread that listens to it. Nothing of it outlives the object, so a line
// that is over can't disturb the next.
class Connection {
  public:
    Connection() = default;
    ~Connection();

    bool open(const std::string& host, int port, double seconds);

    // Never waits: what the system does not take at once leaves with the next calls of flush().
    void write(std::string frame);
    // Once a frame. False when the line is dead, or has taken nothing for too long.
    bool flush();
    // The server has closed the line, and all that came before has been taken.
    bool isOver();
    // No more comes in; what arrived whole can still be taken.
    void end();

    // Moves what has arrived to the end of `messages`, oldest first.
    void take(std::vector<MSG_DATA>& messages);

  private:
    void thread_func();
    // What came in, frame by frame; false when it makes no sense.
    bool AddStream(MessageStream& stream, long received);
    void AddMsgEvent(std::vector<MSG_DATA> frames, long received);

    ODSocket socket_;
    std::thread thread_;
    std::atomic<bool> over_ = false;
    std::mutex mutex_;  // guards what arrived
    std::condition_variable taken_;
    std::vector<MSG_DATA> arrived_;
    long arrivedBytes_ = 0;
    std::string waiting_;  // not yet taken by the system
    size_t written_ = 0;   // of it
    double progressAt_ = 0;
};
