#include "engine/net/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <list>
#include <map>
#include <mutex>
#include <thread>

namespace engine::http {
namespace {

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
    if (length > transfer.limits.bodyBytes - transfer.reply.body.size()) {
        transfer.tooLarge = true;
        return CURL_WRITEFUNC_ERROR;
    }
    transfer.reply.body.append(data, length);
    return length;
}

// A proxy of the environment can't reach this machine's own servers.
bool isLoopback(const std::string& url) {
    std::string host;
    CURLU* parts = curl_url();
    char* text = nullptr;
    if (curl_url_set(parts, CURLUPART_URL, url.c_str(), 0) == CURLUE_OK &&
        curl_url_get(parts, CURLUPART_HOST, &text, 0) == CURLUE_OK) {
        host = text;
    }
    curl_free(text);
    curl_url_cleanup(parts);
    return host == "localhost" || host == "[::1]" || host.starts_with("127.");
}

void prepare(Transfer& transfer) {
    CURL* handle = transfer.handle = curl_easy_init();
    auto milliseconds = [](double seconds) { return std::max(1L, static_cast<long>(seconds * 1000)); };
    curl_easy_setopt(handle, CURLOPT_URL, transfer.url.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT_MS, milliseconds(transfer.limits.connectSeconds));
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, milliseconds(transfer.limits.wholeSeconds));
    curl_easy_setopt(handle, CURLOPT_ERRORBUFFER, transfer.error);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
    curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
    if (isLoopback(transfer.url)) curl_easy_setopt(handle, CURLOPT_PROXY, "");
}

void finish(Transfer& transfer, CURLcode result) {
    long status = 0;
    curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
    transfer.reply.status = static_cast<int>(status);
    transfer.reply.success = result == CURLE_OK && status == 200;
    if (transfer.tooLarge) {
        transfer.reply.error = "the reply is too large";
    } else if (result != CURLE_OK) {
        transfer.reply.error = transfer.error[0] ? transfer.error : curl_easy_strerror(result);
    }
}

// The thread sees transfers; the callbacks, and what they hold, never leave the main thread.
class Client {
  public:
    Client() : multi_(curl_multi_init()) {}
    ~Client() {
        stop();
        curl_multi_cleanup(multi_);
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
        if (!thread_.joinable()) {
            stopping_ = false;
            thread_ = std::thread([this] { run(); });
        }
        curl_multi_wakeup(multi_);
    }

    void deliver() {
        if (callbacks_.empty()) return;
        std::list<Transfer> arrived;
        {
            std::lock_guard lock(mutex_);
            arrived.swap(finished_);
        }
        for (const Transfer& transfer : arrived) {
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
            curl_multi_wakeup(multi_);
            thread_.join();
        }
        waiting_.clear();
        finished_.clear();
        // What dies with a callback may send again.
        auto dropped = std::move(callbacks_);
        callbacks_.clear();
    }

  private:
    void run() {
        while (takeWaiting()) {
            int running = 0;
            curl_multi_perform(multi_, &running);
            int left = 0;
            while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            }
            curl_multi_poll(multi_, nullptr, 0, 60'000, nullptr);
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
        for (Transfer& transfer : fresh) {
            prepare(transfer);
            curl_multi_add_handle(multi_, transfer.handle);
        }
        running_.splice(running_.end(), fresh);
        return true;
    }

    void end(CURL* handle, CURLcode result) {
        auto transfer = std::find_if(running_.begin(), running_.end(),
                                     [&](const Transfer& each) { return each.handle == handle; });
        finish(*transfer, result);
        close(*transfer);
        std::lock_guard lock(mutex_);
        finished_.splice(finished_.end(), running_, transfer);
    }

    void close(Transfer& transfer) {
        curl_multi_remove_handle(multi_, transfer.handle);
        curl_easy_cleanup(transfer.handle);
    }

    CURLM* multi_;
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
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    static_cast<void>(ready);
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
