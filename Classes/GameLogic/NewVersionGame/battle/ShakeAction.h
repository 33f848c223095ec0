#pragma once
#include "engine/scene/Action.h"

// Shakes a node about the place where it stands.
struct ShakeAction {
    static engine::Ref<engine::Action> create(float duration, float strength);  // stronger and stronger
};
struct FallOffShakeAction {
    static engine::Ref<engine::Action> create(float duration, float strength);  // weaker and weaker
};
