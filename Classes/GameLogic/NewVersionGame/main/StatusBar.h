#pragma once
#include <array>

#include "core/Screen.h"
#include "core/Town.h"
#include "core/widgets/CopiedLabel.h"

// The town's lower edge: coin, gold, energy, friends and the settings. Energy comes back here while a town
// is open.
class StatusBar : public Screen, public Covered {
  public:
    static constexpr int shownZ = 2000;

    StatusBar();
    static engine::Ref<StatusBar> create() { return engine::make<StatusBar>(); }

    // Off: untouchable and below the screens of the town. Stays off while a step of the guide is due.
    void setStatusBarEnabledAndZOrder(bool enabled);
    void letTouch(bool on) override { setStatusBarEnabledAndZOrder(on); }
    void setStatusBarEnabled(bool enabled);  // hidden when off
    engine::UiLayer* getStatusBarLayer() const { return ui(); }
    engine::Widget* getStatusBarWidget() const { return root(); }

    // Every frame, by the town's main screen.
    void updateStatus();
    void energyTip();

    void pulse(int panel);  // 0 coin, 1 gold: the figure beats three times

  private:
    struct Figures {
        int coin = -1, gold = -1, energy = -1, maxEnergy = -1, friends = -1, friendLimit = -1;
        bool operator==(const Figures&) const = default;
    };
    void onAdd(int panel);
    void onPnlStatus(int panel);
    void onPnlEnergy(engine::TouchEvent event);
    void showEnergyTip();
    void recoverEnergy();

    engine::Widget* tip_ = nullptr;
    std::array<CopiedLabel, 4> values_;
    CopiedLabel buyTimes_, nextRecoverTime_, recoverAllTime_, curTime_;
    Figures shown_;
    int friendsSeen_ = -1, vipSeen_ = -1;
    int tipShownAt_ = -1;
};
