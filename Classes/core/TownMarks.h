#pragma once
#include <array>
#include <map>
#include <optional>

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

// What waits in the town: features report it, whatever screen is open, and the town marks it with a red dot.
class TownMarks {
  public:
    static TownMarks* getInstance();

    void setMainTipShow(MainUI slot, bool show);             // something waits there
    virtual void setMainTipAniPlay(MainUI slot, bool play);  // its screen is closed
    virtual void setLevelUpInfo(bool inBattle) = 0;  // shows the popup once the role has risen a level

    // ---- What screens report. Times are on the server's clock.
    std::map<int, int> recruitFreeAt;  // by kind of recruiting, 1 and 3
    int lowRecruitFreeCount = -1;
    std::optional<int> komingRemainTime;  // when the next battle is allowed

  protected:
    ~TownMarks() = default;
    void change(MainUI slot, bool show);

    std::array<bool, MAIN_UI_COUNT> show_{}, play_{};
    bool dirty_ = true;
};
