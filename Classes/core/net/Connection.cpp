/*
 * Runs one TCP connection with a reading thread of its own. That thread cuts the stream into
 * frames and queues them under `mutex_`, and `take` collects them. Outgoing bytes gather in
 * `waiting_` until `flush` sends them; they have no lock, so `write` and `flush` belong on one
 * thread. `over_` ends both directions.
 */
#include "core/net/Connection.h"

#include <sys/socket.h>

#include <iterator>

#include "core/GameApi.h"
#include "core/net/CMessageHandler.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

namespace {
constexpr double stuckSeconds = 10;
// 4,194,304 bytes. The limit is tested before adding, so one receive can go past it.
constexpr long mostWaiting = 4 << 20;  // bytes
}  // namespace

Connection::~Connection() { end(); }

// The flag is set under the lock so that a reader about to wait can't miss it. Without the
// wake-up, `join` would hang on a reader that waits for room. A second call finds no thread and
// returns.
void Connection::end() {
    if (!thread_.joinable()) return;
    {
        std::lock_guard lock(mutex_);
        over_ = true;
    }
    taken_.notify_one();
    socket_.Close();
    thread_.join();
}

bool Connection::open(const std::string& host, int port, double seconds) {
    if (!socket_.Create(AF_INET, SOCK_STREAM, 0) || !socket_.Connect(host, port, seconds)) return false;
    // No earlier thread may still be joinable here: assigning over one ends the program.
    thread_ = std::thread(&Connection::thread_func, this);
    return true;
}

void Connection::write(std::string frame) {
    if (waiting_.empty()) {
        waiting_ = std::move(frame);
        progressAt_ = engine::director::now();
    } else {
        // Leaves `progressAt_` alone, so new frames don't hide a line that is stuck.
        waiting_ += frame;
    }
}

bool Connection::flush() {
    if (waiting_.empty()) return true;
    if (over_) return false;
    // Of 1000 bytes perhaps 600 go out; then `written_` is 600 and the next call sends the other
    // 400.
    long sent = socket_.Send(waiting_.data() + written_, waiting_.size() - written_);
    if (sent < 0) return false;
    // Nothing went out: tolerated until ten seconds have passed without progress.
    if (sent == 0) return engine::director::now() - progressAt_ < stuckSeconds;
    progressAt_ = engine::director::now();
    written_ += static_cast<size_t>(sent);
    if (written_ == waiting_.size()) {
        waiting_.clear();
        written_ = 0;
    }
    return true;
}

bool Connection::isOver() {
    if (!over_) return false;
    std::lock_guard lock(mutex_);
    // Frames that came before the end are still to be taken, so the connection isn't over until
    // then.
    return arrived_.empty();
}

void Connection::take(std::vector<MSG_DATA>& messages) {
    std::lock_guard lock(mutex_);
    arrivedBytes_ = 0;
    taken_.notify_one();
    // An empty list can simply trade places with the queue.
    if (messages.empty()) {
        messages.swap(arrived_);
        return;
    }
    std::move(arrived_.begin(), arrived_.end(), std::back_inserter(messages));
    arrived_.clear();
}

bool Connection::AddStream(MessageStream& stream, long received) {
    std::vector<MSG_DATA> frames;
    // Frames parsed ahead of a bad one are still queued below.
    const bool good = stream.ParseStream(static_cast<size_t>(received), frames);
    for (const MSG_DATA& frame : frames) {
        if (frame.command == CMessageHandler::m_cmdIdHeartBeat) continue;
        LOG_INFO("RECV size2=%ld, %s", received, GameApi::GetServerTime().c_str());
    }
    AddMsgEvent(std::move(frames), received);
    return good;
}

void Connection::AddMsgEvent(std::vector<MSG_DATA> frames, long received) {
    std::unique_lock lock(mutex_);
    // In the background nobody takes anything: then the server has to wait, too.
    taken_.wait(lock, [this] { return over_ || arrivedBytes_ < mostWaiting; });
    arrivedBytes_ += received;
    std::move(frames.begin(), frames.end(), std::back_inserter(arrived_));
}

void Connection::thread_func() {
    MessageStream stream;
    long received = 0;
    while (!over_ && (received = socket_.Recv(stream.free(), stream.freeSize())) > 0) {
        if (AddStream(stream, received)) continue;
        LOG_ERROR("The server sent a frame of an impossible length; the connection is closed");
        break;
    }
    if (received < 0) LOG_INFO("socket error %d", ODSocket::GetError());
    LOG_INFO("can not RECV size = %ld, %s", received, GameApi::GetServerTime().c_str());
    // Set after the last frames are queued, so `isOver` can't overlook them.
    over_ = true;
    socket_.Close();
}
