/*
 * Turns calls for any counted object into timers on its Timeline, which is made when first needed.
 * A closed owner gets none, so starting something on it does nothing.
 */
#include "engine/scene/Scheduler.h"

#include "engine/scene/Timeline.h"

namespace engine::scheduler {

// Deliveries have no name: a second one for the same owner replaces the first.
void everyDelivery(Object* owner, std::function<void()> code) {
    auto* timeline = Timeline::of(owner);
    if (!timeline) return;
    timeline->start(Timeline::Kind::delivery, {}, 0, 0, [code = std::move(code)](float) { code(); });
}

// With 2 seconds and a first delay of 0.5, calls fall due at 0.5, 2.5 and 4.5.
void every(Object* owner, std::string_view name, float seconds, std::function<void()> code,
           float firstDelay) {
    auto* timeline = Timeline::of(owner);
    if (!timeline) return;
    timeline->start(Timeline::Kind::interval, name, firstDelay < 0 ? seconds : firstDelay, seconds,
                    [code = std::move(code)](float) { code(); });
}

void after(Object* owner, std::string_view name, float seconds, std::function<void()> code) {
    auto* timeline = Timeline::of(owner);
    if (!timeline) return;
    timeline->start(Timeline::Kind::once, name, seconds, 0, [code = std::move(code)](float) { code(); });
}

// Stops what after() started too, since both kinds share their names.
void stop(Object* owner, std::string_view name) {
    if (auto* timeline = Timeline::existing(owner)) timeline->stop(Timeline::Kind::interval, name);
}

// Makes the timeline if there is none, so that timers started later wait too.
void pause(Object* owner) {
    if (auto* timeline = Timeline::of(owner)) timeline->setPaused(true);
}

void resume(Object* owner) {
    if (auto* timeline = Timeline::existing(owner)) timeline->setPaused(false);
}

size_t count() { return Timeline::count(); }

}  // namespace engine::scheduler
