#pragma once
#include "core/Screen.h"
#include "msg/KqMRoleExquisiteTower.pb.h"

// Before the tower: its four boxes, what they hold, and the gate.
class NewTowerEnter : public Screen {
  public:
    static engine::Ref<NewTowerEnter> create() { return engine::make<NewTowerEnter>(); }
    NewTowerEnter();
    void InitData(const RespEnterExquisiteTowerMsg& reply);

  private:
    void OnBox();
    void OnEnter();
    void OnClose();

    RespEnterExquisiteTowerMsg state_;
};
