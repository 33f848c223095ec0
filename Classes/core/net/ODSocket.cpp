#include "core/net/ODSocket.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>

ODSocket::~ODSocket() {
    if (descriptor_ >= 0) close(descriptor_);
}

bool ODSocket::Create(int family, int type, int protocol) {
    descriptor_ = socket(family, type | SOCK_CLOEXEC | SOCK_NONBLOCK, protocol);
    return descriptor_ >= 0;
}

bool ODSocket::Connect(const std::string& host, int port, double seconds) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<uint16_t>(port));
    if (port <= 0 || port > 65535 || inet_pton(AF_INET, host.c_str(), &address.sin_addr) != 1) return false;
    if (connect(descriptor_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) {
        if (errno != EINPROGRESS) return false;
        pollfd answer{descriptor_, POLLOUT, 0};
        if (poll(&answer, 1, static_cast<int>(seconds * 1000)) != 1) return false;
        int error = 0;
        socklen_t size = sizeof error;
        if (getsockopt(descriptor_, SOL_SOCKET, SO_ERROR, &error, &size) != 0 || error != 0) return false;
    }
    int on = 1;  // requests are small and must not wait for each other
    setsockopt(descriptor_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    return fcntl(descriptor_, F_SETFL, fcntl(descriptor_, F_GETFL) & ~O_NONBLOCK) == 0;
}

long ODSocket::Send(const char* data, size_t length) {
    ssize_t sent;
    do {
        sent = send(descriptor_, data, length, MSG_NOSIGNAL | MSG_DONTWAIT);
    } while (sent < 0 && errno == EINTR);
    return sent < 0 && (errno == EAGAIN || errno == EWOULDBLOCK) ? 0 : sent;
}

long ODSocket::Recv(char* data, size_t room) {
    ssize_t received;
    do {
        received = recv(descriptor_, data, room, 0);
    } while (received < 0 && errno == EINTR);
    return received;
}

void ODSocket::Close() { shutdown(descriptor_, SHUT_RDWR); }

int ODSocket::GetError() { return errno; }
