#pragma once
#include <string_view>

#include "core/Screen.h"

// Short messages that rise in a band across the middle of the screen, above everything and out of the way of
// touches. GameApi::SendError feeds it.
class CommonTipLayer : public Screen {
  public:
    static void create(std::string_view text);  // above whatever shows

    CommonTipLayer();
    void AddTextString(std::string_view text);
    void standOverRewards();  // until all have gone: what was won lies below them, a page's title above
    void makeWay();  // what opens isn't covered by messages of before; those that just come belong to it

  private:
    void missAct(engine::Node* background);  // a line has been shown
    void removeItem(engine::Node* background);

    engine::Node* band_ = nullptr;
    engine::Node* container_ = nullptr;  // moves up by a slot for each line
    int lines_ = 0;
};
