#pragma once

struct VItemData;

int strengthenLimit(const VItemData& item);

// Several levels at once, as far as the purse reaches.
struct Strengthening {
    int levels = 0;
    int cost = 0;  // of these levels, or of the first when not even that can be paid
    bool payable = true;

    static Strengthening upTo(int highest, int level, int coin);
};
