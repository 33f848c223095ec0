#pragma once
#include "items/Reward.h"

class VGenSoul;
class VItem;

// What the server has granted, as replies tell it: what there is now, not what was added. Each goes where it
// belongs, with a line in the tip stack for what has become more. Told twice, it counts once.
namespace gains {

int put(const VItem& item);  // silently; how many there are more now

void coin(int total);  // less than there is changes nothing
void gold(int total);
void stack(const VItem& item);
void souls(const VGenSoul& record, int shownAs = Reward::souls);

}  // namespace gains
