#pragma once
#include <initializer_list>
#include <string>

#include "engine/text/Text.h"
#include "engine/ui/Layout.h"

// The start that fits the room, with dots for the rest.
std::string shortened(std::string_view text, engine::TextStyle style, float room);

// Writes what somebody else wrote, a name for example, in one line into the label: line breaks are spaces,
// and what is wider than the label's area, or the widest that its layout allows, ends with dots.
void setLine(engine::Node* root, std::string_view label, std::string_view text);
void setLine(engine::Node* root, std::string_view label, std::string_view text, float room);
// The same into a label with outline copies.
void setShadowLine(engine::Widget* label, std::string_view text, float room);

// Sets the labels in a row, as one sentence: from where the first one stands, or in the middle of the root.
// Empty ones take no gap.
void setInRow(engine::Node* root, std::initializer_list<const char*> labels, float gap = 0);
void setInMiddle(engine::Widget* root, std::initializer_list<const char*> labels, float gap = 0);
