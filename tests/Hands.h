/*
 * Drives the running scene from a test by static helpers: a widget is found by its name, touched
 * in the middle of its world bounds, and steps of the director then let the effects unfold. A tap
 * passes no game time itself, so effects that need frames show only after `run`.
 */
#pragma once
#include <gtest/gtest.h>

#include <string>

#include "core/GamePlayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widget.h"

// What every stage of the game can do: let time pass, look for what is on the screen and touch it.
class Hands {
  public:
    static void run(double seconds) {
        // Rounds to whole frames: 0.5 seconds give 15.5 and so 15 steps, 0.01 seconds give 0.8 and
        // so none.
        for (int frames = static_cast<int>(seconds * 30 + 0.5); frames > 0; --frames) {
            engine::director::step(1 / 30.f);
        }
    }
    static bool isOpen(const char* screen) { return GamePlayer::GetPlayer()->GetRegisterLayer(screen); }
    static engine::Widget* find(const char* name) {
        return engine::director::runningScene()->find<engine::Widget>(name);
    }
    static std::string textOf(const char* name) {
        return engine::text(engine::director::runningScene(), name);
    }
    static engine::Vec2 middleOf(const char* name) {
        engine::Widget* widget = find(name);
        EXPECT_TRUE(widget) << name;
        const engine::Rect area = widget ? widget->worldBounds() : engine::Rect{};
        return {area.x + area.width / 2, area.y + area.height / 2};
    }
    static void tap(engine::Vec2 place) {
        engine::touch::began(0, place);
        engine::touch::ended(0, place);
    }
    static void tap(const char* name) { tap(middleOf(name)); }
};
