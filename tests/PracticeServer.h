/*
 * Starts the practice server as a child process, reads its three ports from what it prints, and
 * keeps one control connection open. Over that connection an order goes out as one line and its
 * answer comes back as one line. The constructor waits until the ports are told; the destructor
 * kills the child.
 */
#pragma once
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <stdexcept>
#include <string>

// A practice server of the test's own, on free ports; it ends with this object. docs/practice-server.md lists
// what can be ordered.
class PracticeServer {
  public:
    PracticeServer() {
        int output[2];
        if (pipe(output) != 0) throw std::runtime_error("no pipe");
        process_ = fork();
        if (process_ == 0) {
            dup2(output[1], STDOUT_FILENO);
            close(output[0]);
            close(output[1]);
            // Comes back only if the program can't be started; `_exit` then ends the child without
            // running the exit handlers it shares with the test.
            execl(PRACTICE_SERVER, PRACTICE_SERVER, "--pack", PACK_DIR, nullptr);
            _exit(127);
        }
        // While the parent held this end open, a child that died silently would never give the
        // reader an end of file.
        close(output[1]);
        FILE* ports = fdopen(output[0], "r");
        bool told = std::fscanf(ports, "game %d web %d control %d", &game, &web, &control) == 3;
        std::fclose(ports);
        if (!told) throw std::runtime_error("the practice server " PRACTICE_SERVER " does not start");
        line_ = connectTo(control);
    }
    ~PracticeServer() {
        if (line_ >= 0) close(line_);
        kill(process_, SIGKILL);
        // Collects the dead child, which would otherwise stay as a zombie.
        waitpid(process_, nullptr, 0);
    }
    PracticeServer(const PracticeServer&) = delete;
    PracticeServer& operator=(const PracticeServer&) = delete;

    // "ok" or the value asked for; a refused order fails the test.
    std::string order(const std::string& text) {
        std::string answer = tryOrder(text);
        EXPECT_NE(answer.substr(0, 5), "error") << text << ": " << answer;
        return answer;
    }
    std::string tryOrder(const std::string& text) {
        std::string bytes = text + "\n", answer;
        // MSG_NOSIGNAL turns a closed connection into an error here, where SIGPIPE would end the
        // whole test program.
        if (send(line_, bytes.data(), bytes.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(bytes.size())) {
            return "error the server has gone";
        }
        // Stops at the line's end, or with what has arrived so far if the connection closes.
        for (char letter; recv(line_, &letter, 1, 0) == 1 && letter != '\n';) answer += letter;
        return answer;
    }

    static int connectTo(int port) {
        int file = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        if (connect(file, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0) return file;
        close(file);
        throw std::runtime_error("nobody listens there");
    }

    int game = 0, web = 0, control = 0;  // ports on 127.0.0.1

  private:
    pid_t process_ = 0;
    int line_ = -1;
};
