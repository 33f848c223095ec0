#pragma once
#include <set>

namespace server {

// The part of a player that friends, mail and lineup share.
struct Friends {
    std::set<int> friends{101, 104, 107}, applicants{110, 113};  // role ids
};

}  // namespace server
