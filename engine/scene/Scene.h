#pragma once
#include "engine/scene/Node.h"

namespace engine {

// The root of a tree that the director runs; as large as the window.
class Scene : public Node {
  public:
    Scene();
    static Ref<Scene> create() { return make<Scene>(); }
};

}  // namespace engine
