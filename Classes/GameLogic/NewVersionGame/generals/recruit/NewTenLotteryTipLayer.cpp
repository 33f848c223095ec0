/*
 * Plays the results of a tenfold recruitment one by one and lays them out as a grid of cards.
 * Souls fade in and lead straight on to the next result; any other result is first revealed on a
 * large card, and taps carry it on. Each step starts the next from a callback, with shown_ as the
 * shared position, and the buttons stay off until the results run out.
 */
#include "generals/recruit/NewTenLotteryTipLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "engine/scene/Action.h"
#include "generals/GeneralPictures.h"
#include "generals/recruit/NewVersionRecruitLayer.h"
#include "generals/recruit/RecruitCards.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

constexpr int columns = 5, firstTag = 1569;
constexpr float nameScale = 0.8f, aboveMiddle = 70;

NewVersionRecruitLayer* pub() { return findScreen<NewVersionRecruitLayer>(); }

}  // namespace

NewTenLotteryTipLayer::NewTenLotteryTipLayer() : Screen("NewTenLotteryTipLayer") {
    load("ui/NewVersionUI/NewRecruitLayer_7.json");
    setVisible("ImageView_855", false);
    setVisible("ImageView_474", false);
    onClick("Button_Sure", &NewTenLotteryTipLayer::OnClose);
    onClick("Button_Ten", &NewTenLotteryTipLayer::OnTenAgain);
    setUsable(root(), "Button_One", false);
    // Off while the results play; showButtons turns them on again.
    setButtonsLive(false);
    showPrice();

    reveal_ = load("ui/NewVersionUI/NewRecruitLayer_9.json", Margins::open, 2);
    reveal_->setVisible(false);
    if (Widget* panel = engine::widget(reveal_, "Panel_TouchMove")) {
        panel->onClick(this, [this](Widget*) { OnReveal(); });
    }
    if (Widget* hint = engine::widget(reveal_, "ImageView_ClickContinue")) {
        hint->run(repeatForever(sequence({fadeIn(0.6f), fadeOut(0.6f)})));
    }
    large_ = engine::widget(reveal_, "ImageView_Gen");
    // Remembered because each reveal starts by putting the large card back here.
    if (large_) largePlace_ = large_->position();
    popUp();
}

void NewTenLotteryTipLayer::showPrice() {
    if (auto screen = pub()) setText("LabelAtlas_Num", screen->price(RecruitType_GoldTenTimes));
    setPicture("ImageView_Pic", "ui/NewVersionUI/Common/new_zhujiemian_yuanbao_icon.png");
    showIfPayable(widget("LabelAtlas_Num"), GamePlayer::GetPlayer()->GetRole()->gold());
    placeAbove(widget("ImageView_474"), widget("Button_Ten"));
}

// ---- One result after another

void NewTenLotteryTipLayer::ChangeWidgetDataed(const RespRecruitGeneralTenTimesMsg& reply) {
    // Copied, since the taps and actions that follow read the results long after this call.
    results_ = reply;
    ChangeWidgetDataLoop();
}

// Not a loop in itself: it handles one result and is called again by the fade or by OnReveal.
void NewTenLotteryTipLayer::ChangeWidgetDataLoop() {
    if (shown_ >= results_.recruitgeneral_size()) return after("buttons", 0.8f, [this] { showButtons(); });
    const RecruitGeneral& result = results_.recruitgeneral(shown_);
    Ref<Widget> card = nextCard();
    // Without a card the sequence cannot go on, so the buttons come at once and the screen can be
    // left.
    if (!card) return showButtons();
    root()->addChild(card);
    // Raised after nextCard has used it for the place. From here on the current result is shown_ -
    // 1, as OnReveal counts on.
    ++shown_;
    const bool souls = result.recruitgettype() == RecruitGeneral::RECRUIT_SOUL;
    if (souls) GameApi::playEffect(Sound::opening);
    if (result.recruitgettype() == RecruitGeneral::RECRUIT_GEN) {
        showNewGeneral(card, result.gen().genid(), nameScale);
    } else {
        showSouls(card, result.vaddgensoul(), nameScale);
    }
    if (souls) {
        card->run(sequence({fadeIn(0.2f), call([this](Node*) { ChangeWidgetDataLoop(); })}));
    } else {
        // Stays hidden in the grid until the reveal over it has been tapped away.
        card->setVisible(false);
        card_ = card;
        reveal(result);
    }
}

