#pragma once
#include "Camera.h"
#include "core_stage.h"
#include "engine/ui/ImageView.h"

// The town's picture with a camera.
class ShotsStage : public CoreStage, public Camera {
  protected:
    ShotsStage() {
        for (const char* part : {"kit/town-far.jpg", "kit/town-near.png"}) {
            auto picture = engine::ImageView::create(part);
            picture->setPosition(engine::director::visibleCentre());
            scene->addChild(picture);
        }
    }
};
