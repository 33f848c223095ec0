/*
 * Runs web requests through libcurl on a thread of its own and hands the replies back on the main
 * thread. send() keeps the callback in callbacks_ under a number and queues a Transfer in
 * waiting_; the thread moves it to running_, carries it out and puts it into finished_, where
 * deliver() finds it and calls the callback of that number. The mutex guards the two lists at
 * which the threads meet, and the flag that ends the thread. The thread starts with the first
 * request, and again with the next one after stop().
 */
#include "engine/net/Http.h"

#include <algorithm>
#include <atomic>
#include <list>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/net/Curl.h"

namespace engine::http {
namespace {

// libcurl keeps pointers into this object from prepare() on, so it must not move: it travels
// between lists by swap and splice, which leave it in place.
struct Transfer {
    int id = 0;
    std::string url;
    Limits limits;
    HttpReply reply;
    CURL* handle = nullptr;
    char error[CURL_ERROR_SIZE] = "";
    bool tooLarge = false;
};

size_t receive(char* data, size_t size, size_t count, void* target) {
    auto& transfer = *static_cast<Transfer*>(target);
    size_t length = size * count;
    // The body never exceeds the limit, so the subtraction cannot wrap. With a limit of 12 and 10
    // bytes received, 2 more fit and 3 end the transfer.
    if (length > transfer.limits.bodyBytes - transfer.reply.body.size()) {
        transfer.tooLarge = true;
        return CURL_WRITEFUNC_ERROR;
    }
    transfer.reply.body.append(data, length);
    return length;
}

void prepare(Transfer& transfer) {
    CURL* handle = transfer.handle = curl().easy_init();
    // libcurl takes 0 for its own default, so 0.0004 seconds becomes 1 rather than 0.
    auto milliseconds = [](double seconds) { return std::max(1L, static_cast<long>(seconds * 1000)); };
    setAddress(handle, transfer.url);
    // Keeps libcurl from using signals for timeouts, which do not go together with threads.
    curl().easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl().easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl().easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, milliseconds(transfer.limits.connectSeconds));
    curl().easy_setopt(handle, CURLOPT_TIMEOUT_MS, milliseconds(transfer.limits.wholeSeconds));
    curl().easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer.error);
    curl().easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
    curl().easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    curl().easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
}

void finish(Transfer& transfer, CURLcode result) {
    long status = 0;
    curl().easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
    transfer.reply.status = static_cast<int>(status);
    // A reply with status 200 that breaks off midway is no success; a complete 404 is none either,
    // but leaves the error empty.
    transfer.reply.success = result == CURLE_OK && status == 200;
    // Asked first, since libcurl itself would only report a failed write.
    if (transfer.tooLarge) {
        transfer.reply.error = "the reply is too large";
    } else if (result != CURLE_OK) {
        transfer.reply.error = transfer.error[0] ? transfer.error : curl().easy_strerror(result);
    }
}

// The thread sees transfers; the callbacks, and what they hold, never leave the main thread.
class Client {
  public:
    ~Client() {
        stop();
        if (multi_) curl().multi_cleanup(multi_);
    }

    void send(const std::string& url, Callback callback, const Limits& limits) {
        int id = nextId_++;
        callbacks_.emplace(id, std::move(callback));
        {
            std::lock_guard lock(mutex_);
            Transfer& transfer = waiting_.emplace_back();
            transfer.id = id;
            transfer.url = url;
            transfer.limits = limits;
        }
        // A thread that found no usable library has ended but is still joinable, so it is not
        // started again; deliver() answers in its place.
        if (!thread_.joinable()) {
            stopping_ = false;
            thread_ = std::thread([this] { run(); });
        }
        wake();
    }

    void deliver() {
        if (callbacks_.empty()) return;
        if (unusable_) {
            HttpReply reply;
            reply.error = "the library for web requests is not installed";
            // The map is emptied first: a callback may send again, and its request then waits for
            // the next deliver().
            for (auto& [id, callback] : std::exchange(callbacks_, {})) {
                if (callback) callback(reply);
            }
            return;
        }
        // Callbacks run without the lock, as send() takes it itself.
        std::list<Transfer> arrived;
        {
            std::lock_guard lock(mutex_);
            arrived.swap(finished_);
        }
        for (const Transfer& transfer : arrived) {
            // A callback may have called stop(), which leaves nothing to extract for the remaining
            // replies.
            auto entry = callbacks_.extract(transfer.id);
            if (entry && entry.mapped()) entry.mapped()(transfer.reply);
        }
    }

