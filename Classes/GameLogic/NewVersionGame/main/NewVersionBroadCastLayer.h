#pragma once
#include "core/Screen.h"

class RespBulletinMsg;
namespace engine {
class Label;
}

// News of the zone: one line at a time runs across the upper part of the town.
class NewVersionBroadCastLayer : public Screen {
  public:
    static engine::Ref<NewVersionBroadCastLayer> create() { return engine::make<NewVersionBroadCastLayer>(); }
    NewVersionBroadCastLayer();

    bool isReady() const { return ready_; }  // nothing shows
    void changeShowText(const RespBulletinMsg& news);

  private:
    void makePanelAndTextUnVisible();

    engine::Widget* panel_ = nullptr;
    engine::Widget* background_ = nullptr;
    engine::Label* line_ = nullptr;  // in the panel, which clips it
    bool ready_ = true;
};
