#pragma once

#include "Carving.h"

#include <string>

// Maps and what stands on them.

struct LandLook {
    Colour tone = colours::paper;
    double grid = 80, gridX = 0, gridY = 0, gridOpacity = .24;
    double darkCorners = .5;
};
void paperLand(Canvas& c, const LandLook& look);
void darkenCorners(Canvas& c, double strength);
void river(Canvas& c, const Shape& course, double width);
void road(Canvas& c, const Shape& course);
// x, y: the middle of the foot.
void hills(Canvas& c, double x, double y, double width, double height, int seed);
void cloud(Canvas& c, double x, double y, double scale, double opacity = .9);
void bridge(Canvas& c, double x, double y);
void blossomBranch(Canvas& c);

// Kinds: hall, house (two storeys), tower, gate, tents, camp, altar, chest, board, stele, lots, spring.
// Tiles: slate, red, jade. x, y: the middle of the round base.
void building(Canvas& c, double x, double y, const std::string& kind, const std::string& tiles,
              bool pressed = false);
// That base alone, and the gold ring round it when the building is pressed.
void plinth(Canvas& c, double x, double y, double grain);
void baseRing(Canvas& c, double x, double y);
// One floor of a pagoda, as large as the picture; floors stand on each other without a gap.
void pagodaFloor(Canvas& c, const std::string& tiles);
