/*
 * Plays the server over a real TCP socket on the loopback address, so a test decides which bytes
 * the game gets and when. The constructor starts listening and publishes `port`; after the game
 * has connected, answer() takes the call, and send() and receive() work on that one line.
 */
#pragma once
#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>
#include <string>
#include <utility>

#include "core/net/MessageStream.h"

// The other end of the game's connection, byte by byte.
class ServerPeer {
  public:
    ServerPeer() {
        listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        // The port stays 0, which lets the system choose a free one; getsockname() then tells
        // which.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(listener_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener_, 8) != 0 ||
            getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
            throw std::runtime_error("no port to listen on");
        }
        port = ntohs(address.sin_port);
    }
    ~ServerPeer() {
        hangUp();
        close(listener_);
    }

    // Blocks until a caller is there, so the game has to connect first. An earlier line is closed
    // before the new one is taken.
    void answer() {
        hangUp();
        line_ = accept(listener_, nullptr, nullptr);
    }
    void hangUp() {
        if (line_ >= 0) close(std::exchange(line_, -1));
    }
    // False when the game has closed the line.
    bool send(const std::string& bytes) {
        for (size_t sent = 0; sent < bytes.size();) {
            // The system may take only part of the bytes, hence the loop. MSG_NOSIGNAL turns a
            // closed line into an error where a SIGPIPE would end the test program.
            ssize_t count = ::send(line_, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
            if (count <= 0) return false;
            sent += static_cast<size_t>(count);
        }
        return true;
    }
    // Less than `size` bytes when the line ends or stays silent for a while.
    std::string receive(size_t size, int milliseconds = 5000) {
        std::string bytes;
        char part[65536];
        pollfd line{line_, POLLIN, 0};
        while (bytes.size() < size && poll(&line, 1, milliseconds) == 1) {
            // Never reads past `size`, so what follows stays in the socket for the next call. The
            // time limit counts for each wait, not for the whole.
            ssize_t count = recv(line_, part, std::min(sizeof part, size - bytes.size()), 0);
            if (count <= 0) break;
            bytes.append(part, static_cast<size_t>(count));
        }
        return bytes;
    }

    int port = 0;

  private:
    int listener_ = -1, line_ = -1;
};
