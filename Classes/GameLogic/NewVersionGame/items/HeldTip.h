#pragma once
#include <functional>

#include "core/Screen.h"
#include "items/Reward.h"

class TipLayer;

// Where it hides neither the widget nor leaves the screen.
void placeBeside(TipLayer* tip, const engine::Widget* touched);
// The screen shows what the reward is: after a tap on the cell, or while the finger lies there. After a quick
// tap the tip stays until the next one, so that it can be read.
void showTipWhenTapped(Screen* screen, engine::Widget* cell, const Reward& reward);
void showTipWhileHeld(Screen* screen, engine::Widget* cell, const Reward& reward);
void showTipWhileHeld(Screen* screen, engine::Widget* cell, std::function<engine::Ref<engine::Node>()> tip);
