#include "engine/base/Object.h"

#include "engine/scene/Timeline.h"

namespace engine {

namespace {

// Far from zero, so that a reference taken and dropped in a destructor does not delete a second time.
constexpr int dying = 1 << 30;

}  // namespace

Object::~Object() {
    delete timeline_;
    if (!watch_) return;
    watch_->object = nullptr;
    if (--watch_->references == 0) delete watch_;
}

void Object::unreferenced() {
    references_ = dying;
    if (watch_) watch_->object = nullptr;
    delete this;
}

void Object::markClosed() {
    closed_ = true;
    if (timeline_) timeline_->stopAll();
}

Object::Watch* Object::watch() const {
    if (!watch_) watch_ = new Watch{this, 1};
    return watch_;
}

}  // namespace engine
