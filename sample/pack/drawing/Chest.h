#pragma once

#include "Carving.h"

// A treasure chest, 124 wide. x, y: the middle of its foot.
void treasureChest(Canvas& c, double x, double y, bool open);

// A bronze bowl, 200 wide, heaped with money. x, y: the middle of its foot.
void treasureBowl(Canvas& c, double x, double y);
