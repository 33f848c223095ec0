#pragma once
#include "core/Screen.h"
#include "msg/KqMRoleExquisiteTower.pb.h"

// The climb: the floor the role stands on with its guards, the one above, the box of a beaten floor, and the
// ways to battle, reset and shop.
class NewTowerLayer : public Screen {
  public:
    static engine::Ref<NewTowerLayer> create() { return engine::make<NewTowerLayer>(); }
    NewTowerLayer();
    void InitData(const RespEnterExquisiteTowerMsg& reply);
    void FloorAniAfterWin();  // up from the floor that was beaten in a battle
    void FloorAni();          // up from a floor whose box was opened
    void OnBoxFinish(const RespOpenExquisiteTowerBoxMsg& reply);
    // The server knows better where the role stands.
    void refresh(const RespEnterExquisiteTowerMsg& reply);
    void reconnected() override;
    void OnClose();

  private:
    // ---- Buttons
    void OnFight();
    void OnGenArrayCalledBack();
    void OnBox();
    void OnReset();
    void OnShop();

    // ---- What shows
    const TowerFloor* floor(int number) const;
    bool isTop() const { return state_.curfloor() >= state_.towerfloorlist_size(); }
    engine::Widget* addItem(float y);
    void InitDefaultFloor();
    void InitFloor(engine::Widget* item, const TowerFloor& floor);
    void InitCurrentFloor(const TowerFloor& floor);
    bool InitGarrison(const TowerFloor& floor);  // true while one of them stands
    void showBox(bool waits, bool opened);

    RespEnterExquisiteTowerMsg state_;
    engine::Widget *current_ = nullptr, *next_ = nullptr;  // items
    bool climbs_ = false;
    bool boxWaits_ = false;  // the floor is beaten, its box not yet opened
};
