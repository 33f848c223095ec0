/*
 * Runs the pub screen: it sends recruit requests, keeps purse, prices and free countdowns current,
 * and puts the result of a recruit on top of itself. Two clocks drive what shows: update() renews
 * purse, price colours and button state, while the half-second "free" timer recomputes the
 * countdowns. The town marks and the role are shared with the reply handlers, which write them
 * first, so the reply methods here read those stores for purse and free times. The free labels are
 * also state: the badges and the guide skip look at their visibility, so UpdateRecruitData() has
 * to run before either.
 */
#include "generals/recruit/NewVersionRecruitLayer.h"

#include <algorithm>
#include <limits>

#include "boss/SpiritManager.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "core/NewDateAndTimeUtil.h"
#include "core/TownMarks.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "generals/NewCommonRecruitPopLayer.h"
#include "generals/recruit/NewTenLotteryTipLayer.h"
#include "generals/recruit/RecruitCards.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr const char* buttons[] = {"Button_RecruitLeft", "Button_RecruitMiddle", "Button_RecruitTen"};

// What the town's marker knows as well.
TownMarks& markers() { return *TownMarks::getInstance(); }

}  // namespace

// The free-count label's text is a format string, and showLeft() overwrites that label with the
// filled-in result. It is therefore copied into freeText_ before the timer that leads to
// showLeft() is set up.
NewVersionRecruitLayer::NewVersionRecruitLayer() : Screen("NewVersionRecruitLayer", Covers::all) {
    load("ui/NewVersionUI/NewRecruitLayer_6.json");
    onClick("Button_Close", &NewVersionRecruitLayer::OnClose);
    onClick("Button_RecruitLeft", &NewVersionRecruitLayer::OnRecruitOne);
    onClick("Button_RecruitMiddle", &NewVersionRecruitLayer::OnRecruitOne);
    onClick("Button_RecruitTen", [this](Widget*) {
        GameApi::playEffect(Sound::click);
        ReqRecruitGeneralTen(RecruitType_GoldTenTimes);
    });
    freeText_ = text(root(), "Label_Time_Left");
    const VRole* role = GamePlayer::GetPlayer()->GetRole();
    onTreasureChangeCoinAndGold(role->coin(), role->gold());
    startUpdate();
    every("free", 0.5f, [this] { UpdateRecruitData(); });
    popUp();
    GamePlayer::GetPlayer()->setLayerLoaded("NewVersionRecruitLayer", true);
}

// ---- Buttons

void NewVersionRecruitLayer::OnRecruitOne(Widget* button) {
    // A tag other than the coin kind counts as gold, so a button with an unexpected tag still
    // sends a valid kind.
    GameApi::playEffect(Sound::click);
    ReqRecruitGeneral(button->tag() == RecruitType_Coin ? RecruitType_Coin : RecruitType_Gold);
}

void NewVersionRecruitLayer::OnRecruit(Widget* button) {
    // The tag is cast without a check, so the widget around the button has to carry a RecruitType
    // value.
    ReqRecruitGeneral(static_cast<RecruitType>(button->parent()->tag()));
}

// Remembers the kind for lastKind(), then turns the buttons off at once so that a second tap
// cannot send another request before the next frame. From then on update() decides, by asking
// whether the reply is still awaited.
void NewVersionRecruitLayer::ReqRecruitGeneral(RecruitType kind) {
    LOG_DEBUG("NewVersionRecruitLayer::ReqRecruitGeneral");
    lastKind_ = kind;
    setRecruitTouchable(false);
    ReqRecruitGeneralMsg request;
    request.set_recruittype(kind);
    GameApi::SendMsg(request);
    GameApi::removeGuide();
}

// Leaves lastKind_ alone, since that stands for the last single recruit only.
void NewVersionRecruitLayer::ReqRecruitGeneralTen(RecruitType kind) {
    setRecruitTouchable(false);
    ReqRecruitGeneralTenTimesMsg request;
    request.set_recruittype(kind);
    GameApi::SendMsg(request);
}

void NewVersionRecruitLayer::setRecruitTouchable(bool touchable) {
    for (const char* name : buttons) {
        if (Widget* button = widget(name)) button->setTouchEnabled(touchable);
    }
}

void NewVersionRecruitLayer::OnClose() {
    markers().setMainTipAniPlay(MAIN_UI_RECRUIT, true);
    GameApi::removeGuide();
    dismiss();
}

// A reply may have been lost with the connection, so the pub asks for its state again instead of
// trusting what it last showed.
void NewVersionRecruitLayer::reconnected() { GameApi::SendMsg("ReqRecruitShowMsg"); }

