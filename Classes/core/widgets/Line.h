#pragma once
#include <string>

#include "engine/text/Text.h"
#include "engine/ui/Layout.h"

// The start that fits the room, with dots for the rest.
std::string shortened(std::string_view text, engine::TextStyle style, float room);

// Writes what somebody else wrote, a name for example, in one line into the label: line breaks are spaces,
// and what is wider than the label's area ends with dots.
void setLine(engine::Node* root, std::string_view label, std::string_view text);
void setLine(engine::Node* root, std::string_view label, std::string_view text, float room);
// The same into a label with outline copies.
void setShadowLine(engine::Widget* label, std::string_view text, float room);
