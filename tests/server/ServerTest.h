/*
 * Gives each test a practice server of its own and two ways to reach it: one lasting line for
 * framed game messages, and a fresh connection for every web page. A request is framed with the
 * command that commands.txt lists for its type; what comes back goes through the stream parser
 * into a queue and is taken from there in order of arrival. The first write opens the line by
 * itself, so a test that waits for a message before it writes must call connect first.
 */
#pragma once
#include <gtest/gtest.h>
#include <poll.h>

#include <fstream>
#include <sstream>
#include <string>
#include <vector>

#include "core/net/MessageStream.h"
#include "PracticeServer.h"
#include "ProtocolMsg/Codec.h"

// Speaks to a practice server as the game does.
class ServerTest : public testing::Test {
  protected:
    ~ServerTest() override { hangUp(); }

    void connect() {
        hangUp();
        line_ = PracticeServer::connectTo(server.game);
    }
    void hangUp() {
        if (line_ >= 0) close(line_);
        line_ = -1;
    }
    void write(const std::string& bytes) {
        if (line_ < 0) connect();
        // MSG_NOSIGNAL turns a line closed by the server into a failed check; otherwise SIGPIPE
        // would end the whole test program.
        ASSERT_EQ(send(line_, bytes.data(), bytes.size(), MSG_NOSIGNAL), static_cast<ssize_t>(bytes.size()));
    }
    // Command 0 when the line ended, or when nothing came for so long.
    MSG_DATA next(int milliseconds = 10000) {
        pollfd file{line_, POLLIN, 0};
        // Messages already parsed are handed out before the socket is asked again. One recv may
        // bring several messages or only part of one, so the loop goes on until one is whole, and
        // the wait starts anew for each part.
        while (arrived_.empty() && poll(&file, 1, milliseconds) == 1) {
            ssize_t count = recv(line_, stream_.free(), stream_.freeSize(), 0);
            if (count <= 0 || !stream_.ParseStream(static_cast<size_t>(count), arrived_)) break;
        }
        if (arrived_.empty()) return {};
        MSG_DATA message = arrived_.front();
        arrived_.erase(arrived_.begin());
        return message;
    }
    template <class Message>
    Message read(int milliseconds = 10000) {
        MSG_DATA data = next(milliseconds);
        Message message;
        // ASSERT cannot stand in a function that returns a value, so a wrong or missing message is
        // noted and the test goes on.
        EXPECT_EQ(data.command, commandOf(message.GetTypeName())) << message.GetTypeName();
        EXPECT_TRUE(decode(message, data.body)) << message.GetTypeName();
        return message;
    }
    template <class Request>
    void request(const Request& message) {
        write(MessageStream::frame(commandOf(message.GetTypeName()), encode(message)));
    }
    template <class Reply, class Request>
    Reply ask(const Request& message) {
        // The very next message counts as the reply, so anything pushed earlier must have been
        // read before.
        request(message);
        return read<Reply>();
    }

    // The body of a page; the status stands in `status`.
    std::string get(const std::string& address, const char* method = "GET") {
        int file = PracticeServer::connectTo(server.web);
        std::string bytes = method + (" " + address) + " HTTP/1.1\r\nHost: here\r\nConnection: close\r\n\r\n",
                    answer;
        send(file, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        char part[4096];
        for (ssize_t count; (count = recv(file, part, sizeof part, 0)) > 0;) {
            answer.append(part, static_cast<size_t>(count));
        }
        close(file);
        head = answer.substr(0, answer.find("\r\n\r\n"));
        // "HTTP/1.1 " is nine characters long, so the three digits of "HTTP/1.1 503" start at 9.
        // An answer too short for them gives status 0.
        status = head.size() > 12 ? std::stoi(head.substr(9, 3)) : 0;
        return answer.size() > head.size() + 4 ? answer.substr(head.size() + 4) : "";
    }

    static int commandOf(const std::string& message) {
        std::ifstream file(SOURCE_DIR "/sample/commands.txt");
        for (std::string row; std::getline(file, row);) {
            std::istringstream columns(row);
            std::string id, handler, request, reply;
            // Request and reply share the number of their row; a name in neither column gives -1.
            columns >> id >> handler >> request >> reply;
            if (request == message || reply == message) return std::stoi(id);
        }
        return -1;
    }

    PracticeServer server;
    std::string head;
    int status = 0;

  private:
    int line_ = -1;
    MessageStream stream_;
    std::vector<MSG_DATA> arrived_;
};
