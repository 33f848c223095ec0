#pragma once
#include "core/Screen.h"
#include "GameLogic/NewVersionGame/items/Reward.h"

class TipLayer;

// Where it hides neither the widget nor leaves the screen.
void placeBeside(TipLayer* tip, const engine::Widget* touched);
// While the finger lies on the cell, the screen shows what the reward is.
void showTipWhileHeld(Screen* screen, engine::Widget* cell, const Reward& reward);
