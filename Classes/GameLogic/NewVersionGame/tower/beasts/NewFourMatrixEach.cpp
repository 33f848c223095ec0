#include "GameLogic/NewVersionGame/tower/beasts/NewFourMatrixEach.h"

#include <algorithm>
#include <cstdlib>

#include "core/BYGraySprite.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/base/Format.h"
#include "engine/scene/Action.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "GameLogic/NewVersionGame/battle/FlightMSG.h"
#include "GameLogic/NewVersionGame/battle/NewGeneralsArray.h"
#include "GameLogic/NewVersionGame/boss/SpiritManager.h"
#include "GameLogic/NewVersionGame/items/Reward.h"
#include "GameLogic/NewVersionGame/tower/beasts/BuyTipsLayer.h"
#include "GameLogic/NewVersionGame/tower/beasts/NewFourMatrix.h"
#include "msg/KqMFourBeast.pb.h"

using namespace engine;

namespace {

const std::string files = "ui/NewVersionUI/";
constexpr int noStageLeft = 1202;

// Where the frames lie while the first, second or third stage is in the middle; the last two mirror it.
struct Place {
    float x, y, scale;
    int brightness;
};
constexpr Place framePlaces[3][NewFourMatrixEachData::stages] = {{{0, -85, 1, 255},
                                                          {115, -70, 0.9f, 210},
                                                          {230, -35, 0.8f, 160},
                                                          {300, 10, 0.75f, 110},
                                                          {355, 65, 0.7f, 60}},
                                                         {{-150, -50, 0.9f, 210},
                                                          {0, -85, 1, 255},
                                                          {150, -50, 0.9f, 210},
                                                          {265, 0, 0.8f, 160},
                                                          {330, 50, 0.8f, 110}},
                                                         {{-290, 0, 0.8f, 160},
                                                          {-150, -50, 0.9f, 210},
                                                          {0, -85, 1, 255},
                                                          {150, -50, 0.9f, 210},
                                                          {290, 0, 0.8f, 160}}};

Place placeOf(int index, int middle) {
    constexpr int last = NewFourMatrixEachData::stages - 1;
    if (middle <= last / 2) return framePlaces[middle][index];
    Place place = framePlaces[last - middle][last - index];
    place.x = -place.x;
    return place;
}

Reward rewardOf(const FourMatrixInfo& stage) {
    const std::vector<Reward> goods = Reward::list(Reward::item, stage.data11);
    return goods.empty() ? Reward{} : goods.front();
}

// Asks before the stages begin anew.
class ResetQuestion : public Screen {
  public:
    explicit ResetQuestion(Handler<> confirmed)
        : Screen("NewFourMatrix_Reset", {.mainStaysTouchable = false}) {
        load("ui/NewVersionUI/NewFourMatrix_Reset.json");
        onClick("Button_Close", &ResetQuestion::close);
        onClick("Button_Cancel", &ResetQuestion::close);
        onClick("Button_Confirm", [confirmed](Widget*) { confirmed(); });
        popUp();
    }
};

}  // namespace

// ---- Ways in

void NewFourMatrixEach::createNFME(const RespOpenFourBeastBattleMsg& reply) {
    NewFourMatrixEachData::getInstance()->take(reply);
    auto town = Town::getInstance();
    if (town && !findScreen<NewFourMatrixEach>("NewFourMatrixEach")) {
        town->addChild(create(), Town::featureZ);
    }
    if (auto altar = findScreen<NewFourMatrix>("NewFourMatrix")) altar->removeFromParent();
}

void NewFourMatrixEach::outBattle() {
    constexpr int resultCame = 1, withoutResult = 2;
    auto data = NewFourMatrixEachData::getInstance();
    int& state = SpiritManager::getSpiritManager()->m_iFourBeastReturnState;
    if (state != resultCame) {
        state = withoutResult;
        data->m_bLastBattleWin = false;
    }
    if (!data->goTo(data->m_iFourBeastId)) return;
    if (data->m_bLastBattleWin) {
        data->m_bPassed[static_cast<size_t>(data->m_iStageIndex)] = true;
        data->m_iSurplusBattleTimes = std::max(data->m_iSurplusBattleTimes - 1, 0);
    }
    auto town = Town::getInstance();
    if (town && !findScreen<NewFourMatrixEach>("NewFourMatrixEach")) {
        town->addChild(create(), Town::featureZ);
    }
}

