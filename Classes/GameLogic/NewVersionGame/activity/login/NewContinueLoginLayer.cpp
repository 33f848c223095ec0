/*
 * Lets the player turn cards over for rewards that the server picks. onFlipCard remembers the card
 * and sends the request; once the reply's handler has booked the reward, it calls makeCardVisible,
 * which replaces the card with its face. showFlipsLeft decides what can be pressed: the cards
 * while flips remain, the close button when none do.
 */
#include "activity/login/NewContinueLoginLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "items/Reward.h"
#include "msg/KqMEnterGameCmd.pb.h"
#include "msg/KqMLoginReward.pb.h"
#include "vo/KqVLoginReward.pb.h"

using namespace engine;

namespace {

std::string cardName(int number) { return "Button_" + itostr(number); }
std::string faceName(int number) { return "ImageView_" + itostr(number); }

// The order of item, gold, coin matters, as makeCardVisible picks from the front or the back. With
// 10 gold, 500 coin and no item the list is gold, coin, so the back is the coin. Entries without a
// count or a picture are dropped.
std::vector<Reward> rewardsOf(const RespLoginReward& reply) {
    std::vector<Reward> rewards{{Reward::item, reply.rewarditem().itemid(), reply.rewarditemnum()},
                                {Reward::gold, 0, reply.rewardgold()},
                                {Reward::coin, 0, reply.rewardcoin()}};
    std::erase_if(rewards,
                  [](const Reward& reward) { return reward.count <= 0 || reward.picture().empty(); });
    return rewards;
}

void turnUp(Node& face) {
    GameApi::playEffect(Sound::prize);
    // The face's own scale is read before the width is set to 0. At 0.8 it grows to 0.92 and then
    // settles back at 0.8.
    const float size = face.scaleY();
    face.setScale(0, size);
    face.run(sequence({easeSineOut(scaleTo(0.2f, 1.15f * size)), easeSineIn(scaleTo(0.1f, size))}));
}

}  // namespace

NewContinueLoginLayer::NewContinueLoginLayer() : Screen("NewContinueLoginLayer") {
    load("ui/NewVersionUI/NewWelfareLayer_1.json");
    onClick("Button_Close", &NewContinueLoginLayer::onClose);
    for (int number = 1; number <= cards; ++number) {
        // The tag is the card's number, from which onFlipCard learns what was touched.
        if (Widget* card = widget(cardName(number))) card->setTag(number);
        onClick(cardName(number), &NewContinueLoginLayer::onFlipCard);
    }
    const VLoginReward& counters = *GamePlayer::GetPlayer()->getLoginReward();
    constexpr float progress[] = {0, 25, 50, 100};
    const int logins = counters.logincount();
    // Two logins fill the bar to 50. The check also keeps the index within the array, and other
    // counts leave the bar empty.
    setPercent("LoadingBar_Remain", logins >= 1 && logins <= 3 ? progress[logins] : 0);
    showFlipsLeft(counters.integral() + counters.vipintegral());
    popUp();
}

void NewContinueLoginLayer::changeRemainTime(const RespEnterGameMsg& state) {
    showFlipsLeft(state.loginreward().integral());
}

// The player leaves once there is nothing more to turn.
void NewContinueLoginLayer::showFlipsLeft(int flips) {
    setText("LabelAtlas_Today_Remain", itostr(flips));
    const bool over = flips <= 0;
    // The close button and the cards are never usable together: with 2 flips left only the cards
    // react, with 0 only the button.
    setUsable(root(), "Button_Close", over);
    for (int number = 1; number <= cards; ++number) {
        if (Widget* card = widget(cardName(number))) card->setTouchEnabled(!over);
    }
}

void NewContinueLoginLayer::onFlipCard(Widget* card) {
    turned_ = card->tag();
    LOG_DEBUG("===============%i", turned_);
    ReqLoginReward request;
    request.set_cardid(turned_);
    GameApi::SendMsg(request);
}

void NewContinueLoginLayer::makeCardVisible(const RespLoginReward& reply, bool sentByMail) {
    // Zero means that no card was turned on this screen, so there is no face to show.
    if (turned_ == 0) return;
    setVisible(cardName(turned_), false);
    Widget* face = widget(faceName(turned_));
    const std::vector<Reward> rewards = rewardsOf(reply);
    if (sentByMail) {
        constexpr int wentToMail = 857;
        GameApi::SendError(wentToMail);
        engine::setPicture(face, "ImageView_Item", "ui/NewVersionUI/Common/mail_big.png");
        engine::setText(face, "Label_Num", "");
    } else {
        // Each reward is announced, although the face has room for only one.
        for (const Reward& reward : rewards) GameApi::SendError(reward.gained());
        // An item before all, coin before gold.
        if (!rewards.empty()) {
            (rewards.front().kind == Reward::item ? rewards.front() : rewards.back()).showIn(face);
        }
    }
    if (face) {
        // With nothing to show, the face stays hidden, while mail always has its own picture.
        face->setVisible(sentByMail || !rewards.empty());
        turnUp(*face);
    }
    // The server's count is taken as it is, not reckoned down here.
    showFlipsLeft(reply.remaincount());
}

void NewContinueLoginLayer::onClose() {
    LOG_DEBUG("NewContinueLoginLayer::onClose");
    dismiss();
}
