#pragma once

void showAltarFor(int rank);  // with an arrow at the beast whose gift that rank needs
