#pragma once
#include <string>

// Pictures of a general by id, for every screen that shows one. Without such a general they are those of
// nobody. His head is headPicture() in items/Reward.h.
std::string namePicture(int generalId);
std::string fullPicture(int generalId);
std::string soldierPicture(int generalId);  // what kind of soldiers he leads
