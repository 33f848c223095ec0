#pragma once

#include "Carving.h"

// Boards, buttons, sheets: what screens are built of. x, y: upper left corner unless said otherwise.

enum class Rank { Main, Plain };
enum class State { Normal, Pressed, Disabled };

// 4 more below the face is its side.
void button(Canvas& c, double x, double y, double width, double height, Rank rank, State state);
Colour buttonText(Rank rank, State state);
double buttonSink(State state);
// x, y: the middle.
void roundButton(Canvas& c, double x, double y, double diameter, std::string_view sign, Rank rank,
                 State state);

void tablet(Canvas& c, double x, double y, std::string_view name, bool red, bool pressed, double cord = 14);
void namePlate(Canvas& c, double x, double y, double width, double height);
void lacquerBand(Canvas& c, double x, double y, double width, double height, double radius = 6,
                 bool line = true);
void well(Canvas& c, double x, double y, double width, double height, double radius);
// What lies inside a well.
void barFill(Canvas& c, double x, double y, double width, double height, Colour light, Colour dark);
void hollow(Canvas& c, double x, double y, double width, double height);
void checkBox(Canvas& c, double x, double y, double size, bool on);
void tab(Canvas& c, double x, double y, double width, double height, bool on);
void tipBand(Canvas& c, double x, double y, double width, double height);

// The whole width of the screen; 8 above it belong to its shadow.
void statusBar(Canvas& c, double width, double height);
// What tablets hang from.
void rail(Canvas& c, double x, double y, double width);
// Groups on a sheet, ruled rather than boxed.
void groupPanel(Canvas& c, double width, double height);
void listRow(Canvas& c, double width, double height, bool chosen);

void sheet(Canvas& c, double x, double y, double width, double height, double radius = 4);
// A roller standing upright; x: its middle.
void roller(Canvas& c, double x, double y, double width, double height);
// An opened hand scroll.
void scroll(Canvas& c, double x, double y, double width, double height);
// Two short lines with a diamond, left and right of a title `room` wide. x, y: the title's middle.
void titleLines(Canvas& c, double x, double y, double room, double length);
// A sheet hanging between two lying rollers. x: the middle, y: the sheet's top.
void hangingScroll(Canvas& c, double x, double y, double width, double height, bool chosen);
