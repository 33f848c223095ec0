#pragma once
#include "core/Screen.h"

// Announces the treasure boxes: a girl brings one, then its lights and the number of boxes come up.
class NewBoxAppearLayer : public Screen {
  public:
    static engine::Ref<NewBoxAppearLayer> create() { return engine::make<NewBoxAppearLayer>(); }
    NewBoxAppearLayer();
    void initBox(int count);

  private:
    void BindAni();
};
