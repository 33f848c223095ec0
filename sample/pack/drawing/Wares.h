#pragma once

#include "Carving.h"

// Small things of the trade: items, money, marks.

enum class Ware { Plaque, Seal, Coin };  // gear, material, what is used or spent

void ware(Canvas& c, double x, double y, double size, Ware kind, char32_t character);
void coin(Canvas& c, double x, double y, double diameter);
void ingot(Canvas& c, double x, double y, double size);

struct DiscColours {
    Colour light, dark, character, line;
};
constexpr DiscColours jadeDisc{0x86AE9A, 0x3F6B59, 0xF5EBD3, 0x1E332B};
constexpr DiscColours woodDisc{0xF0D09B, 0xB98245, 0x2A201A, 0x5E391B};
constexpr DiscColours redDisc{0xCF5B45, 0x8A251A, 0xFBE9C4, 0x5C1710};
constexpr DiscColours darkDisc{0x5A3A30, 0x24110E, 0xF6E7C6, 0x160B08};
void disc(Canvas& c, double x, double y, double diameter, char32_t character, const DiscColours& colours);

// A round vermilion seal in a lacquer rim; `cooling` sweeps dark lacquer over that part of it.
void skillSeal(Canvas& c, double x, double y, char32_t character, double radius = 44, double cooling = 0);
void redDot(Canvas& c, double x, double y, double radius = 10);

// The frame of an item or a general, with a ground washed in its quality's colour.
void cell(Canvas& c, double x, double y, double size, int quality);
// For the souls of generals: lacquer round dark paper.
void soulCell(Canvas& c, double x, double y, double size);
void emptyCell(Canvas& c, double x, double y, double size, bool locked);
void chosenRing(Canvas& c, double x, double y, double size);
