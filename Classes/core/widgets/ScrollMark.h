#pragma once
#include "engine/ui/ScrollView.h"

// Keeps a mark beside a list at the place of what it shows, from the list's top to its bottom. While
// everything fits there is none.
void followScrolling(engine::ScrollView* list, engine::Widget* mark);
// The same once, for whoever follows the scrolling himself.
void placeScrollMark(const engine::ScrollView* list, engine::Widget* mark);
