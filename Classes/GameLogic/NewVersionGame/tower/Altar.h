#pragma once

void showAltarFor(int gift);  // with an arrow at the beast that gives this item
