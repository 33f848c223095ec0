// Battle, town, battle, town: the memory of the first time is enough for all others.
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>

#include "benches/Bench.h"
#include "core/net/MessageUtil.h"
#include "engine/base/Memory.h"
#include "engine/graphics/Offscreen.h"
#include "tests/battle/battlefield.h"
#include "tests/core/server_peer.h"
#include "tests/town/town_reply.h"

using namespace engine;

namespace {

double residentPages() {
    double size = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> size >> resident;
    return resident;
}

void play() {
    keepMemoryLevel();  // as the game does when it starts
    OffscreenSurface surface(1280, 720);
    Battlefield field;
    for (int place = 1; place <= 5; ++place) {
        field.add(true, place, place);
        field.add(false, place, place + 5);
    }
    ServerPeer server;
    MessageUtil::getInstance()->conn("127.0.0.1", server.port);
    server.answer();
    GamePlayer::GetPlayer()->m_iMainState = MainState::popupsDone;
    double first = 0;
    for (uint32_t round = 1; round <= 50; ++round) {
        director::forgetCaches();
        field.start(round);
        for (int i = 0; i < 10; ++i) {
            Battlefield::run(1);
            director::draw();
        }
        director::forgetCaches();
        GamePlayer::GetPlayer()->RespEnterGame(townReply());
        Battlefield::run(2);
        director::draw();
        if (round == 1) first = residentPages();
    }
    std::printf("memory.ratio %.2f\n", residentPages() / first);
    std::fflush(stdout);
}

}  // namespace

// In a process of its own: the other benchmarks neither find its traces nor leave theirs.
void benchMemory() {
    const pid_t child = fork();
    if (child == 0) {
        play();
        _exit(0);
    }
    waitpid(child, nullptr, 0);
}
