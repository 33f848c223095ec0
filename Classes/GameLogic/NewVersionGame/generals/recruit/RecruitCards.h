#pragma once
#include "engine/ui/Widget.h"

class VGenInfo;
class VGenSoul;

// How recruiting shows what came: a general on his large card, the small card of a result, and prices.

// Light behind a general that turns; its colour tells his quality.
void turnHalo(engine::Widget* halo, int quality, float secondsARound = 3);

// The moment of arrival: the piece is set down on its card, with its sound, and light bursts from under it.
void arrive(engine::Node* root, std::string_view piece, std::string_view halo);
// The same on the large card; then his name, his figures, and for a new general the seal.
void arriveOnScroll(engine::Node* reveal, bool isNew);

// The large card: portrait, name, grade, figures. It trembles until its actions are stopped.
void showGeneralCard(engine::Widget* card, const VGenInfo& general, float tremble);
// The figures, with what gear adds apart.
void updateTujianSmritiPart(engine::Widget* card, const VGenInfo& general);

// A small card: a general, or souls of one.
void showNewGeneral(engine::Widget* result, int generalId, float nameScale = 1, float secondsARound = 3);
void showSouls(engine::Widget* result, const VGenSoul& souls, float nameScale = 1);

// Red when the purse holds less than the price label says.
void showIfPayable(engine::Widget* price, int purse);
// The results of one and of ten share a layout: the price goes to the button that recruits again.
void placeAbove(engine::Widget* price, const engine::Widget* button);
