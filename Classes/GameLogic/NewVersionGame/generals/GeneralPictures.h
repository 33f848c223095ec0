#pragma once
#include <string>
#include <string_view>

#include "engine/scene/Node.h"

// Pictures of a general by id, for every screen that shows one. Without such a general they are those of
// nobody.
std::string headPicture(int generalId);
std::string namePicture(int generalId);
std::string fullPicture(int generalId);
std::string smallPicture(int generalId);    // the head that goes with the full picture
std::string soldierPicture(int generalId);  // what kind of soldiers he leads

// Around the full picture, by the grade.
std::string gradeFrame(int grade);

// The head that tables and messages name by its own number.
std::string numberedHead(int number);

// The stars of his advance, in one picture; hidden without any.
void showStars(engine::Node* root, std::string_view image, int advance);

// Layouts hold a general's name and the number of his grade once for each grade; one of each shows.
void showGrade(engine::Node* root, int generalId, int grade);
