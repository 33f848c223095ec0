#pragma once
#include <vector>

#include "battle/BattleFaces.h"
#include "battle/FlightArmature.h"
#include "battle/FlightArmy.h"
#include "battle/SendArrow.h"
#include "core/GamePlayer.h"
#include "core/PendingBattle.h"
#include "core/Screen.h"
#include "vo/KqVFightMsg.pb.h"

struct RuseSkillNew;
struct _FlightSkill_;

constexpr int reinforcementRuse = 6;

enum FlightLogicState { FLIGHT_CREATED, FLIGHT_MARCH_IN, FLIGHT_READY, FLIGHT_FIGHTING, FLIGHT_OVER };

// The battle itself: both armies, who fights whom, and the outcome. It steps 1/60 s a frame, however long the
// frame was; the animations that deal the blows run by the frame's real time. Registered as "FlightLogic".
class FlightLogic : public Screen, public PendingBattle {
  public:
    FlightLogic();
    static engine::Ref<FlightLogic> create() { return engine::make<FlightLogic>(); }

    // ---- State
    FlightLogicState state() const { return state_; }
    bool isOver() const { return state_ == FLIGHT_OVER; }
    bool hasStarted() const { return started_; }        // the march-in has ended
    bool hasFightBegun() const { return fightBegun_; }  // somebody has attacked
    bool isFlightDialogue() const;                      // the talk of the first battle holds everything up
    int timeLeft() const;                               // seconds of the 90; 90 before the fight

    // ---- Pause. The 90 seconds wait as well.
    void puaseFlight();  // everything
    void resumeFlight();
    void stopClock();  // the 90 seconds alone, for the cut-in of a ruse
    void startClock();
    void puaseOtherArmyAni();  // the figures alone
    void resumeOtherArmyAni();

    // ---- End
    void exitFlight();       // the player leaves; nobody is told
    void flightInterrupt();  // the enemy was killed by somebody else
    void ResendResult() override;
    bool isResultResent() const { return isResent_; }
    VFightMsg doCountFMsg() const;

    // ---- Units
    const Armies& armies() const { return armies_; }
    FlightArmy* getArmyByPosId(int slot) const;
    std::vector<FlightArmy*> getOneLineArmy(bool ownSide) const;  // those that stand, by slot
    int getSelfGenCount() const;
    bool hasGenDead() const;
    void setArmy(engine::Ref<FlightArmy> army);  // in its slot; another one there goes
    void deleteArmy(int slot);                   // it falls
    void deleteArmyForHuanYing();                // so does the phantom
    void showRescueArmy();                       // the reinforcement of the sixth ruse

    FlightArmature& armature() { return armature_; }
    SendArrow& arrows() { return arrows_; }

    // ---- Targets
    FlightArmy* searchTarget(FlightArmy* army);
    std::vector<FlightArmy*> getSkillDirectToTarget(int casterSlot, int unitId);  // of its skill, by slot
    FlightArmy* getMinSolderArmy(bool ownSide) const;
    FlightArmy* getRandomArmy(bool ownSide) const;
    FlightArmy* getLastInTeamArmy(const FlightArmy* army) const;
    std::vector<FlightArmy*> getNearArmyByCount(const FlightArmy* army,
                                                int count) const;  // one more than count
    bool hasDaoArmy(bool ownSide) const;
    bool hasManArmy(bool ownSide) const;
    bool hasMaxFiftyBloodArmy(bool enemySide) const;

    // ---- Lasting effects of skills
    // What they change is handed back at their end, so that the unit is then as if they had never been.
    ArmyChange addBuffAttrib(int casterSlot, int targetSlot, const _FlightSkill_* row);
    ArmyChange addDeBuffAttrib(int casterSlot, int targetSlot, const _FlightSkill_* row);
    void endBuffAttrib(int casterSlot, int targetSlot, const _FlightSkill_* row, const ArmyChange& change);
    void endDeBuffAttrib(int targetSlot, const ArmyChange& change);
    void buffHandler(int unitId, int targetSlot, int casterSlot);  // what they do every 0.8 s
    void deleteArmyBuff(int type);

    // ---- Ruses of the player. A level of 0 means the one that the role has. Screens ask for the numbers,
    // too.
    void doRuseSkill(int skillId);
    std::vector<FlightArmy*> getRuseSkillDirectToTarget(int skillId) const;
    static float getRuseSkillNum(int skillId, int level);
    static float getRuseSkillExtraNum(const RuseSkillNew* row, int level);
    static float getRuseSkillTime(int skillId);  // how long it lasts, in seconds

    void forgetOrder() { figures_.clear(); }  // of the figures that stand: somebody has fallen or risen
    bool isSkillShowing() const { return skillShowing_; }  // the cut-in of a ruse: nobody walks

    // ---- Faces; none while they are not open
    static BattleHud* hud();
    static BattleDialogue* dialogue();
    // Over a unit, when there is a HUD.
    static void showNumber(FlightArmy* army, int value, int crit, int miss, bool heal, bool skillStyle);

  protected:
    void entered() override;
    void closed() override;
    void update(float seconds) override;

  private:
    void deleteArmyForRescue();  // its time is over
    template <class Test>
    bool hasStanding(bool ownSide, Test test) const;
    void armyAppearan();
    void armyReady();
    void armyFlight();
    void armyFlightEnd();
    void armyFlightEndCallBack();
    void flightTimeEnd();
    void halt(FlightArmyAct act);  // those that live
    void loseWith(FlightArmyAct act);
    bool isTimeOver() const;
    void goOnTalking();
    void marchIn();
    void fight();
    void makeRoom();
    void updateZOrder();

    FlightLogicState state_ = FLIGHT_CREATED;
    Armies armies_;
    FlightArmature armature_;
    SendArrow arrows_{this};
    std::vector<engine::Figure*> figures_;  // that stand, in drawing order
    VFightMsg result_;
    int pausedAt_ = 0, startTime_ = 0, pausedFor_ = 0, lastFrame_ = 0;  // on the server's clock
    bool started_ = false, fightBegun_ = false, skillShowing_ = false, rescueDue_ = false, isResent_ = false;
    int lastAttackBonus_ = 0;
};

inline FlightLogic* runningBattle() { return findScreen<FlightLogic>(); }  // or none
