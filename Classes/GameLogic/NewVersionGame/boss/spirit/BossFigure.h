#pragma once
#include <string>

namespace engine {
class Node;
}

// The two world bosses. Which of them a period has, its name in the table says.
namespace bosses {

int sideOf(int periodId);      // 1 or 2; 0 for neither
std::string nameOf(int side);  // "" for 0
// Name, figure and plinth on a screen; the layout's own remain for 0. The first boss is as large as said.
void show(engine::Node* screen, int side, float firstScale);

// A duration in the widgets "LabelAtlas_Hour", "LabelAtlas_Minute" and "LabelAtlas_Second", hours below 24.
void showTime(engine::Node* screen, long seconds);

}  // namespace bosses
