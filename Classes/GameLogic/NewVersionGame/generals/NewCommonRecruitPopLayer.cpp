/*
 * Shows what a recruitment brought: a general, souls, or a general already owned together with
 * souls. The constructor builds the panel, and when a reply is still to come it keeps the buttons
 * hidden. ShowGen then fills the result card; if a general came, reveal covers the panel with a
 * second layout until a tap. OnReveal shrinks that card, lets the panel grow in its place and only
 * then makes the buttons touchable.
 */
#include "generals/NewCommonRecruitPopLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/scene/Action.h"
#include "generals/recruit/NewVersionRecruitLayer.h"
#include "generals/recruit/RecruitCards.h"
#include "items/Reward.h"
#include "msg/kqMRecruitGeneralCmd.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr const char* layerName = "NewCommonRecruitPopLayer";
// In seconds. After the tap the card goes first and the result follows, so the change takes 0.5 +
// 0.5 = 1 second.
constexpr float untilButtons = 0.8f, cardGoes = 0.5f, resultComes = 0.5f;
constexpr float aboveMiddle = 70, cardScale = 1.6f;

// Null when the recruit screen is not open, so callers test it.
NewVersionRecruitLayer* pub() { return findScreen<NewVersionRecruitLayer>(); }

}  // namespace

// With recruiting false the general is known already: there is no second try to offer, and the
// confirm button takes the middle alone.
NewCommonRecruitPopLayer::NewCommonRecruitPopLayer(bool recruiting) : Screen(layerName) {
    load("ui/NewVersionUI/NewRecruitLayer_7.json");
    onClick("Button_Sure", &NewCommonRecruitPopLayer::OnClose);
    onClick("Button_One", &NewCommonRecruitPopLayer::OnRecruitAgain);
    // Hidden until ShowGen knows which of them apply.
    for (const char* later : {"ImageView_855", "ImageView_474", "Label_Won"}) setVisible(later, false);
    if (Ref<Widget> card = layouts::load("ui/NewVersionUI/NewRecruitLayer_8.json")) {
        card->setAnchor({0.5f, 0.5f});
        card->setScale(cardScale);
        card->setPosition(root()->size().width / 2, root()->size().height / 2 + aboveMiddle);
        root()->addChild(card);
        result_ = card;
    }
    setUsable(root(), "Button_Ten", false);
    setVisible("Button_Ten", false);
    Widget *sure = widget("Button_Sure"), *again = widget("Button_One");
    // Both buttons are needed because the height comes from the other one: in a panel 640 wide
    // with Button_One at 60, Button_Sure goes to (320, 100).
    if (sure && again && !recruiting) {
        // Other screens leave the status bar on, which covers the lower edge.
        constexpr float aboveStatusBar = 40;
        sure->setPosition(root()->size().width / 2, again->position().y + aboveStatusBar);
        again->setVisible(false);
    }
    if (recruiting) {
        // Hiding is not enough: ShowGen makes the buttons visible while a reveal may still be up,
        // and they must not react before OnReveal has finished.
        setButtonsTouchable(false);
        for (Widget* button : {sure, again}) {
            if (button) button->setVisible(false);
        }
        showPrice();
    }
    popUp();
}

// Price and currency belong to the kind that was recruited last, which only the recruit screen
// knows. Without that screen the price is left as it is.
void NewCommonRecruitPopLayer::showPrice() {
    const NewVersionRecruitLayer* screen = pub();
    if (!screen) return;
    const bool coin = screen->lastKind() == RecruitType_Coin;
    setText("LabelAtlas_Num", screen->price(screen->lastKind()));
    setPicture("ImageView_Pic", coin ? "ui/NewVersionUI/Common/new_zhujiemian_yinbi_icon.png"
                                     : "ui/NewVersionUI/Common/new_zhujiemian_yuanbao_icon.png");
    const VRole* role = GamePlayer::GetPlayer()->GetRole();
    showIfPayable(widget("LabelAtlas_Num"), coin ? role->coin() : role->gold());
    placeAbove(widget("ImageView_474"), widget("Button_One"));
}

// ---- What came

void NewCommonRecruitPopLayer::ShowGen(const RespRecruitGeneralMsg& reply) {
    // RECRUIT_GEN is a new general, RECRUIT_SOUL souls alone, and RECRUIT_GEN_REPEATED a general
    // that turns into souls: its card shows the souls, but the general is still revealed first.
    const auto kind = reply.recruitgettype();
    if (kind == RespRecruitGeneralMsg::RECRUIT_SOUL) GameApi::playEffect(Sound::opening);
    if (kind == RespRecruitGeneralMsg::RECRUIT_GEN) {
        showNewGeneral(result_, reply.gen().genid());
        showWon({Reward::general, reply.gen().genid(), 1});
    } else {
        showSouls(result_, reply.vaddgensoul());
        // Only souls alone arrive on this card at once. In the other cases the panel is hidden
        // behind the reveal, which has its own arrival.
        if (kind == RespRecruitGeneralMsg::RECRUIT_SOUL)
            arrive(result_, "ImageView_RolePic", "ImageView_520");
        showWon({Reward::souls, reply.vaddgensoul().genid(), reply.vaddgensoul().num()});
    }
    setVisible("ImageView_855", kind == RespRecruitGeneralMsg::RECRUIT_GEN_REPEATED);
    if (kind != RespRecruitGeneralMsg::RECRUIT_SOUL) {
        reveal(reply.gen(), kind == RespRecruitGeneralMsg::RECRUIT_GEN);
    }
    // Taps on the reveal count only from here on, so OnReveal cannot run before the buttons are
    // visible. Without a reveal the buttons become touchable directly.
    after("buttons", untilButtons, [this] {
        for (const char* shown : {"ImageView_474", "Button_Sure", "Button_One", "Button_Ten"}) {
            setVisible(shown, true);
        }
        reveal_ ? waitForTap(true) : setButtonsTouchable(true);
        GamePlayer::GetPlayer()->setLayerLoaded(layerName, true);
    });
}

