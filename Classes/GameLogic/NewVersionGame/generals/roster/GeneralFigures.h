#pragma once
#include <array>
#include "data/GeneralRows.h"
#include "engine/scene/Node.h"

class VGenInfo;
class VSimpleGen;

// What the list and the pages of the generals screen show alike.
constexpr int topRank = 5;  // stars for the advance

// By attribute: 1 attack, 2 defence, 3 soldiers, 5 critical, 6 dodge, 7 hit. Speed, the fourth, never shows.
using Figures = std::array<int, 8>;
Figures figuresOf(const VGenInfo& general);

// Full where no further level exists.
int experiencePercent(const VSimpleGen& general);
// "Label_GenName" in the colour of the quality, "ImageView_qualityFrame" around the head.
void showName(engine::Node* root, const GEN_ID_CONFIG& general, int quality);
