#pragma once
#include "engine/scene/Node.h"

// Leaves that fall over the whole screen.
class Leaf : public engine::Node {
  public:
    Leaf();

  private:
    void LeafCreat();
    void playLeafAnim(engine::Node& leaf);
};
