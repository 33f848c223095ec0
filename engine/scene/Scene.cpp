/*
 * Anchors a scene at its lower left corner, in window size.
 */
#include "engine/scene/Scene.h"

#include "engine/scene/Director.h"

namespace engine {

Scene::Scene() {
    setAnchor({0, 0});
    setSize(director::windowSize());
}

}  // namespace engine
