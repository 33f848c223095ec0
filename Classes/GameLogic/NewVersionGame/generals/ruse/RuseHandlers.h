#pragma once

// What was last asked of the server: a ruse into a place, or out of it (0). The answer doesn't say, and may
// come when the screen has closed.
struct PendingRuse {
    int skillId = 0, place = 0;
};
inline PendingRuse pendingRuse;