    bool pending() const { return !callbacks_.empty(); }

    void stop() {
        if (thread_.joinable()) {
            {
                std::lock_guard lock(mutex_);
                stopping_ = true;
            }
            wake();
            thread_.join();
        }
        waiting_.clear();
        finished_.clear();
        // What dies with a callback may send again.
        auto dropped = std::move(callbacks_);
        callbacks_.clear();
    }

  private:
    // Before there is anything to wake, the thread has yet to look for what is waiting.
    void wake() {
        // A wake-up sent before multi_poll() begins makes that call return at once, so none is
        // lost.
        if (CURLM* multi = multi_) curl().multi_wakeup(multi);
    }

    void run() {
        if (!curl().usable()) {
            unusable_ = true;
            return;
        }
        if (!multi_) multi_ = curl().multi_init();
        while (takeWaiting()) {
            int running = 0;
            curl().multi_perform(multi_, &running);
            int left = 0;
            while (CURLMsg* message = curl().multi_info_read(multi_, &left)) {
                // end() receives copies, since the message does not outlive the removal of its
                // handle.
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            }
            curl().multi_poll(multi_, nullptr, 0, 60'000, nullptr);
        }
        for (Transfer& transfer : running_) close(transfer);
        running_.clear();
    }

    // Starts what has been asked for since the last time; false when the thread shall end.
    bool takeWaiting() {
        std::list<Transfer> fresh;
        {
            std::lock_guard lock(mutex_);
            if (stopping_) return false;
            fresh.swap(waiting_);
        }
        // Prepared outside the lock, so that send() on the main thread does not wait for it.
        for (Transfer& transfer : fresh) {
            prepare(transfer);
            curl().multi_add_handle(multi_, transfer.handle);
        }
        running_.splice(running_.end(), fresh);
        return true;
    }

    void end(CURL* handle, CURLcode result) {
        auto transfer = std::find_if(running_.begin(), running_.end(),
                                     [&](const Transfer& each) { return each.handle == handle; });
        // The status is read before close() frees the handle, and the handle is gone before the
        // main thread can see the transfer.
        finish(*transfer, result);
        close(*transfer);
        std::lock_guard lock(mutex_);
        finished_.splice(finished_.end(), running_, transfer);
    }

    void close(Transfer& transfer) {
        curl().multi_remove_handle(multi_, transfer.handle);
        curl().easy_cleanup(transfer.handle);
    }

    std::atomic<CURLM*> multi_ = nullptr;  // made by the thread, which also loads the library
    std::atomic<bool> unusable_ = false;
    std::thread thread_;
    std::map<int, Callback> callbacks_;
    int nextId_ = 1;
    std::list<Transfer> running_;  // the thread's own

    std::mutex mutex_;  // guards what follows
    std::list<Transfer> waiting_;
    std::list<Transfer> finished_;
    bool stopping_ = false;
};

// None until the first request: most runs of a frame must not pay for the library's start.
Client* existing = nullptr;

Client& client() {
    static Client instance;
    existing = &instance;
    return instance;
}

}  // namespace

void get(const std::string& url, Callback callback, const Limits& limits) {
    client().send(url, std::move(callback), limits);
}

std::string encoded(std::string_view text) {
    std::string result;
    for (char letter : text) {
        // Where char is signed, bytes from 80 up would be negative without the cast. Byte E9 gives
        // the digits 14 and 9, hence %E9.
        auto byte = static_cast<unsigned char>(letter);
        bool plain = (byte >= '0' && byte <= '9') || (byte >= 'A' && byte <= 'Z') ||
                     (byte >= 'a' && byte <= 'z') ||
                     std::string_view("-._~").find(letter) != std::string_view::npos;
        if (plain) {
            result += letter;
        } else {
            constexpr char digits[] = "0123456789ABCDEF";
            result += {'%', digits[byte >> 4], digits[byte & 15]};
        }
    }
    return result;
}

void deliver() {
    if (existing) existing->deliver();
}

bool pending() { return existing && existing->pending(); }

void stop() {
    if (existing) existing->stop();
}

}  // namespace engine::http
