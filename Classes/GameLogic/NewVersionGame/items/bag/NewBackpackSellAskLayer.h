#pragma once
#include "core/Screen.h"
#include "msg/KqMItemSell.pb.h"

class VItem;

// Asks before something of worth is sold.
class NewBackpackSellAskLayer : public Screen {
  public:
    // Sells so many of the stack; of a precious one only after the player has agreed, on top of `screen`.
    static void sell(engine::Node* screen, const VItem& stack, int count, bool material);

    explicit NewBackpackSellAskLayer(ReqItemSellMsg request);
    void OnOk();
    void OnClose();

  private:
    ReqItemSellMsg request_;
};
