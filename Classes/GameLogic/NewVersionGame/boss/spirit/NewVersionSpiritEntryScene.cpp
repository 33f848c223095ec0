/*
 * Runs the hall of a boss that can be fought: strength, inspiration, remaining time and the
 * cool-down before the next battle. changeValueInThatLayer fills it from a server reply and may do
 * so again on the same screen, so it first stops what the earlier filling left running. Two
 * countdowns work side by side, one to the end of the period and one to the end of the cool-down,
 * and both compare a fixed time with the game clock. The cool-down decides through m_bCanChallenge
 * whether the lineup screen opens.
 */
#include "boss/spirit/NewVersionSpiritEntryScene.h"

#include <algorithm>

#include "battle/NewGeneralsArray.h"
#include "boss/spirit/BossFigure.h"
#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"

using namespace engine;

namespace {

// Starting and stopping go by this name, so the places that use it have to share it.
constexpr const char* coolDownTimer = "cool-down";

// What is pressed shrinks under the finger.
void shrink(Widget* widget, TouchEvent event) { widget->setScale(event == TouchEvent::pressed ? 0.8f : 1); }

}  // namespace

NewVersionSpiritEntryScene::NewVersionSpiritEntryScene() : Screen("NewVersionSpiritEntryScene") {
    load("ui/NewVersionUI/NewWorldBossBattleLayer_3.json");
    onClick("Button_Close", [this](Widget*) { removeFromParent(); });
    onClick("Button_BuZhen", &NewVersionSpiritEntryScene::onBtnChallenge);
    // Touches instead of clicks, because the sign has to shrink when pressed and grow back
    // afterwards.
    if (Widget* gold = widget("ImageView_GuWuGold")) {
        gold->onTouch(this, [this](Widget* sign, TouchEvent event) {
            onSpire(sign, event, ReqSoulEncourage::COST_GOLD);
        });
    }
    if (Widget* coin = widget("ImageView_GuWuCoin")) {
        coin->onTouch(this, [this](Widget* sign, TouchEvent event) {
            onSpire(sign, event, ReqSoulEncourage::COST_COIN);
        });
    }
    if (Widget* clear = widget("Button_Clear")) clear->onTouch(this, &NewVersionSpiritEntryScene::onClearCD);
}

Ref<NewVersionSpiritEntryScene> NewVersionSpiritEntryScene::create(const SpiritData& data) {
    auto hall = create();
    hall->changeValueInThatLayer(data);
    SpiritManager::getSpiritManager()->saveCurData(data);
    return hall;
}

// What was shown may be out of date after a break. The reply to this request fills the hall anew.
void NewVersionSpiritEntryScene::reconnected() { GameApi::SendMsg("ReqSoulsEnterMsg"); }

// ---- Replies

void NewVersionSpiritEntryScene::changeValueInThatLayer(const SpiritData& data) {
    const int total = data.soulTotalSoldier;
    // Cut down to a whole percent, so the bar is full only at full strength: 999 of 1000 gives 99.
    // A total of 0 gives an empty bar.
    const auto percent = total > 0 ? static_cast<int>(100. * data.soulCurSoldier / total) : 0;
    setPercent("LoadingBar", static_cast<float>(percent));
    setText("Label_BossCurHp", itostr(data.soulCurSoldier));
    setText("Label_BossTotalHp", itostr(total));
    GamePlayer::GetPlayer()->SetBossBlood(total);
    refreshInspireData(data.inspireAttAdd, data.inspireDefAdd);

    constexpr float firstBossScale = 0.62f;
    // The side is remembered for the result of a battle, which takes the boss's name from it. An
    // unknown period leaves the side and the figure as they were.
    if (const int side = bosses::sideOf(data.soulId); side != 0) {
        SpiritManager::getSpiritManager()->m_iSpiritBossSide = side;
        bosses::show(root(), side, firstBossScale);
    }

    m_iPrepareBattleTime = data.prepareBattleTime;
    // The old timer goes first, since the new data may bring another end. myUpdate then sets
    // m_bCanChallenge, and a timer starts only if there is still something to wait for.
    stopTimer(coolDownTimer);
    myUpdate();
    if (!m_bCanChallenge) every(coolDownTimer, 1, [this] { myUpdate(); });

    const SpiritInfo* period = CLoadXml::GetXml()->getSpiritInfoById(data.soulId);
    // Without a table row both times are 0. updateRemainTime then shows zero and never reports
    // that a minute has run out.
    opensAt_ = period ? NewDateAndTimeUtil::parseTime(period->data8) : 0;
    closesAt_ = period ? NewDateAndTimeUtil::parseTime(period->data9) : 0;
    bosses::showTime(root(), period ? closesAt_ - GamePlayer::GameTime() : 0);
    every("remain time", 1, [this] { updateRemainTime(); });
}

