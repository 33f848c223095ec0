#include "engine/base/Object.h"

namespace engine {

Object::~Object() {
    if (!watch_) return;
    watch_->object = nullptr;
    if (--watch_->references == 0) delete watch_;
}

Object::Watch* Object::watch() const {
    if (!watch_) watch_ = new Watch{this, 1};
    return watch_;
}

}  // namespace engine
