#pragma once
#include <functional>
#include <string_view>

#include "engine/base/Object.h"

// Timers of any counted object; nodes have the same calls as members. The owner is not kept alive, and no
// timer outlives it. A name stands for one timer of its owner: starting it again restarts it. At most one
// call a frame, no growing debt, never early; a late call does not shift the following ones.
namespace engine::scheduler {

// For what hands over messages: every frame, also when it lets no time pass or the game is paused; not while
// the loop is stopped.
void everyDelivery(Object* owner, std::function<void()> code);
void every(Object* owner, std::string_view name, float seconds, std::function<void()> code,
           float firstDelay = -1);
void after(Object* owner, std::string_view name, float seconds, std::function<void()> code);
void stop(Object* owner, std::string_view name);
void pause(Object* owner);
void resume(Object* owner);
size_t count();  // running timers, for tests

}  // namespace engine::scheduler
