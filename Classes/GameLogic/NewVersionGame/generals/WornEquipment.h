#pragma once
#include <string>
#include <vector>

#include "engine/scene/Node.h"

class VEquipment;
class VItem;
class VSimpleGen;
struct VItemData;

// What generals wear: one piece in each of four slots, numbered as the equipment types 1 to 4.
namespace worn {

constexpr int slots = 4;

const VItem* inSlot(const VSimpleGen& general, int slot);  // none when it is empty
std::vector<VItem> candidates(int generalId, int slot);    // that lie in the bag

int value(const VItem& piece);  // what a piece adds at its strengthen level, without gems
int gemValue(int type, int level);
std::string attribute(int kind, int value);  // by name, as "攻擊+30"

// The two places for gems: "ImageView_lock1", "ImageView_MosaicGemPic1", "Label_GemAttrackAdd1", and the same
// with 2.
void showGems(engine::Node* root, const VEquipment& piece);

}  // namespace worn
