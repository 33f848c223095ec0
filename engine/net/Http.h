#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace engine {

struct HttpReply {
    bool success = false;  // the transfer completed, with status 200
    int status = 0;        // 0 when no answer came
    std::string body;      // any bytes
    std::string error;     // why the transfer failed, for the log
};

// Web requests. Transfers run on a thread of their own; everything here is called on the main thread.
namespace http {

struct Limits {
    double connectSeconds = 10;
    double wholeSeconds = 10;  // from sending to the last byte of the reply
    size_t bodyBytes = 8 << 20;
};

// Each callback is called once, by deliver(), and lives on the main thread only.
using Callback = std::function<void(const HttpReply&)>;
void get(const std::string& url, Callback callback, const Limits& limits = {});

// The text as part of a query: all but letters, digits and "-._~" as %XX.
std::string encoded(std::string_view text);

// Hands over the replies that have arrived. The director calls it every frame.
void deliver();
// Whether a request still waits for its callback.
bool pending();

// Drops all open requests without calling anybody. The director calls it when the application ends.
void stop();

}  // namespace http
}  // namespace engine
