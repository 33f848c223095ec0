#pragma once
#include <string>

#include "engine/scene/Node.h"

// Pictures of a general by id, for every screen that shows one. Without such a general they are those of
// nobody. His head is headPicture() in items/Reward.h.
std::string namePicture(int generalId);
std::string fullPicture(int generalId);
std::string smallPicture(int generalId);    // the head that goes with the full picture
std::string soldierPicture(int generalId);  // what kind of soldiers he leads

// Layouts hold a general's name and the number of his grade once for each grade; one of each shows.
void showGrade(engine::Node* root, int generalId, int grade);
