#pragma once

#include "Canvas.h"

#include <string>

// What a brush leaves behind when something happens: arcs, rings, splashes, fire, water.
// Kinds: slash, ring, splash, flame, wave, bolt, smoke, stones, leaves, rays. All fill their square.
Canvas brushStroke(const std::string& kind, double size, Colour colour);
