#pragma once
#include <functional>

#include "engine/scene/Node.h"

enum ShowWinStyle { SHOW_WIN_DROP = 1, SHOW_WIN_POP = 2, SHOW_WIN_ELASTIC = 3 };
enum CloseWinStyle { CLOSE_WIN_SHRINK = 1 };
enum LittleTipStyle { LITTLE_TIP_SHAKE = 1, LITTLE_TIP_BOB = 2, LITTLE_TIP_PULSE = 3 };

// The stock animations of popups and controls. While the game is paused nothing moves, so popups are then
// open, or closed, at once.
class CommonAction {
  public:
    static bool nothingMoves();
    static void showWinAction(engine::Node* node, int style);
    // `done` gets the node, which stays where it is at scale 0.
    static void closeWinAction(engine::Node* node, int style, std::function<void(engine::Node*)> done = {});
    // Draws the eye to a control until its actions are stopped.
    static void littleTipAction(engine::Node* node, int style);
};