NewFourMatrixEach::NewFourMatrixEach()
    : Screen("NewFourMatrixEach", {.mainStaysTouchable = false, .statusStaysTouchable = false}),
      m_iBeastType(NewFourMatrixEachData::getInstance()->m_iBeastType),
      m_iDifficulty(NewFourMatrixEachData::getInstance()->m_iDifficulty),
      stageId_(NewFourMatrixEachData::getInstance()->stageId(0)),
      m_iCurIndex(NewFourMatrixEachData::getInstance()->m_iStageIndex),
      m_bReceived(NewFourMatrixEachData::getInstance()->m_bReceived),
      m_bPassed(NewFourMatrixEachData::getInstance()->m_bPassed) {
    load("ui/NewVersionUI/NewFourMatrix_Each.json");
    constexpr const char* titles[] = {"sixiangzhen_zhuque_text", "sixiangzhen_baihu_text",
                                      "sixiangzhen_xuanwu", "sixiangzhen_qinglong_text"};
    setPicture("ImageView_Title", files + "Common/" + titles[m_iBeastType - 1] + ".png");
    for (int difficulty = 0; difficulty < 4; ++difficulty) {
        setVisible("ImageView_Difficulty" + itostr(difficulty), difficulty == m_iDifficulty);
    }
    onClick("Button_Right", &NewFourMatrixEach::onLeft);
    onClick("Button_Left", &NewFourMatrixEach::onRight);
    onClick("Button_FaG", &NewFourMatrixEach::onCaA);
    onClick("Button_Sweep", &NewFourMatrixEach::onSweep);
    onClick("Button_Get", &NewFourMatrixEach::onGet);
    onClick("Button_Reset", &NewFourMatrixEach::onReset);
    onClick("Button_Buy", &NewFourMatrixEach::onBtnPlus);
    onClick("Button_Return", &NewFourMatrixEach::onReturn);
    onClick("ImageView_Award", &NewFourMatrixEach::onRewardTip);
    placeFrames(0);
    showStages();
    allowSteps(m_iCurIndex > 0, false);
    updateData();
    GameApi::playEffect(Sound::opening);
}

void NewFourMatrixEach::entered() {
    Screen::entered();
    constexpr int stageShows = 3;
    SpiritManager::getSpiritManager()->m_iFourBeastReturnState = stageShows;
}

// ---- Buttons

void NewFourMatrixEach::onLeft() { moveKuang(1); }
void NewFourMatrixEach::onRight() { moveKuang(-1); }

void NewFourMatrixEach::onCaA() {
    if (NewFourMatrixEachData::getInstance()->m_iSurplusBattleTimes == 0)
        return GameApi::SendError(noStageLeft);
    NewGeneralsArray::playAttackSound();
    addChild(
        NewGeneralsArray::create(ShowGenPosType_FourBeasts, {this, &NewFourMatrixEach::onGenArrayCalledBack}),
        2);
    if (const FourMatrixInfo* stage = info(m_iCurIndex)) GamePlayer::GetPlayer()->m_iScenceId = stage->data12;
}

void NewFourMatrixEach::onGenArrayCalledBack() {
    NewFourMatrixEachData::getInstance()->m_iFourBeastId = currentId();
    FlightMSG::getFlightMSGIndance()->fourBeastId = currentId();
    ReqBattleFourBeastCheckMsg request;
    request.set_fourbeastid(currentId());
    GameApi::SendMsg("ReqBattleFourBeastCheckMsg", &request);
}

void NewFourMatrixEach::onSweep() {
    GameApi::playEffect(Sound::click);
    ReqSweepFourBeastMsg request;
    request.set_fourbeastid(currentId());
    GameApi::SendMsg("ReqSweepFourBeastMsg", &request);
}

