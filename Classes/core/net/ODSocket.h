#pragma once
#include <cstddef>
#include <string>

// One TCP socket. Closing it ends a receive call that another thread waits in.
class ODSocket {
  public:
    ODSocket() = default;
    ~ODSocket();
    ODSocket(const ODSocket&) = delete;
    ODSocket& operator=(const ODSocket&) = delete;

    bool Create(int family, int type, int protocol);
    // To a dotted IPv4 address; gives up after `seconds`.
    bool Connect(const std::string& host, int port, double seconds);
    // What the system takes at once, 0 when nothing; -1 when the line is dead.
    long Send(const char* data, size_t length);
    // Waits for the next bytes. 0 or less: the line is over.
    long Recv(char* data, size_t room);
    // Nothing goes in or out any more; the descriptor stays taken until the end, so that nobody gets it
    // early.
    void Close();
    static int GetError();

  private:
    int descriptor_ = -1;
};
