#pragma once
#include <array>

class RespOpenFourBeastBattleMsg;

// How far the player is with the beast that was opened last. Outlives the screens and the battle.
struct NewFourMatrixEachData {
    static constexpr int stages = 5;
    static NewFourMatrixEachData* getInstance();

    // A stage's id says beast (1 to 4), difficulty (0 to 3) and number (1 to 5).
    int stageId(int index) const { return m_iBeastType * 100 + m_iDifficulty * 10 + index + 1; }
    // Shows this stage; those before it are done. False for an id that no stage can have.
    bool goTo(int stageId);
    bool take(const RespOpenFourBeastBattleMsg& reply);

    int m_iBeastType = 1;
    int m_iStageIndex = 3;  // of the stage in the middle
    std::array<bool, stages> m_bReceived{}, m_bPassed{};
    int m_iFourBeastId = 0;  // stage of the last battle
    bool m_bLastBattleWin = false;
    int m_iSurplusBattleTimes = 0;
    int m_iDifficulty = 0;
    int m_iSurplusBuyTimes = 0;
    int m_iMaxFourBeastIdHistory = 0;  // stages up to this one can be swept
};
