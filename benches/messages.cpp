/*
 * Measures the processor time a small reply takes from the socket through decoding to its handler.
 * A child process sends 20000 equal frames over a local connection, while the parent steps the
 * director until the handler has counted them all. The tables must be loaded before the command
 * number is looked up, and the handler is registered before the first frame is sent.
 */
#include <sys/wait.h>

#include <cstdio>
#include <ctime>

#include "benches/Bench.h"
#include "core/net/CMessageHandler.h"
#include "core/net/MessageCmd.h"
#include "core/net/MessageUtil.h"
#include "data/AllRows.h"
#include "data/CLoadXml.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "msg/KqMNewbieGuide.pb.h"
#include "tests/core/server_peer.h"

namespace {

constexpr int count = 20000;
int handled = 0;

class RoleGuideHandler : public HandlerOf<RespDoGuideMsg> {
    // Adds one for each reply that arrives with the status the sender set, so the count also shows
    // that decoding worked.
    void handle(const RespDoGuideMsg& reply) override { handled += reply.status() == RespDoGuideMsg::SUCC; }
};

// In a process of its own, whose time is not the game's.
pid_t sendFrom(ServerPeer& server, int command) {
    // The parent returns at once with the child's id. The child goes on to build and send the
    // frames and never returns from here.
    pid_t child = fork();
    if (child != 0) return child;
    RespDoGuideMsg reply;
    reply.set_status(RespDoGuideMsg::SUCC);
    std::string frame = MessageStream::frame(command, encode(reply)), bytes;
    // All frames go out as one block, so the sender doesn't set the pace.
    for (int i = 0; i < count; ++i) bytes += frame;
    server.send(bytes);
    // Leaves without running exit handlers or writing out buffers copied from the parent.
    _exit(0);
}

}  // namespace

// Processor time of one small reply, from the socket to the end of its handler.
void benchMessages() {
    engine::files::setSearchPaths({PACK_DIR});
    CLoadXml::GetXml()->LoadTablesXml();
    const MSG_CMD* row = CLoadXml::GetXml()->GetMsgCmdByReq("ReqDoGuideMsg");
    CMessageHandler::getInstance()->start();
    MessageCmd::GetCmd()->add<RoleGuideHandler>();
    ServerPeer server;
    if (!row || !MessageUtil::getInstance()->conn("127.0.0.1", server.port)) return;
    server.answer();

    // std::clock adds up the processor time of this process with all its threads. The sleeps below
    // and the child's work don't count.
    std::clock_t start = std::clock();
    pid_t sender = sendFrom(server, row->data1);
    // Ends only when each of the replies has been handled.
    while (handled < count) {
        usleep(1000);
        engine::director::step(0);
    }
    double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    // Collects the child, so that it doesn't stay behind as a zombie.
    waitpid(sender, nullptr, 0);
    std::printf("messages.us %.2f\n", seconds * 1e6 / count);
    MessageUtil::getInstance()->close();
    engine::director::reset();
}
