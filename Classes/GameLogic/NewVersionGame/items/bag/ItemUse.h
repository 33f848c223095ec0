#pragma once

class VItem;

// Using up what lies in the bag. The server's answer doesn't name the stack, so another one can only be used
// when the last use has been answered.
void useItem(const VItem& stack, int count, int generalId = 0);  // gift boxes are opened, one at a time

struct ItemInUse {
    int position = -1, itemId = 0;
};
ItemInUse itemInUse();  // what the last use was of