// ---- Replies

void NewVersionRecruitLayer::RespRecruitShow(const RespRecruitShowMsg& reply) {
    // The flag is set by RespRecruitGeneral() after a recruit for gold, so the hint stays known
    // when the pub is opened again. A true highfirst() wins over both reasons for the still
    // picture.
    const bool hasPaid =
        SpiritManager::getSpiritManager()->m_iRecruitHintFlag == SpiritManager::RECRUITED_FOR_GOLD;
    showHint(reply.highfirst() ? Hint::pulsing : hasPaid || reply.donehighfirst() ? Hint::still : Hint::none);
    // Set before the labels are refreshed, because showLeft() prints it as the second number.
    freeADay_ = reply.lowmax();
    UpdateRecruitData();
    skipPaidSteps();
}

// The guide leads to what is free. When that is used up, only its answer was lost with the line.
void NewVersionRecruitLayer::skipPaidSteps() {
    // Each guide step is paired with the label that is visible exactly while that recruit is free.
    // A visible label means the guide can go on as it is, so only a hidden one leads to the skip.
    constexpr std::pair<const char*, const char*> turns[] = {{"General_recruitment", "Label_TodayFreeLeft"},
                                                             {"Senior_Recruitment", "Label_TodayFreeMiddle"}};
    for (auto [step, free] : turns) {
        const Widget* mark = widget(free);
        if (!GameApi::IsTheNewGuide(step) || !mark || mark->isVisible()) continue;
        Node* overlay = GamePlayer::GetPlayer()->GetRegisterLayer("SecondGuideLayer_2");
        if (overlay) overlay->removeFromParent();
        NewGuideManager* guide = NewGuideManager::getNewGuideManager();
        // Moving by two passes over one step: from index 7 the guide goes to 9, and 8 is left out.
        guide->moveTo(guide->getNewbieGuideIndex() + 2);  // the next would point at its result
    }
}

// Expects the purse and the new free time to be stored already; it only redraws them and opens the
// result. After a recruit for gold the hint pulses if highfirst() is set. Otherwise a hint that
// was visible becomes still, and a hidden one stays hidden.
void NewVersionRecruitLayer::RespRecruitGeneral(const RespRecruitGeneralMsg& reply) {
    const VRole* role = GamePlayer::GetPlayer()->GetRole();
    onTreasureChangeCoinAndGold(role->coin(), role->gold());
    if (reply.recruittype() == RecruitType_Gold) {
        SpiritManager::getSpiritManager()->m_iRecruitHintFlag = SpiritManager::RECRUITED_FOR_GOLD;
        const Widget* hint = widget("ImageView_HintText");
        showHint(reply.highfirst() ? Hint::pulsing : hint && hint->isVisible() ? Hint::still : Hint::none);
    }
    UpdateRecruitData();
    auto result = NewCommonRecruitPopLayer::create();
    addChild(result, 2);
    result->ShowGen(reply);
}

// The purse comes from the role, not from the reply. The countdowns are left to the timer, as a
// ten-times reply changes no free time in the marks.
void NewVersionRecruitLayer::RespRecruitGeneralTen(const RespRecruitGeneralTenTimesMsg& reply) {
    LOG_DEBUG("NewVersionRecruitLayer::RespRecruitGeneralTen");
    const VRole* role = GamePlayer::GetPlayer()->GetRole();
    onTreasureChangeCoinAndGold(role->coin(), role->gold());
    auto show = NewTenLotteryTipLayer::create();
    addChild(show, 2);
    show->ChangeWidgetDataed(reply);
}

// ---- What shows

void NewVersionRecruitLayer::onTreasureChangeCoinAndGold(int coin, int gold) {
    setText("Label_ForCoin", itostr(coin));
    setText("Label_ForGold", itostr(gold));
}

// Reads the number back from the price label, so the label is the one place where this screen
// holds it. Kinds other than coin and gold get the price of ten.
std::string NewVersionRecruitLayer::price(RecruitType kind) const {
    return text(root(), kind == RecruitType_Coin   ? "LabelAtlas_Left"
                        : kind == RecruitType_Gold ? "LabelAtlas_Middle"
                                                   : "LabelAtlas_Right");
}

