/*
 * Runs the timers and actions of all objects, with one timeline per owner and all timelines in a
 * single list. beginFrame() has to come before deliver() and tick(): it raises the frame number,
 * and what was started under the current number waits for the next. Callbacks may change the lists
 * being walked, so the walks go by index, stopping only empties a place, and each() clears the
 * empty places after a visit.
 */
#include "engine/scene/Timeline.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Action.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

// Sums of frame times miss round figures by a little; that must not cost a whole frame.
constexpr double secondsTolerance = 1e-4;

}  // namespace

// Never destroyed: objects with static storage may outlive every other static.
struct Timeline::All {
    std::vector<Timeline*> timelines;  // an empty place belonged to an object that has died
    unsigned frame = 1;
    bool untidy = false;
};

Timeline::All& Timeline::all() {
    static All& instance = *new All;
    return instance;
}

Timeline::Timeline(Object* owner)
    : owner_(owner), node_(dynamic_cast<Node*>(owner)), place_(all().timelines.size()) {
    all().timelines.push_back(this);
}

// Only empties the place: each() may be walking the list by index, and closes the gap when it is
// through.
Timeline::~Timeline() {
    all().timelines[place_] = nullptr;
    all().untidy = true;
}

Timeline* Timeline::of(Object* owner) {
    if (owner->closed_) return nullptr;
    if (!owner->timeline_) owner->timeline_ = new Timeline(owner);
    return owner->timeline_;
}

// Negative delays and intervals count as 0. Even a delay of 0 means the next frame at the
// earliest, as startedIn holds the timer back in this one.
void Timeline::start(Kind kind, std::string_view name, float delay, float interval,
                     std::function<void(float)> code) {
    stop(kind, name);
    auto timer = make<Timer>();
    timer->kind = kind;
    timer->name = name;
    timer->left = delay > 0 ? delay : 0;
    timer->interval = interval > 0 ? interval : 0;
    timer->code = std::move(code);
    timer->startedIn = all().frame;
    timers_.push_back(std::move(timer));
}

// The name counts for interval and once alone; for the other kinds, everything of that kind goes.
void Timeline::stop(Kind kind, std::string_view name) {
    bool named = kind == Kind::interval || kind == Kind::once;
    for (size_t i = 0; i < timers_.size(); ++i) {
        Timer* timer = timers_[i];
        if (!timer) continue;
        bool same = named
                        ? (timer->kind == Kind::interval || timer->kind == Kind::once) && timer->name == name
                        : timer->kind == kind;
        if (!same) continue;
        untidy_ = true;
        Ref<Timer> last = std::exchange(timers_[i], nullptr);  // what its code holds may look at the timers
    }
}

bool Timeline::has(Kind kind) const {
    return std::any_of(timers_.begin(), timers_.end(),
                       [&](auto& timer) { return timer && timer->kind == kind; });
}

void Timeline::stopTimers() {
    for (size_t i = 0; i < timers_.size(); ++i) {
        if (!timers_[i] || (timers_[i]->kind != Kind::interval && timers_[i]->kind != Kind::once)) continue;
        untidy_ = true;
        Ref<Timer> last = std::exchange(timers_[i], nullptr);
    }
}

// The mark running_ sits on the action itself, so one that already runs, on whichever node, is
// cloned instead of being restarted in the middle of its first run.
void Timeline::run(Ref<NodeAction> action) {
    if (!node_ || !action) return;
    if (action->running_) action = action->clone();
    action->restart();
    action->running_ = true;
    action->prepare(*node_);
    actions_.push_back({std::move(action), all().frame});
}

// The place is empty and the mark is off before stop() runs, so code called from there finds the
// action gone.
void Timeline::drop(size_t place) {
    Ref<NodeAction> action = std::exchange(actions_[place].action, nullptr);
    untidy_ = true;
    action->running_ = false;
    action->stop(*node_);
}

void Timeline::stopActions() {
    for (size_t i = 0; i < actions_.size(); ++i) {
        if (actions_[i].action) drop(i);
    }
}

bool Timeline::hasActions() const {
    return std::any_of(actions_.begin(), actions_.end(), [](auto& running) { return bool(running.action); });
}

// The size is read anew each round, so a timer started while another one's code is destroyed goes
// as well.
void Timeline::stopAll() {
    for (size_t i = 0; i < timers_.size(); ++i) {
        Ref<Timer> last = std::exchange(timers_[i], nullptr);
    }
    untidy_ = true;
    stopActions();
}

// Resuming counts as waking: after a resume in frame 7, timers go on in frame 8 and the time of
// frame 7 is not counted.
void Timeline::setPaused(bool paused) {
    if (paused_ && !paused) wake();
    paused_ = paused;
}

void Timeline::wake() { awakeSince_ = all().frame; }

size_t Timeline::timerCount() const {
    return std::count_if(timers_.begin(), timers_.end(), [](auto& timer) { return bool(timer); });
}

