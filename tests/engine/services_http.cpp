/*
 * Tests the HTTP client against a small server on the loopback address, which runs in a thread of
 * its own and sends prepared bytes, well-formed or not. A request is started with get, and its
 * callback runs later, from deliver, on the thread that calls it. The tests therefore pump deliver
 * until nothing is pending before they look at the replies. That also lets callbacks write to
 * local variables without a lock, as long as these outlive the request.
 */
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <map>
#include <thread>

#include "engine/net/Http.h"

namespace http = engine::http;
using engine::HttpReply;

namespace {

// Answers every path with fixed bytes; an unknown path keeps the line open and says nothing.
class WebServer {
  public:
    explicit WebServer(std::map<std::string, std::string> answers) : answers_(std::move(answers)) {
        listener_ = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        auto* any = reinterpret_cast<sockaddr*>(&address);
        EXPECT_EQ(bind(listener_, any, size), 0);
        EXPECT_EQ(listen(listener_, 64), 0);
        // The port was left at zero, so the system picked a free one at bind; this reads it back
        // for the base address.
        getsockname(listener_, any, &size);
        base = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        thread_ = std::thread([this] { serve(); });
    }
    ~WebServer() {
        // Shutting the listener down makes the blocked accept fail, which ends serve. The
        // descriptor is closed after the join, so the thread can't use a number that has been
        // given to something else.
        shutdown(listener_, SHUT_RDWR);
        thread_.join();
        close(listener_);
    }
    std::string base;

  private:
    void serve() {
        std::vector<int> silent;
        for (int line; (line = accept(listener_, nullptr, nullptr)) >= 0;) {
            std::string request;
            char buffer[4096];
            while (request.find("\r\n\r\n") == std::string::npos) {
                ssize_t count = recv(line, buffer, sizeof buffer, 0);
                if (count <= 0) break;
                request.append(buffer, static_cast<size_t>(count));
            }
            if (!request.starts_with("GET ")) {  // the client has given up already
                close(line);
                continue;
            }
            // From "GET /ok HTTP/1.1" this takes the 3 characters between the two spaces, "/ok",
            // with any query still attached.
            std::string path = request.substr(4, request.find(' ', 4) - 4);
            auto answer = answers_.find(path);
            if (answer == answers_.end()) {
                // Closing here would end the request at once; held open until the server stops, it
                // makes the client run into its own time limit.
                silent.push_back(line);
                continue;
            }
            // Without the flag, a client that has hung up early, as at its size limit, could end
            // the whole test process with SIGPIPE.
            send(line, answer->second.data(), answer->second.size(), MSG_NOSIGNAL);
            close(line);
        }
        for (int line : silent) close(line);
    }

    std::map<std::string, std::string> answers_;
    int listener_ = -1;
    std::thread thread_;
};

std::string answer(const char* status, const std::string& body) {
    return std::string("HTTP/1.1 ") + status + "\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\n\r\n" + body;
}

// Has no time limit of its own and relies on requests timing out. A request sent from a callback
// is waited for as well.
void deliverAll() {
    while (http::pending()) {
        http::deliver();
        std::this_thread::yield();
    }
}

}  // namespace

