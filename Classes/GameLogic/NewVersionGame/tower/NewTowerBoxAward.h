#pragma once
#include "core/Screen.h"

class RespOpenExquisiteTowerBoxMsg;

// What a box of the tower gave. The climb goes on when it closes.
class NewTowerBoxAward : public Screen {
  public:
    static engine::Ref<NewTowerBoxAward> create() { return engine::make<NewTowerBoxAward>(); }
    NewTowerBoxAward();
    void InitData(const RespOpenExquisiteTowerBoxMsg& reply);

  protected:
    void closed() override;

  private:
    void OnClose();
};
