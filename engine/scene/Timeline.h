#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

class NodeAction;
class Node;

// The timers and actions of one object. Behind Scheduler.h and Node; nothing else needs it. Callbacks may
// start and stop anything, the owner's own timers and life included.
class Timeline {
  public:
    enum class Kind {
        update,    // Node::update, every frame
        delivery,  // a function, every frame, also when no time passes
        interval,  // named
        once,      // named
    };

    explicit Timeline(Object* owner);
    ~Timeline();
    // None when the owner is closed: nothing starts on it any more.
    static Timeline* of(Object* owner);
    static Timeline* existing(const Object* owner) { return owner->timeline_; }

    // Replaces what stood under the same kind and name; interval and once share their names.
    void start(Kind kind, std::string_view name, float delay, float interval,
               std::function<void(float)> code);
    void stop(Kind kind, std::string_view name);
    bool has(Kind kind) const;
    void stopTimers();  // the named ones
    void run(Ref<NodeAction> action);
    void stopActions();
    bool hasActions() const;
    void stopAll();
    void setPaused(bool paused);
    // The owner joins the running scene: what it waited with starts with the next frame.
    void wake();
    size_t timerCount() const;

    // One frame of all timelines. Deliveries come first and also in a frame of 0 seconds.
    static void beginFrame();
    static void deliver();
    static void tick(float seconds);
    static size_t count();
    static void reset();

  private:
    struct Timer : Object {
        Kind kind;
        std::string name;
        double left, interval;
        std::function<void(float)> code;
        unsigned startedIn;
    };
    struct Running {
        Ref<NodeAction> action;
        unsigned startedIn;
    };
    struct All;
    static All& all();

    bool isWaiting() const;
    void advanceTimers(float seconds);
    void advanceActions(float seconds);
    void advanceDeliveries();
    void drop(size_t action);
    void tidy();
    static void each(void (*visit)(Timeline&, float), float seconds);

    Object* owner_;
    Node* node_;  // the owner, when it is one
    size_t place_;
    std::vector<Ref<Timer>> timers_;  // an empty place was stopped
    std::vector<Running> actions_;
    unsigned awakeSince_ = 0;
    bool paused_ = false, untidy_ = false;
};

}  // namespace engine
