/*
 * Shows the five stages of one beast and difficulty, and sends the requests to fight, sweep, fetch
 * a reward or start anew. Progress lives in NewFourMatrixEachData, which createNFME fills from the
 * server's reply and outBattle from the outcome of a battle, before either adds the screen.
 * readRecord then copies it into the screen's own flags, which the row and the buttons are drawn
 * from. While playReward runs its chain of actions, m_bSweepLock keeps the buttons off and the
 * flags from being read anew.
 */
#include "tower/beasts/NewFourMatrixEach.h"

#include <algorithm>

#include "battle/FlightMSG.h"
#include "battle/NewGeneralsArray.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "msg/KqMFourBeast.pb.h"
#include "tower/beasts/BuyTipsLayer.h"
#include "tower/beasts/NewFourMatrix.h"

using namespace engine;

namespace {

constexpr int noStageLeft = 1202;

// Asks before the stages begin anew.
class ResetQuestion : public Screen {
  public:
    explicit ResetQuestion(Handler<> confirmed) : Screen("NewFourMatrix_Reset") {
        load("ui/NewVersionUI/NewFourMatrix_Reset.json");
        onClick("Button_Close", &ResetQuestion::close);
        onClick("Button_Cancel", &ResetQuestion::close);
        // The question stays open here; resetLevel closes it by its screen name once the reply
        // comes.
        onClick("Button_Confirm", [confirmed](Widget*) { confirmed(); });
        popUp();
    }
    void reconnected() override { close(); }  // the stages below show whether they have begun anew
};

}  // namespace

// ---- Ways in

void NewFourMatrixEach::createNFME(const RespOpenFourBeastBattleMsg& reply) {
    using refusals::somethingWentWrong;
    // The record is taken first because a new screen reads beast, difficulty and stage from it in
    // its constructor. An id out of range leaves it untouched.
    if (!NewFourMatrixEachData::getInstance()->take(reply)) return GameApi::SendError(somethingWentWrong);
    auto town = Town::getInstance();
    if (auto stages = findScreen<NewFourMatrixEach>()) {
        stages->readRecord();
    } else if (town) {
        town->addChild(create(), Town::featureZ);
    }
    if (auto altar = findScreen<NewFourMatrix>()) altar->removeFromParent();
}

void NewFourMatrixEach::outBattle() {
    auto data = NewFourMatrixEachData::getInstance();
    int& state = SpiritManager::getSpiritManager()->m_iFourBeastReturnState;
    // Without a result for this battle, a win left from an earlier one must not count, so it is
    // cleared.
    if (state != SpiritManager::BEAST_RESULT_CAME) {
        state = SpiritManager::BEAST_WITHOUT_RESULT;
        data->m_bLastBattleWin = false;
    }
    // goTo marks the stages before the fought one as done and that one as open; a win then adds
    // its passed flag, with the reward still to be fetched. Before any battle the id is 0, which
    // goTo refuses.
    if (!data->goTo(data->m_iFourBeastId)) return;
    if (data->m_bLastBattleWin) {
        data->m_bPassed[static_cast<size_t>(data->m_iStageIndex)] = true;
        data->m_iSurplusBattleTimes = std::max(data->m_iSurplusBattleTimes - 1, 0);
        data->m_iMaxFourBeastIdHistory = std::max(data->m_iMaxFourBeastIdHistory, data->m_iFourBeastId);
    }
    auto town = Town::getInstance();
    if (town && !findScreen<NewFourMatrixEach>()) {
        town->addChild(create(), Town::featureZ);
    }
}

NewFourMatrixEach::NewFourMatrixEach()
    : Screen("NewFourMatrixEach", Covers::all),
      m_iBeastType(NewFourMatrixEachData::getInstance()->m_iBeastType),
      m_iDifficulty(NewFourMatrixEachData::getInstance()->m_iDifficulty),
      stageId_(NewFourMatrixEachData::getInstance()->stageId(0)) {
    load("ui/NewVersionUI/NewFourMatrix_Each.json");
    constexpr const char* titles[] = {"sixiangzhen_zhuque_text", "sixiangzhen_baihu_text",
                                      "sixiangzhen_xuanwu", "sixiangzhen_qinglong_text"};
    setPicture("ImageView_Title", "ui/NewVersionUI/Common/" + std::string(titles[m_iBeastType - 1]) + ".png");
    for (int difficulty = 0; difficulty < 4; ++difficulty) {
        setVisible("ImageView_Difficulty" + itostr(difficulty), difficulty == m_iDifficulty);
    }
    // Button_Right steps forward, though its handler is named onLeft: the row slides left.
    onClick("Button_Right", &NewFourMatrixEach::onLeft);
    onClick("Button_Left", &NewFourMatrixEach::onRight);
    onClick("Button_FaG", &NewFourMatrixEach::onCaA);
    onClick("Button_Sweep", &NewFourMatrixEach::onSweep);
    onClick("Button_Get", &NewFourMatrixEach::onGet);
    onClick("Button_Reset", &NewFourMatrixEach::onReset);
    onClick("Button_Buy", &NewFourMatrixEach::onBtnPlus);
    onClick("Button_Return", &NewFourMatrixEach::onReturn);
    onClick("ImageView_Award", &NewFourMatrixEach::onRewardTip);
    readRecord();
    GameApi::playEffect(Sound::opening);
}

