#pragma once
#include <string>

#include "engine/scene/Node.h"

// What a battle has brought arrives on its board one thing after another, each with its sound. The board is
// complete from the start: things only wait unseen for their moment.
class Arrivals {
  public:
    void wait(float seconds) { due_ += seconds; }
    float seconds() const { return due_; }  // until the last one has arrived

    void press(engine::Node* seal);                         // hard, and the board feels it
    void set(engine::Node* thing, std::string sound = "");  // put down
    // Up to what they show already, from nothing; what follows need not wait.
    void count(engine::Node* label);
    void fill(engine::Node* bar);

  private:
    float due_ = 0;
};
