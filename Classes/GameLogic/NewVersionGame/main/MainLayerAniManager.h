#pragma once
#include <array>

#include "core/TownMarks.h"
#include "engine/scene/Node.h"

class FinalMainLayer;

// The red dots of the main screen and the town. Some are raised and cleared by features, others follow from
// what the stores say. They outlive the main screen: the next one shows the same dots.
class MainLayerAniManager final : public TownMarks {
  public:
    static MainLayerAniManager* getMainLayerAniManager();

    void setMainTipAniPlay(MainUI slot, bool play) override;  // of the town: its buildings are there, or gone
    bool isMainTipShown(MainUI slot) const;                   // as it is drawn
    void updateAniAtOnce();
    void setMainHideBtnAniEnabled(bool shown);  // the row of buttons is unfolded

    // Every frame, by the main screen.
    void playMainUiAni();
    void setLevelUpInfo(bool inBattle) override;
    void playMainMoneyAni();                       // coin or gold beats when it has changed
    void clearAniInfo(const FinalMainLayer* hub);  // that main screen is over

  private:
    struct Watched {  // of the stores: while it stays the same, so do the dots
        int second = -1, generals = -1, bag = -1, friends = -1;
        bool operator==(const Watched&) const = default;
    };
    static Watched watch();
    void addHubMarkers(FinalMainLayer* hub);
    void addMarker(MainUI slot, engine::Node* anchor, bool onBuilding);
    void derive();
    bool activityWaits(int now);
    void redraw();
    void controlMainTipAni(MainUI slot, bool show);

    FinalMainLayer* hub_ = nullptr;
    std::array<engine::Node*, MAIN_UI_COUNT> markers_{};
    bool folded_ = false;
    bool activityWaits_ = false;
    Watched watched_;
    int lastCheck_ = 0;
    int lastCoin_ = -1, lastGold_ = -1;
    int roleId_ = -1, oldLevel_ = 0, oldEnergy_ = 0, oldEnergyLimit_ = 0;
};
