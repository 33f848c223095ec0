#pragma once
#include <map>

#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVPosInfo.pb.h"

namespace server {

// The part of a player that tower and lineup share: how the generals who fought in the tower left their last
// battle there, by general id. The others are fresh.
struct Wounds {
    std::map<int, VPosInfo> left;

    void apply(VGenInfo& general) const {
        auto found = left.find(general.genid());
        if (found == left.end()) return;
        general.set_soldiernum(found->second.cursoldiernum());
        general.set_rage(found->second.currage());
    }
};

}  // namespace server
