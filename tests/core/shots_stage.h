/*
 * Lays the far and near halves of the town's picture behind whatever a test opens, and moves them
 * to the visible centre at each update, so they follow a surface that changes.
 */
#pragma once
#include "Camera.h"
#include "core_stage.h"
#include "engine/ui/ImageView.h"

// The town's picture with a camera.
class ShotsStage : public CoreStage, public Camera {
  protected:
    ShotsStage() {
        auto town = engine::make<Middle>();
        for (const char* part : {"kit/town-far.jpg", "kit/town-near.png"}) {
            town->addChild(engine::ImageView::create(part));
        }
        town->startUpdate();
        scene->addChild(town);
    }

  private:
    struct Middle : engine::Node {
        void update(float) override { setPosition(engine::director::visibleCentre()); }
    };
};
