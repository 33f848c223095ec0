#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "activity/DailyScreen.h"
#include "msg/KqMActivity.pb.h"

// The activity centre: notices, timed activities with their tasks, and what every day brings. It is the first
// of the popups that follow entering the game.
class NewGameActivity : public DailyScreen {
  public:
    static engine::Ref<NewGameActivity> create() { return engine::make<NewGameActivity>(); }
    // Whether that time, on the server's clock, lies in one of today's two feasts, at which energy is given
    // away.
    static bool isInPhysicPowerTakeTime(int time);
    static bool isPowerOrBoss();  // something of every day waits
    NewGameActivity();

    // What the server says; the stores have it already.
    void initActivityItem(const RespActivityListMsg& list);
    void updateData();                          // the feast and the boss
    void updateItem();                          // the reward that was asked for last is taken
    void setChickenAnimationUnvisibleForCmd();  // the energy of this feast is taken

    void onNotice() { show(notices); }
    void onLatest() { show(latest); }
    void onEvery() { show(everyDay); }
    void onReward(engine::Widget* button);
    void onChicken();
    void onIvHero();
    void onClose();

    // ---- For the pages of every day. They begin hidden.
    static bool isCurSpiritChallengeTime();
    void UpdateChickenTextImg(int state) { showState("haohuadacan", "ImageView_Chicken_Time", state); }
    void UpdateHeroTextImg(int state) { showState("shijeiboss", "ImageView_Boss_Time", state); }
    void setChickenAnimationVisible() { setVisible("ImageView_Chicken_Animation", true); }
    void setChickenAnimationUnvisible() { setVisible("ImageView_Chicken_Animation", false); }
    void setHeroAnimationVisible() { setVisible("ImageView_Hero_Animation", true); }
    void setHeroAnimationUnvisible() { setVisible("ImageView_Hero_Animation", false); }

    // From the first or the last underscore on.
    static std::string getBeforeSecondString(const std::string& text);
    static std::string getFinalSecondString(const std::string& text);
    static void hint(const std::string& text);

  protected:
    void update(float seconds) override;
    void closed() override;

  private:
    // The first two are the types of activities, as the server numbers them.
    enum Tab { notices = 1, latest = 2, everyDay = 3 };
    enum DailyRow { feastRow = 1000, bossRow = 1001 };
    static constexpr int none = -1;
    struct Option {
        int id;
        std::string title, time;
        bool waits;
    };

    void show(Tab tab);
    void refreshTab();
    void fillOptions(const std::vector<Option>& options);
    void select(int id);
    void showPage();
    engine::Widget* openPage(const char* layout);  // an empty one, or what shows already
    void showNotice(const VActivityInfo& activity);
    void showTasks(const VActivityInfo& activity);
    void showFeast();
    void showBoss();
    void showState(const char* what, const char* picture, int state);

    Tab tab_ = notices;
    std::map<Tab, int> selected_;
    RespActivityListMsg m_activityList;
    Tab listed_ = notices;
    int shownPage_ = none;   // the activity whose page is open
    int m_iClaimTaskId = 0;  // whose reward was asked for
    long second_ = 0;
    std::array<int, 5> offers_{};  // what of the daily ones is open and waits
};
