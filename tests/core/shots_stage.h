#pragma once
#include "core_stage.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "engine/ui/ImageView.h"

// The town on a surface of any shape; pictures of what a test opens there lie in the build folder, in shots/.
class ShotsStage : public CoreStage, public testing::WithParamInterface<engine::Size> {
  protected:
    ShotsStage() {
        Application::surfaceChanged(width(), height());
        for (const char* part : {"kit/town-far.jpg", "kit/town-near.png"}) {
            auto picture = engine::ImageView::create(part);
            picture->setPosition(engine::director::visibleCentre());
            scene->addChild(picture);
        }
    }
    void shoot(const std::string& name) {
        engine::director::draw();
        engine::files::createFolder(PACK_DIR "/../shots");
        std::string file = PACK_DIR "/../shots/" + name + "-" + std::to_string(width()) + ".png";
        EXPECT_TRUE(engine::writePng(file, engine::readFrame()));
    }

  private:
    static int width() { return static_cast<int>(GetParam().width); }
    static int height() { return static_cast<int>(GetParam().height); }
    engine::OffscreenSurface surface{width(), height()};
};

inline const auto everyShape =
    testing::Values(engine::Size{1280, 720}, engine::Size{960, 720}, engine::Size{1600, 720});
