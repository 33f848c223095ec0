#pragma once

// Asks the server to change the gems of a piece that a general wears in a slot. General, bag and money change
// with the reply, whatever screen is open then.
namespace gems {

void ReqHole(int generalId, int slot);
void ReqGemSet(int generalId, int slot, int bagPosition);
void ReqGemUnSet(int generalId, int slot, int gemItemId);
bool awaitsReply();  // to any of them

}  // namespace gems
