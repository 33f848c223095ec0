#pragma once

#include "drawing/Canvas.h"

#include <string>

// Draws what a picture list asks for. The recipes stand in docs/sample-pack.md.
Canvas drawRecipe(const std::string& recipe);
