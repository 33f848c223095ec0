#pragma once
#include <map>

#include "login/LoginStep.h"

// The new role chooses the first of its generals out of three, and is made.
class FinalLoginInitGenLayer : public LoginStep {
  public:
    FinalLoginInitGenLayer();

    void RespSelectInitGeneral();  // the role is there
    using LoginStep::goOnAtOnce;   // it can't be made

  private:
    void offer(int place, const char* name, int generalId);
    void InitGenImg(engine::Widget* portrait, int generalId);
    void OnIdentiy(engine::Widget* portrait);
    void OnEnterSure();

    struct Offer {
        int generalId;
        engine::Widget *portrait, *bound;  // bound shows when this one is chosen
    };
    std::map<int, Offer> offers_;  // by the tags of the portraits
    int chosenId_ = 0;
};
