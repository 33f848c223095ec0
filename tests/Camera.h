#pragma once
#include <gtest/gtest.h>

#include <string>

#include "core/start/Application.h"
#include "engine/files/Files.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "engine/scene/Director.h"
#include "Legible.h"

// Takes each picture on three shapes of screen; what is open fits itself to them. The pictures lie in the
// build folder, in shots/. What is hard to read or to hit is an error.
class Camera {
  public:
    Camera() { Application::surfaceChanged(1280, 720); }

    void shoot(const std::string& name) {
        engine::files::createFolder(PACK_DIR "/../shots");
        const std::string start = PACK_DIR "/../shots/" + name;
        for (const engine::Size shape :
             {engine::Size{1024, 768}, engine::Size{1600, 720}, engine::Size{1280, 720}}) {
            const int width = static_cast<int>(shape.width);
            Application::surfaceChanged(width, static_cast<int>(shape.height));
            engine::director::step(0.001f);  // in which screens find their new places
            engine::director::draw();
            const engine::Pixels picture = engine::readFrame();
            EXPECT_TRUE(engine::writePng(start + "-" + std::to_string(width) + ".png", picture));
            if (width == 1280) {
                EXPECT_EQ(legible::shortcomings(picture), "") << name;
            }
        }
    }

  private:
    engine::OffscreenSurface surface_{1600, 768};
};