void NewVersionRecruitLayer::update(float) {
    const VRole* role = GamePlayer::GetPlayer()->GetRole();
    onTreasureChangeCoinAndGold(role->coin(), role->gold());
    showIfPayable(widget("LabelAtlas_Left"), role->coin());
    showIfPayable(widget("LabelAtlas_Middle"), role->gold());
    showIfPayable(widget("LabelAtlas_Right"), role->gold());
    // The buttons wait for an answer, and for what it has opened.
    constexpr const char* answers[] = {"NewCommonRecruitPopLayer", "NewTenLotteryTipLayer",
                                       "NewPrivilegeTipLayer", "NewTreasureTipLayer"};
    // Worked out anew on each update instead of being switched by events, so the buttons come back
    // however a popup was closed. It also means that a call of setRecruitTouchable() from
    // elsewhere lasts only until the next update. The names above must be those under which the
    // screens are registered.
    setRecruitTouchable(!GameApi::awaitsReply("ReqRecruitGeneralMsg") &&
                        !GameApi::awaitsReply("ReqRecruitGeneralTenTimesMsg") &&
                        std::ranges::none_of(answers, [](const char* screen) {
                            return GamePlayer::GetPlayer()->GetRegisterLayer(screen);
                        }));
}

// The marks hold end times, not remaining ones. With an end of 1000 and a game time of 940, 60
// seconds are left; at 1090 the difference is -90 and is clamped to 0, which means ready. The
// upper clamp keeps a far end time from overflowing the int. The badges come last because they
// copy the visibility that showLeft() and showMiddle() have just set.
void NewVersionRecruitLayer::UpdateRecruitData() {
    for (auto [kind, end] : markers().recruitFreeAt) {
        const long left = static_cast<long>(end) - GamePlayer::GameTime();
        const int seconds = static_cast<int>(std::clamp<long>(left, 0, std::numeric_limits<int>::max()));
        kind == RecruitType_Coin ? showLeft(seconds) : showMiddle(seconds);
    }
    UpdateBtnCartoon();
}

// Recruiting for coin is free only when the wait is over and the day's count is not used up. With
// 2 left and 0 seconds the free label shows; with 2 left and 30 seconds, the countdown; with 0
// left and 0 seconds, the used-up label. ImageView_651 goes with both states that are not free.
void NewVersionRecruitLayer::showLeft(int seconds) {
    const int freeLeft = markers().lowRecruitFreeCount;
    const bool free = seconds == 0 && freeLeft > 0;
    setVisible("Label_TodayFreeLeft", free);
    setVisible("ImageView_651", !free);
    setVisible("Label_UseNone", seconds == 0 && !free);
    setVisible("Label_CountTimeLeft", seconds > 0);
    setText("Label_Time_Left", GameApi::GetString(freeText_, freeLeft, freeADay_));
    setText("Label_CountTimeLeft", NewDateAndTimeUtil::formatDuration(seconds));
}

// Unlike the coin side there is no daily count here: the wait alone decides.
void NewVersionRecruitLayer::showMiddle(int seconds) {
    setVisible("Label_TodayFreeMiddle", seconds == 0);
    setVisible("ImageView_451", seconds > 0);
    setVisible("Label_CountTimeMiddle", seconds > 0);
    setText("Label_CountTimeMiddle", NewDateAndTimeUtil::formatDuration(seconds));
}

void NewVersionRecruitLayer::UpdateBtnCartoon() {
    const std::pair<const char*, const char*> marks[] = {{"ImageView_Left", "Label_TodayFreeLeft"},
                                                         {"ImageView_Highten", "Label_TodayFreeMiddle"}};
    for (auto [name, free] : marks) {
        Widget *mark = widget(name), *label = widget(free);
        // Acting only on a change keeps the half-second timer from restarting the animation, whose
        // round takes a full second (0.25 + 0.5 + 0.25) and would never finish.
        if (!mark || !label || mark->isVisible() == label->isVisible()) continue;
        mark->setVisible(label->isVisible());
        mark->stopActions();
        if (!mark->isVisible()) continue;
        mark->run(repeatForever(sequence({scaleTo(0.25f, 1.08f), delay(0.5f), scaleTo(0.25f, 1)})));
    }
}

void NewVersionRecruitLayer::showHint(Hint hint) {
    Widget* image = widget("ImageView_HintText");
    if (!image) return;
    image->stopActions();
    // A pulse can be stopped at any size between 0.95 and 1.05, so the scale is reset, or the
    // still picture would keep that odd size.
    image->setScale(1);
    image->setVisible(hint != Hint::none);
    if (hint == Hint::none) return;
    const bool pulsing = hint == Hint::pulsing;
    setPicture("ImageView_HintText", pulsing ? "ui/NewVersionUI/Common/new_zhaomu_tips2a.png"
                                             : "ui/NewVersionUI/Common/new_zhaomu_tips2.png");
    if (pulsing) image->run(repeatForever(sequence({scaleTo(0.8f, 1.05f), scaleTo(0.8f, 0.95f)})));
}
