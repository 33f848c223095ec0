#pragma once
#include "data/TableFolder.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "town_stage.h"

// The town on every shape of screen; the pictures lie in the build folder, in shots/.
class Look : public TownStage, public testing::WithParamInterface<engine::Size> {
  protected:
    Look() : surface(width(), height()) { Application::surfaceChanged(width(), height()); }
    static void shoot(const std::string& name) {
        engine::director::draw();
        engine::files::createFolder(PACK_DIR "/../shots");
        const std::string file = PACK_DIR "/../shots/" + name + "-" + std::to_string(width()) + ".png";
        EXPECT_TRUE(engine::writePng(file, engine::readFrame()));
    }

  private:
    static int width() { return static_cast<int>(GetParam().width); }
    static int height() { return static_cast<int>(GetParam().height); }
    engine::OffscreenSurface surface;
};

// Screens that are opened from the town one after the other.
class HubLook : public Look {
  protected:
    void close(const char* screen) {
        engine::Node* open = player->GetRegisterLayer(screen);
        ASSERT_TRUE(open) << screen;
        open->removeFromParent();
        run(0.1);
    }

    LogLines log;
    FinalMainLayer* hub = enter();
};

inline const auto everyShape =
    testing::Values(engine::Size{1280, 720}, engine::Size{960, 720}, engine::Size{1600, 720});
inline std::string sizeName(const testing::TestParamInfo<engine::Size>& size) {
    return std::to_string(static_cast<int>(size.param.width));
}
