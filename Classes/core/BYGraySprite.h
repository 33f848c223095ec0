#pragma once
#include "engine/scene/Node.h"

// Shows pictures without their colours. A picture that is loaded later has them again.
class BYGraySprite {
  public:
    static void setGray(engine::Node* picture);  // other nodes are left alone
    static void visit(engine::Node* tree);       // every picture in it that isn't hidden
};
