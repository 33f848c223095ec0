#pragma once
#include <string>

#include "engine/ui/Widget.h"

class VGenCombatPower;
class VSimpleGen;

// A general on a cell of the lineup: frame, level, head, stars and soldiers. Where several stand in one
// layout, their widgets end with a number.
void showGeneral(engine::Widget* cell, const VSimpleGen& general, const std::string& number = "");
void showGeneralName(engine::Widget* cell, const VSimpleGen& general);  // with the sign of the quality
void showSoldiers(engine::Widget* cell, const VGenCombatPower& power);
