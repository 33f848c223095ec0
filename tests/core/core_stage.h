/*
 * Gives each test a 1280 x 720 scene driven by hand through the director, whose clock moves only
 * as far as a step tells it to. The constructor sets up files, tables, surface, message handler
 * and scene in that order; a derived fixture adds its own tables afterwards and loads them itself.
 */
#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include "core/net/CMessageHandler.h"
#include "core/net/MessageUtil.h"
#include "core/start/Application.h"
#include "data/TableFolder.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Layout.h"
#include "Hands.h"

// A running scene of 1280 x 720 with the game's layouts and pictures, and tables of the test's own.
class CoreStage : public testing::Test, public Hands {
  protected:
    CoreStage() {
        engine::files::setSearchPaths({tables.folder.path, SOURCE_DIR "/sample/layouts/", PACK_DIR "/"});
        engine::layouts::forget();
        tables.write(44, row({"320", "0", "伺服器錯誤：%s"}) + row({"325", "0", "連線已經中斷"}));
        Application::surfaceChanged(1280, 720);
        CMessageHandler::getInstance()->start();
        engine::director::replaceScene(scene);
        engine::director::step(0);
    }
    ~CoreStage() override {
        MessageUtil::getInstance()->close();
        // The fixture's own reference goes before the director is reset.
        scene = nullptr;
        engine::director::reset();
    }

    // Lets the network deliver; no game time passes.
    static bool comes(const std::function<bool()>& what) {
        // The limit is 20 seconds of real time, since the steps below pass 0 seconds of game time.
        auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!what()) {
            if (std::chrono::steady_clock::now() > limit) return false;
            std::this_thread::yield();
            engine::director::step(0);
        }
        return true;
    }

    TableFolder tables;
    engine::Ref<engine::Scene> scene = engine::Scene::create();
};
