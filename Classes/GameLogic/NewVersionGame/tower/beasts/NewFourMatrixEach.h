#pragma once
#include <array>

#include "core/Screen.h"
#include "items/Reward.h"
#include "tower/beasts/NewFourMatrixEachData.h"

class RespOpenFourBeastBattleMsg;
class RespSweepFourBeastMsg;
struct FourMatrixInfo;

// The five stages of a beast's difficulty in a row; what can be done concerns the one in the middle.
class NewFourMatrixEach : public Screen {
  public:
    static engine::Ref<NewFourMatrixEach> create() { return engine::make<NewFourMatrixEach>(); }
    NewFourMatrixEach();

    static void createNFME(const RespOpenFourBeastBattleMsg& reply);
    static void outBattle();  // the town opens again after a battle for one of the stages

    // ---- Replies
    void updateData();
    void playReward(const RespSweepFourBeastMsg& reply);
    void getReward();
    void resetLevel();
    void readRecord();  // shows how far the player is now
    void reconnected() override;

  protected:
    void entered() override;

  private:
    static constexpr int stages = NewFourMatrixEachData::stages;
    using Flags = std::array<bool, stages>;

    // ---- Buttons
    void onLeft();   // a step forward
    void onRight();  // a step back
    void onCaA();
    void onGenArrayCalledBack();
    void onSweep();
    void onGet();
    void onReset();
    void onTipBuy();  // confirmed
    void onBtnPlus();
    void onReturn();
    void onRewardTip();

    // ---- The row, in NewFourMatrixRow.cpp
    engine::Widget* frame(int index) const;
    engine::Widget* general(int index) const;
    int stageId(int index) const { return stageId_ + index; }
    int currentId() const { return stageId(m_iCurIndex); }
    const FourMatrixInfo* info(int index) const;
    Reward rewardOf(int index) const;
    bool isNext(int index) const;  // all before it is done
    void setShowMode(float seconds);
    void initShow();
    void showInfo();
    void setButtonMode();
    void showResetEffect();
    void allowSteps(bool back, bool forward);
    void moveKuang(bool forward);

    const int m_iBeastType, m_iDifficulty, stageId_;  // the last is that of the first stage
    int m_iCurIndex = 0;
    Flags m_bReceived{}, m_bPassed{};
    int receiving_ = 0;  // index of the stage whose reward was asked for
    bool m_bMoving = false, m_bSweepLock = false;
};