void NewFourMatrixEach::readRecord() {
    const auto data = NewFourMatrixEachData::getInstance();
    updateData();
    // A running sweep keeps its own flags until it ends. The beast and difficulty of a screen are
    // fixed, so a record for others is not shown: with stageId_ 211, one starting at 221 is passed
    // over.
    if (m_bSweepLock || data->stageId(0) != stageId_) return;
    m_iCurIndex = data->m_iStageIndex;
    m_bReceived = data->m_bReceived;
    m_bPassed = data->m_bPassed;
    setShowMode(0);
    initShow();
    allowSteps(m_iCurIndex > 0, false);
}

// Sends what the selection sends to open the stages, so a reply handled by createNFME finds this
// screen and refreshes it through readRecord.
void NewFourMatrixEach::reconnected() {
    ReqOpenFourBeastBattleMsg request;
    request.set_fourbeasttypeid(m_iBeastType);
    request.set_difficulty(m_iDifficulty);
    GameApi::SendMsg(request);
}

void NewFourMatrixEach::entered() {
    Screen::entered();
    // Replaces the state left by the previous battle, so outBattle counts a win only if a result
    // comes after this.
    SpiritManager::getSpiritManager()->m_iFourBeastReturnState = SpiritManager::BEAST_STAGE_SHOWS;
}

// ---- Buttons

void NewFourMatrixEach::onLeft() { moveKuang(true); }
void NewFourMatrixEach::onRight() { moveKuang(false); }

void NewFourMatrixEach::onCaA() {
    if (NewFourMatrixEachData::getInstance()->m_iSurplusBattleTimes == 0)
        return GameApi::SendError(noStageLeft);
    LOG_DEBUG("NewFourMatrixEach::onCaA");
    NewGeneralsArray::playAttackSound();
    addChild(
        NewGeneralsArray::create(ShowGenPosType_FourBeasts, {this, &NewFourMatrixEach::onGenArrayCalledBack}),
        2);
    GamePlayer* player = GamePlayer::GetPlayer();
    if (const FourMatrixInfo* stage = info(m_iCurIndex)) player->m_iScenceId = stage->data12;
    LOG_DEBUG("PLAYER->m_iScenceId = %d", player->m_iScenceId);
}

void NewFourMatrixEach::onGenArrayCalledBack() {
    // Stored in the record because it outlives this screen; outBattle reads it to know which stage
    // was fought.
    NewFourMatrixEachData::getInstance()->m_iFourBeastId = currentId();
    FlightMSG::getFlightMSGIndance()->fourBeastId = currentId();
    ReqBattleFourBeastCheckMsg request;
    request.set_fourbeastid(currentId());
    GameApi::SendMsg(request);
}

void NewFourMatrixEach::onSweep() {
    GameApi::playEffect(Sound::click);
    ReqSweepFourBeastMsg request;
    request.set_fourbeastid(currentId());
    GameApi::SendMsg(request);
}

void NewFourMatrixEach::onGet() {
    // A second request would overwrite receiving_ while the first reply is still due.
    if (GameApi::awaitsReply("ReqReceiveMsg")) return;
    GameApi::playEffect(Sound::click);
    // The player may step on before the reply, and getReward is not told a stage, so the index is
    // noted here.
    receiving_ = m_iCurIndex;
    ReqReceiveMsg request;
    request.set_fourbeastid(currentId());
    GameApi::SendMsg(request);
}

void NewFourMatrixEach::onReset() {
    GameApi::playEffect(Sound::click);
    addChild(make<ResetQuestion>(Handler<>(this, &NewFourMatrixEach::onTipBuy)), 2);
}

void NewFourMatrixEach::onTipBuy() {
    constexpr int nothingPassed = 1209;
    GameApi::playEffect(Sound::click);
    if (std::ranges::none_of(m_bPassed, std::identity())) return GameApi::SendError(nothingPassed);
    ReqResetMsg request;
    request.set_fourbeasttypeid(m_iBeastType);
    request.set_difficulty(m_iDifficulty);
    GameApi::SendMsg(request);
}

