#pragma once

#include "Carving.h"

// A treasure chest, 124 wide. x, y: the middle of its foot.
void treasureChest(Canvas& c, double x, double y, bool open);
