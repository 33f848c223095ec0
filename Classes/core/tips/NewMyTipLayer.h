#pragma once
#include "core/Screen.h"

// Asks before a gem is taken out of its hole; tells the answer once.
class NewMyTipLayer : public Screen {
  public:
    static engine::Ref<NewMyTipLayer> createGemUnsetTip(engine::Handler<bool> closeCallback,
                                                        std::string_view gem, int cost) {
        return engine::make<NewMyTipLayer>(std::move(closeCallback), gem, cost);
    }
    NewMyTipLayer(engine::Handler<bool> closeCallback, std::string_view gem, int cost);

  private:
    void answer(bool confirmed);
    engine::Handler<bool> closeCallback_;
};