TEST(Http, OnlyACompleted200IsASuccess) {
    setenv("http_proxy", "http://127.0.0.1:1", 1);  // must not be asked for this machine's own servers
    // The length is given because the text holds a zero byte, at which a plain literal would end.
    std::string bytes("{\0\xFF}", 4);
    WebServer server({
        {"/ok?a=%26", answer("200 OK", bytes)},
        {"/missing", answer("404 Not Found", "{}")},
        {"/moved", "HTTP/1.1 302 Found\r\nLocation: /ok\r\nContent-Length: 0\r\n\r\n"},
        {"/cut", "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf"},
        {"/large", answer("200 OK", std::string(5000, 'x'))},
        {"/fits", answer("200 OK", std::string(1000, 'x'))},
        {"/endless", "HTTP/1.1 200 OK\r\n\r\n" + std::string(5000, 'x')},
        {"/nonsense", "what?"},
    });
    struct Case {
        std::string url;
        bool success;
        int status;
    };
    // The failures with status 200 show that the status alone isn't enough: /cut promises 100
    // bytes and sends 4, /large is over the limit of 1000, and /endless names no length, so its
    // size shows only while it arrives. /fits has exactly 1000 and passes. A redirect is reported
    // as 302 and not followed.
    const Case cases[] = {
        {server.base + "/ok?a=" + http::encoded("&"), true, 200},
        {server.base + "/missing", false, 404},
        {server.base + "/moved", false, 302},
        {server.base + "/cut", false, 200},
        {server.base + "/large", false, 200},
        {server.base + "/fits", true, 200},
        {server.base + "/endless", false, 200},
        {server.base + "/nonsense", false, 0},
        {server.base + "/silent", false, 0},
        {"http://127.0.0.1:1/", false, 0},
        {"file:///etc/passwd", false, 0},
        {"", false, 0},
    };
    std::map<std::string, std::vector<HttpReply>> replies;
    for (const Case& each : cases) {
        http::get(each.url, [&, url = each.url](const HttpReply& reply) { replies[url].push_back(reply); },
                  {.connectSeconds = 5, .wholeSeconds = 1, .bodyBytes = 1000});
    }
    // Even an address that can't work must not call back from inside get.
    EXPECT_TRUE(replies.empty());
    deliverAll();
    for (const Case& each : cases) {
        ASSERT_EQ(replies[each.url].size(), 1u) << each.url;
        const HttpReply& reply = replies[each.url][0];
        EXPECT_EQ(reply.success, each.success) << each.url << ": " << reply.error;
        EXPECT_EQ(reply.status, each.status) << each.url;
        EXPECT_LE(reply.body.size(), 1000u);
    }
    EXPECT_EQ(replies[cases[0].url][0].body, bytes);
}

TEST(Http, OnlyThisMachinesOwnServersMayDoWithoutEncryption) {
    unsetenv("http_proxy");
    WebServer server({{"/ok", answer("200 OK", "")}});
    const std::string port = server.base.substr(server.base.rfind(':'));
    // 0.0.0.0 leads to the same server, but could be anybody's.
    for (auto [host, status] : {std::pair{"127.0.0.1", 200}, {"localhost", 200}, {"0.0.0.0", 0}}) {
        HttpReply reply;
        http::get("http://" + (host + port) + "/ok", [&](const HttpReply& received) { reply = received; });
        deliverAll();
        EXPECT_EQ(reply.status, status) << host;
    }
}

TEST(Http, RepliesCanSendAndStoppingDropsTheRest) {
    WebServer server({{"/ok", answer("200 OK", "")}});
    // The callbacks below hold copies, so the use count tells whether stop has destroyed them: 1
    // means that this pointer alone is left.
    auto held = std::make_shared<int>(0);
    int answered = 0;
    http::get(server.base + "/ok", [&](const HttpReply&) {
        ++answered;
        http::get(server.base + "/ok", [&](const HttpReply&) { ++answered; });
    });
    deliverAll();
    EXPECT_EQ(answered, 2);

    for (int i = 0; i < 20; ++i) {
        http::get(server.base + (i % 2 ? "/ok" : "/silent"), [&, held](const HttpReply&) { ++answered; });
    }
    http::stop();
    EXPECT_FALSE(http::pending());
    EXPECT_EQ(held.use_count(), 1);
    http::deliver();
    EXPECT_EQ(answered, 2);

    http::get(server.base + "/ok", [&](const HttpReply&) { ++answered; });
    deliverAll();
    EXPECT_EQ(answered, 3);
    http::get(server.base + "/silent", [held](const HttpReply&) {});  // left open at the end of the process
}

TEST(Http, EncodesEveryByteThatMeansSomethingInAQuery) {
    EXPECT_EQ(http::encoded("aZ0-._~ &=+#%曹"), "aZ0-._~%20%26%3D%2B%23%25%E6%9B%B9");
}
