#pragma once

namespace engine {

// What the action progressTo drives: progress sprites and loading bars are nodes that are also one of these.
class ProgressTarget {
  public:
    virtual void setPercent(float percent) = 0;  // clamps to 0 … 100
    virtual float percent() const = 0;

  protected:
    ~ProgressTarget() = default;
};

}  // namespace engine
