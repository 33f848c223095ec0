#pragma once
#include <vector>

#include "GameLogic/NewVersionGame/login/LoginStep.h"

// The new role chooses the first of its generals out of three, and is made.
class FinalLoginInitGenLayer : public LoginStep {
  public:
    FinalLoginInitGenLayer();

    void RespSelectInitGeneral();  // the role is there
    using LoginStep::goOnAtOnce;   // it can't be made

  private:
    void offer(const char* place, int generalId);
    void InitGenImg(engine::Widget* portrait, int generalId);
    void OnIdentiy(int generalId);
    void OnEnterSure();

    struct Offer {
        int generalId;
        engine::Widget *portrait, *bound;  // bound shows when this one is chosen
    };
    std::vector<Offer> offers_;
    int chosenId_ = 0;
};
