#pragma once

class Screen;

// For a screen that leads to other features: whether the one that covered it has just closed. What was done
// there may count here.
class WayBack {
  public:
    bool isOver(const Screen& screen);

  private:
    bool covered_ = false;
};
