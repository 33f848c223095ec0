#pragma once

#include "Canvas.h"

#include <string>

// Full-screen backgrounds, 1600 x 960: the middle 1280 x 720 is always seen, the rest on other screen shapes.
// "town-near" is the exception: 1920 x 720 and clear, it slides over "town-far".
Canvas drawScene(const std::string& name);

// Fields for battles, numbered from 1; they differ in season and light.
Canvas drawBattlefield(int number);