void NewFourMatrixEach::onBtnPlus() {
    const int left = NewFourMatrixEachData::getInstance()->m_iSurplusBuyTimes;
    addChild(BuyTipsLayer::create(m_iBeastType, left, BuyTipsLayer::price), 2);
}

void NewFourMatrixEach::onReturn() {
    GameApi::playEffect(Sound::closing);
    // Removal from the parent may drop the last reference, and this one keeps the screen alive
    // until the method ends.
    Ref<NewFourMatrixEach> self(this);
    removeFromParent();
    auto town = Town::getInstance();
    if (town && !findScreen<NewFourMatrix>()) {
        town->addChild(NewFourMatrix::create(), Town::featureZ);
    }
}

void NewFourMatrixEach::onRewardTip() {
    GameApi::playEffect(Sound::click);
    if (Ref<Node> tip = rewardOf(m_iCurIndex).tip()) addChild(tip, 2);
}

// ---- Replies

void NewFourMatrixEach::updateData() {
    setText("LabelAtlas_TotalTime",
            CLoadXml::GetXml()->GetGlobalVariablesConfigt("Grade_four_battle_num_limit"));
    setText("LabelAtlas_LeftTime", itostr(NewFourMatrixEachData::getInstance()->m_iSurplusBattleTimes));
}

void NewFourMatrixEach::playReward(const RespSweepFourBeastMsg& reply) {
    constexpr int stageGave = 1378;
    constexpr float itemSeconds = 0.5f, stepSeconds = 0.5f, stampSeconds = 0.2f;
    if (m_bSweepLock) return;
    // Set before setButtonMode, which reads it to switch the buttons off, and released by the last
    // action below.
    m_bSweepLock = true;
    setButtonMode();
    allowSteps(false, false);
    std::vector<Ref<engine::NodeAction>> show;
    for (const FourBeastSweepRes& result : reply.fourbeastsweepreslist()) {
        // With stageId_ 211, result 213 gives index 2; ids outside the five stages are skipped.
        const int index = result.fourbeastid() - stageId_;
        const FourMatrixInfo* stage = index >= 0 && index < stages ? info(index) : nullptr;
        if (!stage) continue;
        m_bPassed[static_cast<size_t>(index)] = m_bReceived[static_cast<size_t>(index)] = true;
        for (const VItem& item : result.showvitem()) {
            const std::string line = GameApi::GetString(
                stageGave, stage->data2, Reward{Reward::item, item.itemid(), item.num()}.name(), item.num());
            // The line is copied into the action because it plays after the reply has been
            // handled.
            show.insert(show.end(), {delay(itemSeconds), call([line](Node*) { GameApi::SendError(line); })});
        }
        // A stage with two items takes 0.5 + 0.5 for the lines, 0.5 before the step and 0.2 before
        // the stamp, 1.7 seconds in sum. On the last stage moveKuang refuses the step, and the
        // stamp still comes.
        show.insert(show.end(),
                    {delay(stepSeconds), call([this](Node*) { onLeft(); }), delay(stampSeconds),
                     call([this, index](Node*) { setVisible("ImageView_PASS" + itostr(index + 1), true); })});
    }
    show.push_back(call([this](Node*) {
        m_bSweepLock = false;
        setButtonMode();
        allowSteps(m_iCurIndex > 0, false);
    }));
    run(sequence(show));
}

void NewFourMatrixEach::getReward() {
    constexpr int gained = 1210;
    const int index = receiving_;
    if (m_bReceived[static_cast<size_t>(index)]) return;
    const Reward reward = rewardOf(index);
    GameApi::SendError(gained, reward.name(), reward.count);
    int& history = NewFourMatrixEachData::getInstance()->m_iMaxFourBeastIdHistory;
    history = std::max(history, stageId(index));
    m_bReceived[static_cast<size_t>(index)] = true;
    setButtonMode();
    // Steps on only if the player still looks at that stage; after the fifth there is none.
    if (index == m_iCurIndex && index < stages - 1) onLeft();
}

void NewFourMatrixEach::resetLevel() {
    if (auto question = findScreen<Screen>("NewFourMatrix_Reset")) question->close();
    showResetEffect();
}

void NewFourMatrixEach::showResetEffect() {
    m_iCurIndex = 0;
    // m_iMaxFourBeastIdHistory stays, so a first stage within it can be swept right after the
    // reset.
    m_bReceived = m_bPassed = {};
    setShowMode(0);
    initShow();
    allowSteps(false, false);
}