// Asked before each timer and action, so a callback that pauses the owner holds back the rest of
// the same walk. Frames count from 1 and awakeSince_ starts at 0, so a new timeline does not pass
// for one just woken.
bool Timeline::isWaiting() const {
    return paused_ || awakeSince_ == all().frame || (node_ && !node_->isRunning());
}

void Timeline::advanceTimers(float seconds) {
    for (size_t i = 0; i < timers_.size() && !isWaiting(); ++i) {
        // Keeps the timer and its code alive during the call: the code may stop its own timer, or
        // start others and so make the vector move its contents.
        Ref<Timer> timer = timers_[i];
        if (!timer || timer->startedIn == all().frame || timer->kind == Kind::delivery) continue;
        if (timer->kind == Kind::interval || timer->kind == Kind::once) {
            timer->left -= seconds;
            if (timer->left > secondsTolerance) continue;
            if (timer->kind == Kind::once) {
                // Cleared before the code runs, so that the code can start the same name again and
                // the new timer stays.
                timers_[i] = nullptr;
                untidy_ = true;
            } else {
                // Adding instead of setting keeps the rhythm: 0.1 late with an interval of 1
                // leaves 0.9. An interval of 0 skips the remainder below, which has no value for
                // 0, and fires every frame.
                timer->left += timer->interval;
                // Whole intervals that were missed are left out; the later ones stay where they were.
                if (timer->left <= secondsTolerance && timer->interval > 0) {
                    // With an interval of 0.5 and 0.25 left, a frame of 1.5 gives -1.25, and -0.75
                    // after the addition. The remainder is 0.25, so 0.25 is left: calls were due
                    // at 0.25, 0.75 and 1.25, one is made, and the next stays at 1.75.
                    timer->left = timer->interval - std::fmod(-timer->left, timer->interval);
                }
            }
        }
        timer->code(seconds);
    }
}

void Timeline::advanceActions(float seconds) {
    for (size_t i = 0; i < actions_.size() && !isWaiting(); ++i) {
        if (!actions_[i].action || actions_[i].startedIn == all().frame) continue;
        Ref<NodeAction> action = actions_[i].action;
        // Below 0 means the action goes on. If the place no longer holds it, drop() was called
        // during advance() and has done the rest.
        if (action->advance(*node_, seconds) < 0 || actions_[i].action != action) continue;
        actions_[i].action = nullptr;
        action->running_ = false;
        untidy_ = true;
    }
}

// Does not ask isWaiting(): deliveries also reach a paused owner or a node outside the running
// scene.
void Timeline::advanceDeliveries() {
    for (size_t i = 0; i < timers_.size(); ++i) {
        Ref<Timer> timer = timers_[i];
        if (timer && timer->kind == Kind::delivery && timer->startedIn != all().frame) timer->code(0);
    }
}

void Timeline::tidy() {
    std::erase_if(timers_, [](auto& timer) { return !timer; });
    std::erase_if(actions_, [](auto& running) { return !running.action; });
    untidy_ = false;
}

void Timeline::each(void (*visit)(Timeline&, float), float seconds) {
    All& everything = all();
    // The end is fixed beforehand: timelines added by callbacks wait for the next walk.
    for (size_t i = 0, end = everything.timelines.size(); i < end; ++i) {
        Timeline* timeline = everything.timelines[i];
        if (!timeline || (timeline->timers_.empty() && timeline->actions_.empty())) continue;
        Ref<Object> owner(timeline->owner_);  // lives through its own callbacks
        visit(*timeline, seconds);
        if (timeline->untidy_) timeline->tidy();
    }
    // Closing the gaps moves timelines, so each needs its new place_, or its destructor would
    // empty the wrong one.
    if (!everything.untidy) return;
    std::erase(everything.timelines, nullptr);
    for (size_t i = 0; i < everything.timelines.size(); ++i) everything.timelines[i]->place_ = i;
    everything.untidy = false;
}

void Timeline::beginFrame() { ++all().frame; }

void Timeline::deliver() {
    each([](Timeline& timeline, float) { timeline.advanceDeliveries(); }, 0);
}

// The timers of all objects run before the first action. An action started by a timer carries this
// frame's number and first advances in the next.
void Timeline::tick(float seconds) {
    each([](Timeline& timeline, float passed) { timeline.advanceTimers(passed); }, seconds);
    each([](Timeline& timeline, float passed) { timeline.advanceActions(passed); }, seconds);
}

size_t Timeline::count() {
    size_t sum = 0;
    for (Timeline* timeline : all().timelines) {
        if (timeline) sum += timeline->timerCount();
    }
    return sum;
}

// The timelines themselves stay with their owners and can be used again.
void Timeline::reset() {
    for (size_t i = 0; i < all().timelines.size(); ++i) {
        if (all().timelines[i]) all().timelines[i]->stopAll();
    }
}

}  // namespace engine
