#pragma once
#include <array>
#include <map>
#include <optional>

#include "engine/scene/Node.h"

class FinalMainLayer;

// What may carry a red dot on the town's main screen.
enum MainUI {
    MAIN_UI_SIGN_IN,
    MAIN_UI_MAIL,
    MAIN_UI_FRIEND,
    MAIN_UI_PAY,
    MAIN_UI_ACTIVE,  // the daily routines
    MAIN_UI_GENERAL,
    MAIN_UI_ACHIEVEMENT,
    MAIN_UI_ACTIVITY,
    MAIN_UI_TASK,
    MAIN_UI_TOWN,  // all of the following; no dot of its own
    MAIN_UI_KOMING,
    MAIN_UI_STONE,  // never shown
    MAIN_UI_RECRUIT,
    MAIN_UI_ARENA,
    MAIN_UI_GUILD,
    MAIN_UI_COUNT
};

// The red dots of the main screen and the town. Some are raised and cleared by features, others follow from
// what the stores say. They outlive the main screen: the next one shows the same dots.
class MainLayerAniManager {
  public:
    static MainLayerAniManager* getMainLayerAniManager();

    void setMainTipShow(MainUI slot, bool show);     // something waits there
    void setMainTipAniPlay(MainUI slot, bool play);  // its screen is closed
    bool isMainTipShown(MainUI slot) const;          // as it is drawn
    void updateAniAtOnce();
    void setMainHideBtnAniEnabled(bool shown);  // the row of buttons is unfolded

    // Every frame, by the main screen.
    void playMainUiAni();
    void setLevelUpInfo(bool inBattle);            // shows the popup once the role has risen a level
    void playMainMoneyAni();                       // coin or gold beats when it has changed
    void clearAniInfo(const FinalMainLayer* hub);  // that main screen is over

    // ---- What screens report. Times are on the server's clock.
    std::map<int, int> recruitFreeAt;  // by kind of recruiting, 1 and 3
    int lowRecruitFreeCount = -1;
    std::optional<int> komingRemainTime;  // when the next battle is allowed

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
    void change(MainUI slot, bool show);

    FinalMainLayer* hub_ = nullptr;
    std::array<engine::Node*, MAIN_UI_COUNT> markers_{};
    std::array<bool, MAIN_UI_COUNT> show_{}, play_{};
    bool folded_ = false;
    bool dirty_ = true;
    bool activityWaits_ = false;
    Watched watched_;
    int lastCheck_ = 0;
    int lastCoin_ = -1, lastGold_ = -1;
    int roleId_ = -1, oldLevel_ = 0, oldEnergy_ = 0, oldEnergyLimit_ = 0;
};
