#pragma once
#include <string>
#include <vector>

#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleRole.pb.h"

// The other players of the zone: friends to make, rivals to meet, voices in the chat.
namespace server {

const std::vector<VRole>& people();
const VRole* person(int roleId);
const VRole* personCalled(const std::string& name);
VSimpleRole inShort(const VRole& role);

}  // namespace server