void NewFourMatrixEach::onGet() {
    GameApi::playEffect(Sound::click);
    receiving_ = m_iCurIndex;
    ReqReceiveMsg request;
    request.set_fourbeastid(currentId());
    GameApi::SendMsg("ReqReceiveMsg", &request);
}

void NewFourMatrixEach::onReset() {
    GameApi::playEffect(Sound::click);
    addChild(make<ResetQuestion>(Handler<>(this,
                                           [this] {
                                               constexpr int nothingPassed = 1209;
                                               GameApi::playEffect(Sound::click);
                                               if (std::ranges::none_of(m_bPassed, std::identity())) {
                                                   return GameApi::SendError(nothingPassed);
                                               }
                                               ReqResetMsg request;
                                               request.set_fourbeasttypeid(m_iBeastType);
                                               request.set_difficulty(m_iDifficulty);
                                               GameApi::SendMsg("ReqResetMsg", &request);
                                           })),
             2);
}

void NewFourMatrixEach::onBtnPlus() {
    const int left = NewFourMatrixEachData::getInstance()->m_iSurplusBuyTimes;
    addChild(BuyTipsLayer::create(m_iBeastType, left, BuyTipsLayer::price), 2);
}

void NewFourMatrixEach::onReturn() {
    GameApi::playEffect(Sound::closing);
    Ref<NewFourMatrixEach> self(this);
    removeFromParent();
    auto town = Town::getInstance();
    if (town && !findScreen<NewFourMatrix>("NewFourMatrix")) {
        town->addChild(NewFourMatrix::create(), Town::featureZ);
    }
}

