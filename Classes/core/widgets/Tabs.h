#pragma once
#include "engine/ui/Layout.h"

// Slips at a scroll's left: the chosen one is red and comes out a little further.
void showChosen(engine::Node* root, std::string_view tab, bool chosen);
