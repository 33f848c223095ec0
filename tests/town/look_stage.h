#pragma once
#include "Camera.h"
#include "LogLines.h"
#include "town_stage.h"

// The town with a camera.
class Look : public TownStage, public Camera {};

// Screens that are opened from the town one after the other.
class HubLook : public Look {
  protected:
    void close(const char* screen) {
        engine::Node* open = player->GetRegisterLayer(screen);
        ASSERT_TRUE(open) << screen;
        open->removeFromParent();
        run(0.1);
    }
    void show(const engine::Ref<engine::Node>& screen, const char* name) {
        hub->addChild(screen, 2);
        run(0.5);
        shoot(name);
        screen->removeFromParent();
    }

    LogLines log;
    FinalMainLayer* hub = enter();
};