// For a panel made with recruiting false. Nothing here shows or enables the buttons, so one made
// with true would stay without them.
void NewCommonRecruitPopLayer::ShowGen(const VGenInfo& general) {
    showNewGeneral(result_, general.genid(), 1, 1);
    showWon({Reward::general, general.genid(), 1});
    arrive(result_, "ImageView_RolePic", "ImageView_520");
    GamePlayer::GetPlayer()->setLayerLoaded(layerName, true);
}

void NewCommonRecruitPopLayer::showWon(const Reward& reward) {
    constexpr int joined = 1380;
    // A general's name is put into text 1380, while souls use the reward's own wording.
    setText("Label_Won",
            reward.kind == Reward::general ? GameApi::GetString(joined, reward.name()) : reward.gained());
    setVisible("Label_Won", !reward.name().empty());
}

void NewCommonRecruitPopLayer::reveal(const VGenInfo& general, bool isNew) {
    // The panel keeps its contents while hidden, so ShowGen can go on preparing it until OnReveal
    // brings it back.
    root()->setVisible(false);
    reveal_ = load("ui/NewVersionUI/NewRecruitLayer_9.json", Margins::open, 2);
    for (const char* other : {"ImageView_Soul", "ImageView_GenHeadBG", "ImageView_TeXiao"}) {
        engine::setVisible(reveal_, other, false);
    }
    if (Widget* panel = engine::widget(reveal_, "Panel_TouchMove")) {
        panel->onClick(this, [this](Widget*) { OnReveal(); });
    }
    // Off at first, so that an early tap cannot skip the arrival; the timer in ShowGen turns it
    // on.
    waitForTap(false);
    if (Widget* hint = engine::widget(reveal_, "ImageView_ClickContinue")) {
        hint->run(repeatForever(sequence({fadeIn(0.6f), fadeOut(0.6f)})));
    }
    showGeneralCard(engine::widget(reveal_, "ImageView_Gen"), general, 0.1f);
    arriveOnScroll(reveal_, isNew);
}

void NewCommonRecruitPopLayer::waitForTap(bool waiting) {
    if (Widget* panel = engine::widget(reveal_, "Panel_TouchMove")) panel->setTouchEnabled(waiting);
}

void NewCommonRecruitPopLayer::OnReveal() {
    // A second tap would start the change over while it is running.
    waitForTap(false);
    if (Widget* card = engine::widget(reveal_, "ImageView_Gen")) {
        card->stopActions();
        card->run(easeSineIn(scaleTo(cardGoes, 0)));
    }
    // Clears what still runs on the panel, so that it cannot work against the sequence below.
    root()->stopActions();
    engine::setVisible(reveal_, "ImageView_ClickContinue", false);
    root()->parent()->setZ(3);  // grows over the reveal's darkness
    root()->setVisible(true);
    // Scaling works around the anchor. With the anchor in the centre and the position at half the
    // size, (320, 480) for a panel of 640 by 960, it grows from its middle.
    root()->setAnchor({0.5f, 0.5f});
    root()->setPosition(root()->size().width / 2, root()->size().height / 2);
    // Scale and opacity start at 0, so the panel, though visible again, is not seen while the card
    // shrinks.
    root()->setScale(0);
    root()->setOpacity(0);
    // Waits for the card to go, then grows and fades in together. The reveal is hidden and the
    // buttons are enabled in the last step, so they cannot be pressed while the panel is still
    // moving.
    root()->run(
        sequence({delay(cardGoes), together({easeSineIn(scaleTo(resultComes, 1)), fadeIn(resultComes)}),
                  call([this](Node*) {
                      reveal_->setVisible(false);
                      setButtonsTouchable(true);
                  })}));
}

// ---- Buttons

void NewCommonRecruitPopLayer::setButtonsTouchable(bool touchable) {
    for (const char* name : {"Button_Sure", "Button_One"}) {
        if (Widget* button = widget(name)) button->setTouchEnabled(touchable);
    }
}

void NewCommonRecruitPopLayer::OnClose() {
    GameApi::playEffect(Sound::click);
    GameApi::removeGuide();
    close();
}

void NewCommonRecruitPopLayer::OnRecruitAgain() {
    GameApi::playEffect(Sound::click);
    // The panel may be gone after this, so the rest uses no member: the kind to recruit again
    // comes from the recruit screen.
    removeFromParent();
    if (auto screen = pub()) screen->ReqRecruitGeneral(screen->lastKind());
}