void NewVersionSpiritEntryScene::refreshInspireData(int attack, int defence) {
    setText("Label_Num", itostr(attack));
    setText("Label_Num_Defend", itostr(defence));
    // Lines up caption, number and unit. It runs after the numbers are set, as their width moves
    // the unit: a number at 100 that is 30 wide, with a unit 12 wide, puts the unit at 100 + 30 +
    // 12 + 3 = 145.
    const auto follow = [this](const char* caption, const char* number, const char* unit) {
        Widget *first = widget(caption), *value = widget(number), *last = widget(unit);
        if (!first || !value || !last) return;
        value->setPosition(first->position() + Vec2{10, 2});
        last->setPosition(value->position() + Vec2{value->size().width + last->size().width + 3, 0});
    };
    follow("Label_106", "Label_Num", "Label_110");
    follow("Label_108", "Label_Num_Defend", "Label_110_Copy0");
}

void NewVersionSpiritEntryScene::hideClearCDBtn() {
    stopTimer(coolDownTimer);
    showCoolDown(false);
}

// ---- Time

void NewVersionSpiritEntryScene::updateRemainTime() {
    const long now = GamePlayer::GameTime();
    if (now <= opensAt_) return;
    const long left = std::max(closesAt_ - now, 0L);  // the game may have slept over the end
    bosses::showTime(root(), left);
    // True a second before the seconds reach zero, with 61 or 1 left for instance. The delayed
    // call then shows "00" and raises the flag. A tick that misses this second leaves it to the
    // next minute.
    if (left % 60 != 1) return;
    after("minute over", 1, [this] { onDelaySubToZero(); });
}

void NewVersionSpiritEntryScene::onDelaySubToZero() {
    setText("LabelAtlas_Second", "00");
    // Read by the handler for the news of rewards. Nothing in this class lowers it again.
    m_bSubToZero = true;
}

void NewVersionSpiritEntryScene::myUpdate() {
    // The server sends a point in time, not a duration: 1030 with the clock at 1000 leaves 30.
    // Zero or less is written too, but showCoolDown hides the label right after.
    const int left = m_iPrepareBattleTime - GamePlayer::GameTime();
    setText("Label_ArmySecond", itostr(left));
    if (left <= 0) stopTimer(coolDownTimer);
    showCoolDown(left > 0);
}

void NewVersionSpiritEntryScene::showCoolDown(bool runs) {
    // The flag and the three widgets change only here, so that what is seen and what
    // onBtnChallenge allows stay in step.
    m_bCanChallenge = !runs;
    setVisible("ImageView_91", runs);
    setVisible("Button_Clear", runs);
    setVisible("Label_ArmySecond", runs);
}

// ---- Buttons

void NewVersionSpiritEntryScene::onSpire(Widget* sign, TouchEvent event, ReqSoulEncourage::CostType money) {
    shrink(sign, event);
    // Other events only change the size, so a finger that slides off sends nothing unless it
    // counts as released.
    if (event != TouchEvent::released) return;
    GameApi::playEffect(Sound::click);
    ReqSoulEncourage request;
    request.set_costtype(money);
    request.set_soulid(0);
    GameApi::SendMsg(request);
}

void NewVersionSpiritEntryScene::onClearCD(Widget* button, TouchEvent event) {
    shrink(button, event);
    // Sent on the press, unlike the inspiration. The button stays until the reply calls
    // hideClearCDBtn or the cool-down ends by itself.
    if (event != TouchEvent::pressed) return;
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqSoulClearCD");
}

void NewVersionSpiritEntryScene::onBtnChallenge() {
    constexpr int stillResting = 864;
    NewGeneralsArray::playAttackSound();
    // The flag starts out false, so a hall that hasn't been filled yet refuses as well.
    if (!m_bCanChallenge) return GameApi::SendError(stillResting);
    addChild(NewGeneralsArray::create(ShowGenPosType_WorldBoss,
                                      {this, &NewVersionSpiritEntryScene::onGenArrayCalledBack}),
             2);
}

void NewVersionSpiritEntryScene::onGenArrayCalledBack() { GameApi::SendMsg("ReqSoulsBattleCheckMsg"); }
