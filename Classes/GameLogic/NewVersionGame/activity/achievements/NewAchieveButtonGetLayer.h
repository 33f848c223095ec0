#pragma once
#include "core/Screen.h"

// What one achievement gives, with the button that claims it. A touch beside it closes it.
class NewAchieveButtonGetLayer : public Screen {
  public:
    static engine::Ref<NewAchieveButtonGetLayer> create(int achievementId) {
        return engine::make<NewAchieveButtonGetLayer>(achievementId);
    }
    explicit NewAchieveButtonGetLayer(int achievementId);

  private:
    void BindData();
    void OnSure();

    const int achievementId_;
};
