#pragma once
#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/scene/Node.h"

namespace engine {

// Something that happens to a node over time: node->run(sequence({fadeIn(0.2f), delay(1), removeSelf()})).
// By-actions add up; to-actions take their start when they start and end exactly on their target.
class Action : public Object {
  public:
    float duration() const { return duration_; }
    int tag() const { return tag_; }
    Action* setTag(int tag) {
        tag_ = tag;
        return this;
    }

    // The first step of a run, in the frame after Node::run.
    virtual void start(Node&) {}
    // progress from 0 to 1; called with 1 exactly once, at the end.
    virtual void apply(Node& node, float progress) = 0;
    virtual Ref<Action> clone() const = 0;
    // Returns the time left over, negative while it goes on.
    virtual float advance(Node& node, float seconds);
    virtual void restart();

    // Inside Node::run, for what must not show for one more frame (a picture that fades in).
    virtual void prepare(Node&) {}
    // Taken off its node before or at its end; does nothing more.
    virtual void stop(Node&) { stopped_ = true; }

  protected:
    explicit Action(float duration = 0) : duration_(duration > 0 ? duration : 0) {}
    bool isStarted() const { return started_; }
    bool isStopped() const { return stopped_; }
    float duration_ = 0;

  private:
    friend class Timeline;
    float elapsed_ = 0;
    bool started_ = false, stopped_ = false, running_ = false;
    int tag_ = -1;
};

Ref<Action> moveTo(float seconds, Vec2 position);
Ref<Action> moveBy(float seconds, Vec2 offset);
Ref<Action> scaleTo(float seconds, float factor);
Ref<Action> scaleTo(float seconds, float x, float y);
Ref<Action> rotateTo(float seconds, float degrees);
Ref<Action> rotateBy(float seconds, float degrees);
Ref<Action> fadeTo(float seconds, int opacity);
Ref<Action> fadeIn(float seconds);  // always from 0
Ref<Action> fadeOut(float seconds);
Ref<Action> tintTo(float seconds, Color color);
Ref<Action> tintBy(float seconds, int red, int green, int blue);
Ref<Action> blink(float seconds, int times);
Ref<Action> shake(float seconds, float strength);      // grows, and ends where it began
Ref<Action> progressTo(float seconds, float percent);  // of a node that is a ProgressTarget
Ref<Action> delay(float seconds);
Ref<Action> call(std::function<void(Node*)> code);  // runs only while the node lives
Ref<Action> call(Handler<> handler);                // with an owner of its own
Ref<Action> show();
Ref<Action> hide();
Ref<Action> place(Vec2 position);
Ref<Action> removeSelf();
// A custom action: code gets the node and the progress from 0 to 1.
Ref<Action> custom(float seconds, std::function<void(Node&, float progress)> code);

Ref<Action> sequence(std::vector<Ref<Action>> steps);
Ref<Action> together(std::vector<Ref<Action>> parts);
// A round of zero length runs once a frame.
Ref<Action> repeat(int times, Ref<Action> action);
Ref<Action> repeatForever(Ref<Action> action);

Ref<Action> easeSineIn(Ref<Action> action);
Ref<Action> easeSineOut(Ref<Action> action);
Ref<Action> easeInOut(Ref<Action> action, float rate);
Ref<Action> easeElasticOut(Ref<Action> action, float period = 0.3f);

}  // namespace engine
