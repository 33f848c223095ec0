#pragma once

// Asks the server to put a piece of the bag on a general, or to take one off. Bag and general change with the
// reply, whatever screen is open then.
namespace wearing {

void ReqItemWear(int bagPosition, int generalId);
void ReqItemUnWear(int generalId, int slot);

}  // namespace wearing
