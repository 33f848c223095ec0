#pragma once
#include <google/protobuf/repeated_ptr_field.h>

#include <string>
#include <vector>

#include "core/Screen.h"
#include "vo/KqVReward.pb.h"

struct Reward;

enum BossFlightEndState { BOSS_FOUGHT = 0, BOSS_KILLED_BY_OTHERS = 1, BOSS_FOUGHT_WITH_TEXT = 2 };

// The outcome of a battle and what it brought, over the battlefield. It puts the reward into the stores as soon
// as it opens. Registered as "FlightEnd"; loaded once its panel stands.
class FlightEnd : public Screen {
  public:
    struct Outcome {
        bool win = false;
        VReward reward;
        std::vector<VSimpleGen> generals;  // in the order shown
        int bossSoldiers = 0, bossSoldiersLeft = 0;
        std::string text;  // who killed the boss, or who it was
        BossFlightEndState bossState = BOSS_FOUGHT;
    };

    static engine::Ref<FlightEnd> create(bool win, const VReward& reward,
                                         const google::protobuf::RepeatedPtrField<VSimpleGen>& generals);
    static engine::Ref<FlightEnd> create(bool win, const VReward& reward);  // with those who fought
    static engine::Ref<FlightEnd> create(bool win, const VReward& reward, int bossSoldiers,
                                         int bossSoldiersLeft, const char* text, BossFlightEndState state);
    explicit FlightEnd(Outcome outcome);

    // What the way back to the town depends on.
    static bool isWin;              // of the last battle whose outcome decides where it leads
    static int loseJumpId;          // what the loser wants to improve: 1 generals, 2 equipment, 3 training
    static bool isOnceAgainFlight;  // no way back: the same stage again

    void OnExitFlight();
    void onLoseTipsClick(int tip);
    void OnAgainFlight();

  protected:
    void entered() override;

  private:
    void showPanel();

    // FlightEndPanels.cpp
    void commShow();
    void showVictory();
    void showDefeat();
    void arenaShow();
    void soloPlayerShow();
    void spiritShow();
    void loadPanel(int number);
    void showGenerals(int expBeforeFull);
    void showGeneral(engine::Widget* panel, const VSimpleGen& general, int expBeforeFull);
    void placeGenerals();
    void takeOver();
    void takeReward();
    void takeRecruited();
    std::vector<Reward> rewards() const;
    void showRewards(bool withTips);
    void showReward(engine::Widget* panel, const Reward& reward);
    void onItemTipsShow(const Reward& reward);
    float letArrive();

    // ---- Once all has arrived
    bool hasNews() const;  // that covers the board and would be missed
    void showNews();
    void showRecruited();
    bool hasOpenedLegend() const;
    void showHardLevelOpenTip();

    Outcome outcome_;
    bool newsShown_ = false;
};
