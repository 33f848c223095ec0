#pragma once

bool forgePieceOf(int generalId, int slot);  // false when the forge did not open
