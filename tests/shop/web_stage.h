#pragma once
#include <chrono>
#include <thread>

#include "engine/net/Http.h"
#include "engine/platform/Platform.h"
#include "PracticeServer.h"
#include "town/town_stage.h"

// The town, with the practice server's web services at the other end.
class WebStage : public TownStage {
  protected:
    WebStage() {
        for (const char* service : {"web", "pay", "gift"}) {
            engine::platform::setOption(service, "http://127.0.0.1:" + std::to_string(services.web));
        }
        reply.mutable_role()->set_name("常山 趙&雲");
        enter();
    }
    // Until the web has answered; no time passes meanwhile.
    static void settle() {
        const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (engine::http::pending() && std::chrono::steady_clock::now() < limit) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            engine::director::step(0);
        }
        EXPECT_FALSE(engine::http::pending());
        run(0.3);
    }

    // What the server holds back, as soon as it has come there.
    void release() {
        for (int tries = 0; tries < 5000 && services.tryOrder("release") != "ok"; ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        settle();
    }

    PracticeServer services;
};