void NewFourMatrixEach::onRewardTip() {
    GameApi::playEffect(Sound::click);
    const FourMatrixInfo* stage = info(m_iCurIndex);
    if (Ref<Node> tip = stage ? rewardOf(*stage).tip() : Ref<Node>()) addChild(tip, 2);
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
    m_bSweepLock = true;
    setButtonMode();
    allowSteps(false, false);
    std::vector<Ref<engine::NodeAction>> show;
    for (const FourBeastSweepRes& result : reply.fourbeastsweepreslist()) {
        const int index = result.fourbeastid() - stageId_;
        const FourMatrixInfo* stage = index >= 0 && index < stages ? info(index) : nullptr;
        if (!stage) continue;
        m_bPassed[static_cast<size_t>(index)] = m_bReceived[static_cast<size_t>(index)] = true;
        for (const VItem& item : result.showvitem()) {
            const std::string line = GameApi::GetString(
                stageGave, stage->data2, Reward{Reward::item, item.itemid(), item.num()}.name(), item.num());
            show.insert(show.end(), {delay(itemSeconds), call([line](Node*) { GameApi::SendError(line); })});
        }
        show.insert(show.end(),
                    {delay(stepSeconds), call([this](Node*) { moveKuang(1); }), delay(stampSeconds),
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
    if (const FourMatrixInfo* stage = info(index)) {
        const Reward reward = rewardOf(*stage);
        GameApi::SendError(gained, reward.name(), reward.count);
    }
    int& history = NewFourMatrixEachData::getInstance()->m_iMaxFourBeastIdHistory;
    history = std::max(history, stageId(index));
    m_bReceived[static_cast<size_t>(index)] = true;
    setButtonMode();
    if (index == m_iCurIndex && index < stages - 1) moveKuang(1);
}

void NewFourMatrixEach::resetLevel() {
    if (auto question = findScreen<Screen>("NewFourMatrix_Reset")) question->close();
    m_iCurIndex = 0;
    m_bReceived = m_bPassed = {};
    placeFrames(0);
    showStages();
    allowSteps(false, false);
}

// ---- The framePlaces

Widget* NewFourMatrixEach::frame(int index) const { return widget("ImageView_K" + itostr(index + 1)); }
Widget* NewFourMatrixEach::general(int index) const { return widget("ImageView_Gen" + itostr(index + 1)); }

const FourMatrixInfo* NewFourMatrixEach::info(int index) const {
    return CLoadXml::GetXml()->getFourMatrixInfoById(stageId(index));
}

void NewFourMatrixEach::placeFrames(float seconds) {
    for (int index = 0; index < stages; ++index) {
        Widget* picture = frame(index);
        if (!picture) continue;
        const Place place = placeOf(index, m_iCurIndex);
        picture->stopActions();
        if (seconds > 0) {
            picture->run(easeSineIn(engine::moveTo(seconds, {place.x, place.y})));
            picture->run(easeSineIn(scaleTo(seconds, place.scale)));
        } else {
            picture->setPosition(place.x, place.y);
            picture->setScale(place.scale);
        }
        const auto light = static_cast<uint8_t>(place.brightness);
        picture->setTint({light, light, light});
        if (Widget* image = general(index)) image->setTint({light, light, light});
        picture->setZ(stages - std::abs(index - m_iCurIndex));
    }
}

void NewFourMatrixEach::showStages() {
    const int history = NewFourMatrixEachData::getInstance()->m_iMaxFourBeastIdHistory;
    for (int index = 0; index < stages; ++index) {
        const FourMatrixInfo* stage = info(index);
        const bool passed = m_bPassed[static_cast<size_t>(index)];
        const std::string number = itostr(index + 1);
        if (stage) {
            setPicture("ImageView_Gen" + number, files + "general/image/" + itostr(stage->data15) + ".png");
        }
        if (!passed && stageId(index) > history && index != m_iCurIndex)
            BYGraySprite::setGray(general(index));
        // While a sweep is shown, its stamps come one after another.
        if (!m_bSweepLock) setVisible("ImageView_PASS" + number, passed);
    }
    showInfo();
}

void NewFourMatrixEach::showInfo() {
    const FourMatrixInfo* stage = info(m_iCurIndex);
    if (!stage) return;
    setPicture("ImageView_GenName", files + "general/Name/" + format("name%03d.png", {stage->data16}));
    setText("Label_Intro", stage->data13);
    auto area = widget<ScrollView>("ScrollView_Text");
    Widget* text = widget("Label_Intro");
    if (area && text) {
        area->setInnerSize(text->size());
        text->setPosition(0, area->innerSize().height);
        area->scrollToTop();
    }
    const Reward reward = rewardOf(*stage);
    setPicture("ImageView_Award", reward.picture());
    setPicture("ImageView_QualityKuang", reward.frame());
    setText("Label_AwardNum", "x" + itostr(reward.count));
    setButtonMode();
}

void NewFourMatrixEach::setButtonMode() {
    const auto current = static_cast<size_t>(m_iCurIndex);
    const bool free = !m_bSweepLock, passed = m_bPassed[current];
    const bool wasPassed = currentId() <= NewFourMatrixEachData::getInstance()->m_iMaxFourBeastIdHistory;
    for (auto [name, offered] : {std::pair("Button_FaG", free && !passed),
                                 {"Button_Get", free && passed && !m_bReceived[current]},
                                 {"Button_Sweep", free && !passed && wasPassed},
                                 {"Button_Reset", free}}) {
        if (Widget* button = widget(name)) {
            button->setTouchEnabled(offered);
            button->setBright(offered);
        }
    }
}

void NewFourMatrixEach::allowSteps(bool back, bool forward) {
    setEnabled("Button_Left", back);
    setEnabled("Button_Right", forward);
}

void NewFourMatrixEach::moveKuang(int step) {
    const int index = m_iCurIndex + step;
    if (m_bMoving || index < 0 || index >= stages) return;
    GameApi::playEffect(Sound::click);
    m_bMoving = true;  // two quick taps are one step
    run(call([this](Node*) { m_bMoving = false; }));
    m_iCurIndex = index;
    if (!m_bSweepLock) allowSteps(index > 0, index < stages - 1);
    constexpr float seconds = 0.3f;
    placeFrames(seconds);
    showStages();
}