Ref<Widget> NewTenLotteryTipLayer::nextCard() const {
    Ref<Widget> card = layouts::load("ui/NewVersionUI/NewRecruitLayer_8.json");
    if (!card) return {};
    const Size size = card->size();
    card->setTag(firstTag + shown_);
    card->setAnchor({0, 0});
    // Five cards to a row: with shown_ at 7 the card is in column 2 of row 1. If it is 200 wide, x
    // is 2 * 180 + 150 = 510, and y is one card height below the first row.
    card->setPosition(
        static_cast<float>(shown_ % columns) * (size.width - 20) + 150,
        root()->size().height / 2 - static_cast<float>(shown_ / columns) * size.height + aboveMiddle);
    return card;
}

// ---- The reveal

void NewTenLotteryTipLayer::reveal(const RecruitGeneral& result) {
    const bool isNew = result.recruitgettype() == RecruitGeneral::RECRUIT_GEN;
    const int id = isNew ? result.gen().genid() : result.vaddgensoul().genid();
    // The parts are shared by all reveals, so what the last one showed is hidden first.
    for (const char* part : {"ImageView_Soul", "ImageView_GenHeadBG", "ImageView_TeXiao"}) {
        engine::setVisible(reveal_, part, false);
    }
    worth_ = engine::widget(reveal_, isNew ? "ImageView_GenHeadBG" : "ImageView_Soul");
    engine::setPicture(worth_, "ImageView_RoleHead", smallPicture(id));
    engine::setPicture(worth_, "ImageView_RoleName", namePicture(id));
    if (isNew) {
        const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(id);
        engine::setPicture(worth_, "ImageView_GenKuang", QualityFrameImage(row ? row->data3 : 1));
    } else {
        engine::setText(worth_, "Label_GenNum", itostr(result.vaddgensoul().num()));
        const Widget* count = engine::widget(worth_, "Label_GenNum");
        Widget* sign = engine::widget(worth_, "Label_600");
        // Read after the number is set, so the sign makes room for its width: a count at 100 that
        // is 30 wide puts the sign at 70.
        if (count && sign) sign->setPosition(count->position().x - count->size().width, count->position().y);
    }
    if (large_) {
        large_->setPosition(largePlace_);
        // The previous tap may have shrunk it to 0.
        large_->setScale(1);
    }
    showGeneralCard(large_, result.gen(), 0.08f);
    arriveOnScroll(reveal_, isNew);
    reveal_->setVisible(true);
    waitForTap(true);
}

// Takes up to two taps. While the large card is visible, a tap turns it into the small one; the
// next finds it hidden, closes the reveal and goes on to the next result.
void NewTenLotteryTipLayer::OnReveal() {
    // Taps are off during the turn, or a second one would start it again or skip it.
    waitForTap(false);
    if (large_ && worth_ && large_->isVisible()) {
        constexpr float turn = 0.5f;
        large_->stopActions();
        large_->run(sequence({easeSineIn(scaleTo(turn, 0)), hide()}));
        worth_->stopActions();
        worth_->setVisible(true);
        worth_->setScale(0);
        // Waits 0.5 s while the large card shrinks, then grows for 0.5 s, so the next tap counts
        // after a full second.
        worth_->run(
            sequence({delay(turn), easeSineIn(scaleTo(turn, 1)), call([this](Node*) { waitForTap(true); })}));
        const int id = results_.recruitgeneral(shown_ - 1).gen().genid();
        const GEN_ID_CONFIG* row = CLoadXml::GetXml()->GetGenIDConfig(id);
        return turnHalo(engine::widget(reveal_, "ImageView_TeXiao"), row ? row->data3 : 0);
    }
    reveal_->setVisible(false);
    // Shows the card that ChangeWidgetDataLoop hid, before that method moves card_ on to another.
    card_->setVisible(true);
    ChangeWidgetDataLoop();
}

void NewTenLotteryTipLayer::waitForTap(bool waiting) {
    if (Widget* panel = engine::widget(reveal_, "Panel_TouchMove")) panel->setTouchEnabled(waiting);
}

// ---- Buttons

void NewTenLotteryTipLayer::showButtons() {
    setVisible("ImageView_474", true);
    setButtonsLive(true);
    showPrice();
}

void NewTenLotteryTipLayer::setButtonsLive(bool live) {
    for (const char* name : {"Button_Sure", "Button_Ten"}) setUsable(root(), name, live);
}

void NewTenLotteryTipLayer::OnClose() {
    GameApi::playEffect(Sound::click);
    close();
}

void NewTenLotteryTipLayer::OnTenAgain() {
    GameApi::playEffect(Sound::click);
    // Removal may destroy this layer, so what follows uses no member of it: the pub is looked up
    // by a free function.
    removeFromParent();
    if (auto screen = pub()) screen->ReqRecruitGeneralTen(RecruitType_GoldTenTimes);
}
