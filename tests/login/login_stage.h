/*
 * Runs the login scene under a director that is stepped by hand, with a practice server at the
 * other end, and lets a test act and see as a player does. A test orders the server's behaviour,
 * touches or types by node name, and then steps the game through comes, opens or settle until the
 * result can be checked. Player, scene and connection are shared by the whole process, so the
 * constructor sets them up and the destructor closes the connection and resets the director.
 */
#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include "core/GamePlayer.h"
#include "core/net/CMessageHandler.h"
#include "core/net/MessageUtil.h"
#include "core/start/Application.h"
#include "data/CLoadXml.h"
#include "engine/net/Http.h"
#include "engine/platform/Inspect.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/settings/Secrets.h"
#include "engine/settings/Settings.h"
#include "engine/ui/EditBox.h"
#include "Hands.h"
#include "login/FianalLoginScene.h"
#include "PracticeServer.h"
#include "TestFolder.h"

// The login scene with the sample pack, at the other end a practice server.
class LoginStage : public testing::Test, public Hands {
  protected:
    LoginStage() {
        using namespace engine;
        files::setSearchPaths({SOURCE_DIR "/sample/layouts/", PACK_DIR "/"});
        setSecretKeySource([] { return "the key of this device"; });
        // Members are built before this body runs, so the server already has its port.
        std::string web = "http://127.0.0.1:" + std::to_string(server.web);
        for (const char* service : {"web", "resources"}) platform::setOption(service, web);
        Application::surfaceChanged(1280, 720);
        CMessageHandler::getInstance()->start();
        CLoadXml::GetXml()->LoadTablesXml();
        GamePlayer::GetPlayer()->m_iChannelId = 2;
        GamePlayer::GetPlayer()->SetReLoginCode("");  // nobody has entered yet
        GamePlayer::GetPlayer()->m_iMainState = MainState::popupsToCome;
        director::replaceScene(FianalLoginScene::scene());
        director::step(0);
        // Keeps the scene's own timer from coming between the steps of a test.
        scene()->stopTimer("checkUpdate");
    }
    ~LoginStage() override {
        // The members are destroyed after this body, so the server is still there while the
        // connection closes.
        MessageUtil::getInstance()->close();
        engine::director::reset();
    }

    static FianalLoginScene* scene() { return FianalLoginScene::getInstance(); }

    // Game time passes only while nothing is on its way.
    bool comes(const std::function<bool()>& what, double seconds = 5) {
        // Twenty real seconds guard against a hang; `seconds` limits the game time, where the
        // default of 5 is about 150 steps. The condition is asked before each step, so one that
        // already holds costs none.
        auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!what()) {
            bool waiting = engine::http::pending() || MessageUtil::getInstance()->awaitedReplies() > 0;
            if (std::chrono::steady_clock::now() > limit || seconds < 0) return false;
            // With steps of 0 the timers of the game stand still, however long the reply takes.
            if (waiting) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            engine::director::step(waiting ? 0 : 1 / 30.f);
            if (!waiting) seconds -= 1 / 30.;
        }
        return true;
    }
    bool opens(const char* screen) {
        return comes([=] { return isOpen(screen); });
    }
    // Replies are in, popups have opened or closed.
    void settle() {
        comes([] { return !engine::http::pending() && MessageUtil::getInstance()->awaitedReplies() == 0; });
        run(0.5);
    }

    // Lines of the tip stack, the oldest first; each shows for about three seconds.
    static std::vector<std::string> tips() {
        std::vector<std::string> lines;
        // A lambda can't name itself, so it is handed to itself for the recursion.
        auto collect = [&](auto&& self, engine::Node& node) -> void {
            if (node.name() == "Label_TipContent") lines.push_back(engine::inspect::text(node));
            for (auto& child : node.children()) self(self, *child);
        };
        if (auto stack = GamePlayer::GetPlayer()->GetRegisterLayer("CommonTipLayer"))
            collect(collect, *stack);
        return lines;
    }

    // Only what a player can see.
    static engine::Node* find(const std::string& name) { return engine::inspect::find(name); }
    // A missing node gives a text with its name, so a comparison fails readably.
    static std::string text(const std::string& name) {
        engine::Node* node = find(name);
        if (auto field = dynamic_cast<engine::EditBox*>(node)) return field->text();  // also a password
        return node ? engine::inspect::text(*node) : "(no " + name + ")";
    }
    void tap(const std::string& name, int times = 1) {
        engine::Node* node = find(name);
        ASSERT_TRUE(node && engine::inspect::isTouchable(*node)) << name << " can't be touched";
        touch(*node, times);
    }
    // Whatever lies there.
    static void touch(engine::Node& node, int times = 1) {
        engine::Rect area = engine::inspect::shownArea(node);
        engine::Vec2 middle{area.x + area.width / 2, area.y + area.height / 2};
        // The tap by name hides the one from Hands, hence the qualified call.
        for (int i = 0; i < times; ++i) Hands::tap(middle);
    }
    void type(const std::string& field, const std::string& words) {
        auto box = dynamic_cast<engine::EditBox*>(find(field));
        ASSERT_TRUE(box) << field;
        // Clears the old text first. The tap then gives the field the keyboard, which insert
        // writes to.
        box->setText("");
        tap(field);
        engine::keyboard::insert(words);
        engine::keyboard::close();
    }

    TestFolder folder;
    PracticeServer server;
};
