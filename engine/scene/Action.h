#pragma once
#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/scene/Node.h"

namespace engine {

// Something that happens to a node over time: node->run(sequence({fadeIn(0.2f), delay(1), removeSelf()})).
// By-actions add up; to-actions take their start when they start and end exactly on their target.
class NodeAction : public Object {
  public:
    float duration() const { return duration_; }

    // The first step of a run, in the frame after Node::run.
    virtual void start(Node&) {}
    // progress from 0 to 1; called with 1 exactly once, at the end.
    virtual void apply(Node& node, float progress) = 0;
    virtual Ref<NodeAction> clone() const = 0;
    // Returns the time left over, negative while it goes on.
    virtual float advance(Node& node, float seconds);
    virtual void restart();

    // Inside Node::run, for what must not show for one more frame (a picture that fades in).
    virtual void prepare(Node&) {}
    // Taken off its node before or at its end; does nothing more.
    virtual void stop(Node&) { stopped_ = true; }

  protected:
    explicit NodeAction(float duration = 0) : duration_(duration > 0 ? duration : 0) {}
    bool isStarted() const { return started_; }
    bool isStopped() const { return stopped_; }
    float duration_ = 0;

  private:
    friend class Timeline;
    float elapsed_ = 0;
    bool started_ = false, stopped_ = false, running_ = false;
};

Ref<NodeAction> moveTo(float seconds, Vec2 position);
Ref<NodeAction> moveBy(float seconds, Vec2 offset);
Ref<NodeAction> scaleTo(float seconds, float factor);
Ref<NodeAction> scaleTo(float seconds, float x, float y);
Ref<NodeAction> rotateTo(float seconds, float degrees);
Ref<NodeAction> rotateBy(float seconds, float degrees);
Ref<NodeAction> fadeTo(float seconds, int opacity);
Ref<NodeAction> fadeIn(float seconds);  // always from 0
Ref<NodeAction> fadeOut(float seconds);
Ref<NodeAction> tintTo(float seconds, Color color);
Ref<NodeAction> tintBy(float seconds, int red, int green, int blue);
Ref<NodeAction> blink(float seconds, int times);
Ref<NodeAction> shake(float seconds, float strength);         // grows, and ends where it began
Ref<NodeAction> fallOffShake(float seconds, float strength);  // strong at once, then dies away
Ref<NodeAction> progressTo(float seconds, float percent);     // of a node that is a ProgressTarget
Ref<NodeAction> delay(float seconds);
Ref<NodeAction> call(std::function<void(Node*)> code);  // runs only while the node lives
Ref<NodeAction> call(Handler<> handler);                // with an owner of its own
Ref<NodeAction> show();
Ref<NodeAction> hide();
Ref<NodeAction> place(Vec2 position);
Ref<NodeAction> removeSelf();
// A custom action: code gets the node and the progress from 0 to 1.
Ref<NodeAction> custom(float seconds, std::function<void(Node&, float progress)> code);

Ref<NodeAction> sequence(std::vector<Ref<NodeAction>> steps);
Ref<NodeAction> together(std::vector<Ref<NodeAction>> parts);
// A round of zero length runs once a frame.
Ref<NodeAction> repeat(int times, Ref<NodeAction> action);
Ref<NodeAction> repeatForever(Ref<NodeAction> action);

Ref<NodeAction> easeSineIn(Ref<NodeAction> action);
Ref<NodeAction> easeSineOut(Ref<NodeAction> action);
Ref<NodeAction> easeInOut(Ref<NodeAction> action, float rate);
Ref<NodeAction> easeElasticOut(Ref<NodeAction> action, float period = 0.3f);

}  // namespace engine
