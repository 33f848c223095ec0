/*
 * Keeps one shared record of the player's stage progress and rebuilds it from a stage id.
 */
#include "tower/beasts/NewFourMatrixEachData.h"

#include "msg/KqMFourBeast.pb.h"

NewFourMatrixEachData* NewFourMatrixEachData::getInstance() {
    static NewFourMatrixEachData data;
    return &data;
}

bool NewFourMatrixEachData::goTo(int stageId) {
    // 213 splits into beast 2, difficulty 1 and index 2; nothing is written until the range check
    // passes.
    const int beast = stageId / 100, difficulty = stageId / 10 % 10, index = stageId % 10 - 1;
    if (beast < 1 || beast > 4 || difficulty > 3 || index < 0 || index >= stages) return false;
    m_iBeastType = beast;
    m_iDifficulty = difficulty;
    m_iStageIndex = index;
    for (int i = 0; i < stages; ++i) {
        m_bPassed[static_cast<size_t>(i)] = m_bReceived[static_cast<size_t>(i)] = i < index;
    }
    return true;
}

bool NewFourMatrixEachData::take(const RespOpenFourBeastBattleMsg& reply) {
    if (!goTo(reply.maxfourbeastid())) return false;
    const auto current = static_cast<size_t>(m_iStageIndex);
    // goTo has just marked this stage as neither passed nor paid, so the reply's flags settle it.
    m_bPassed[current] = reply.ispass() == 1;
    m_bReceived[current] = reply.isrecived() == 1;
    m_iSurplusBattleTimes = reply.surplusbattletimes();
    m_iMaxFourBeastIdHistory = reply.maxfourbeastidhistory();
    return true;
}
