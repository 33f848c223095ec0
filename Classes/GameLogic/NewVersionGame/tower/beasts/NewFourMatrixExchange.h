#pragma once
#include "core/Screen.h"

// What one beast gives can be exchanged for the next one's.
class NewFourMatrixExchange : public Screen {
  public:
    NewFourMatrixExchange();
    void updateConversionLayer();  // what the player has, in red where it is too little

  private:
    void showItem(engine::Widget* row, const char* picture, const char* room, int itemId);

    int bagChanges_ = 0;
};
