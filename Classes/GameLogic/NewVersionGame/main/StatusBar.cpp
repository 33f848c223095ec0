/*
 * Shows coin, gold, energy and friends, and gives energy back as time passes. The constructor
 * binds the labels and fills them once; after that updateStatus compares the role with shown_ and
 * writes the labels when a figure differs. energyTip refreshes the open tip and then lets
 * recoverEnergy change the role, so a regained point reaches the labels with the next
 * updateStatus. Taps on the panels and their add buttons meet in onAdd, which hands them to the
 * main screen.
 */
#include "main/StatusBar.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "main/FinalMainLayer.h"
#include "social/FriendManager.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

// Game time in which one point of energy comes back.
constexpr int secondsOfAPoint = 300;
// The order matters: the values index values_, serve as tags of the add buttons, and are one less
// than the number in the panel's widget name, so goldPanel is "Panel_2".
enum Panel { coinPanel, goldPanel, energyPanel, friendPanel };

std::string share(int part, int whole) { return itostr(part) + " / " + itostr(whole); }

}  // namespace

StatusBar::StatusBar() : Screen("StatusBar", Covers::nothing) {
    load("ui/NewVersionUI/FinalMainLayer_AllBottom_V1.json", Margins::foot);
    ui()->setPriority(-30);

    tip_ = widget("ImageView_Tips");
    if (tip_) {
        tip_->setVisible(false);
        buyTimes_ = {tip_, "Label_BuyTimes"};
        nextRecoverTime_ = {tip_, "Label_NextRecoverTime"};
        recoverAllTime_ = {tip_, "Label_RecoverAllTime"};
        curTime_ = {tip_, "Label_CurTime"};
    }

    onClick("Button_Set", [](Widget*) {
        LOG_INFO("Set Layer");
        if (auto hub = FinalMainLayer::getInstance()) hub->OnSetting();
    });
    for (int i = 0; i < 4; ++i) {
        Widget* panel = widget("Panel_" + itostr(i + 1));
        if (!panel) continue;
        values_[static_cast<size_t>(i)] = {panel, "Label_Coin"};
        if (Widget* add = engine::widget(panel, "Button_Add")) {
            add->setTag(i);
            add->onClick(this, [this](Widget* sender) { onAdd(sender->tag()); });
        }
        panel->setTouchEnabled(true);
        // The energy panel shows its tip while held, so buying energy is left to its add button.
        // The other panels act as a larger target for theirs.
        if (i == energyPanel) {
            panel->onTouch(this, [this](Widget*, TouchEvent event) { onPnlEnergy(event); });
        } else {
            panel->onClick(this, [this, i](Widget*) { onPnlStatus(i); });
        }
    }
    // Comes after the labels are bound: updateStatus remembers the figures it has written and
    // would not write the same ones again to labels bound later.
    updateStatus();
}

// Leaves visibility alone, unlike setStatusBarEnabled. During the new guide, a request to enable
// has the same effect as one to disable.
void StatusBar::setStatusBarEnabledAndZOrder(bool enabled) {
    const bool shown = enabled && !GameApi::IsTheNewGuide();
    ui()->setTouchOn(shown);
    setZ(shown ? shownZ : 0);
}

void StatusBar::setStatusBarEnabled(bool enabled) {
    ui()->setVisible(enabled);
    ui()->setTouchOn(enabled);
}

// ---- Buttons

void StatusBar::onAdd(int panel) {
    LOG_INFO("Add_%d", panel);
    auto hub = FinalMainLayer::getInstance();
    if (!hub) return;
    switch (panel) {
        case coinPanel: LOG_INFO("Open Treasure"); return hub->OnTreasure();
        case goldPanel: return hub->OnPay();
        case energyPanel: LOG_INFO("Buy Energy"); return hub->OnBuyEnargy();
        case friendPanel: LOG_INFO("View Friend"); return hub->OnFriend();
    }
}

void StatusBar::onPnlStatus(int panel) {
    if (auto add = engine::widget<Button>(widget("Panel_" + itostr(panel + 1)), "Button_Add")) {
        // A tap on the panel does not press the button itself, so the pressed look is put on for a
        // tenth of a second and then handed back to the button.
        add->setLook(Button::Look::pressed);
        add->run(sequence({delay(0.1f), call([add](Node*) { add->setLook(Button::Look::automatic); })}));
    }
    onAdd(panel);
}

void StatusBar::onPnlEnergy(TouchEvent event) {
    if (!tip_) return;
    const bool held = event == TouchEvent::pressed || event == TouchEvent::moved;
    tip_->setVisible(held);
    // Forgets the second last shown, so that the tip is filled at once even if it was open earlier
    // within the same second.
    tipShownAt_ = -1;
    if (held) showEnergyTip();
}

// ---- What a frame does

void StatusBar::updateStatus() {
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    FriendManager* friends = FriendManager::getFriendManager();
    // Starts from the figures shown, so the friend figures carry over when the block below is
    // skipped.
    Figures now = shown_;
    now.coin = role.coin();
    now.gold = role.gold();
    now.energy = role.energy();
    now.maxEnergy = role.maxenergy();
    // Counting the friends is skipped until their change counter or the VIP level moves. Both
    // start at -1, which makes the first call count them.
    if (friendsSeen_ != friends->changes() || vipSeen_ != role.viplevel()) {
        vipSeen_ = role.viplevel();
        now.friends = static_cast<int>(friends->getFriendFindList().size());
        now.friendLimit = friends->getMaxFriendNum();
        friendsSeen_ = friends->changes();
    }
    if (now == shown_) return;
    shown_ = now;
    values_[coinPanel].setText(itostr(now.coin));
    values_[goldPanel].setText(itostr(now.gold));
    values_[energyPanel].setText(share(now.energy, now.maxEnergy));
    values_[friendPanel].setText(share(now.friends, now.friendLimit));
}

void StatusBar::energyTip() {
    if (tip_ && tip_->isVisible()) showEnergyTip();
    recoverEnergy();
}

void StatusBar::showEnergyTip() {
    // Runs every frame while the tip is open, but its times change once a second at most.
    if (tipShownAt_ == GamePlayer::GameTime()) return;
    tipShownAt_ = GamePlayer::GameTime();
    GamePlayer* player = GamePlayer::GetPlayer();
    const VRole& role = *player->GetRole();
    // After a point has been given, the stored rest is zero or negative until recoverEnergy runs
    // again; the tip shows zero instead.
    const int left = std::max(0, player->m_iEnergyRecoverLeft);
    const int missing = role.maxenergy() - role.energy();
    const int bought = player->m_iBoughtEnergy;
    buyTimes_.setText(share(bought, bought + player->m_iSurplusBuyEnergy));
    nextRecoverTime_.setEnabled(missing > 0);
    nextRecoverTime_.setText(NewDateAndTimeUtil::formatDuration(missing > 0 ? left : 0));
    // The running point needs what is left of it, each further one the full time: 3 missing with
    // 120 seconds left gives 2 * 300 + 120 = 720. With full energy the first term is -300, hence
    // the lower bound of 0.
    recoverAllTime_.setText(
        NewDateAndTimeUtil::formatDuration(std::max(0, (missing - 1) * secondsOfAPoint + left)));
    curTime_.setText(GameApi::GetServerTime());
}

void StatusBar::recoverEnergy() {
    GamePlayer* player = GamePlayer::GetPlayer();
    VRole* role = player->GetRole();
    const int now = GamePlayer::GameTime();
    if (role->energy() >= role->maxenergy()) {
        // Or the time that passed with all energy there would give back at once what is spent next.
        if (player->m_iEnergyRecoverDue <= now) player->m_iEnergyRecoverDue = now + secondsOfAPoint;
        return;
    }
    // Gives one point a call at most and moves the due time on from itself, not from now, so that
    // no time is lost. Due at 1000 and called at 1650, three calls give a point each and move it
    // to 1300, 1600 and 1900; the fourth finds 250 seconds left. Reaching the maximum ends this
    // earlier.
    player->m_iEnergyRecoverLeft = player->m_iEnergyRecoverDue - now;
    if (player->m_iEnergyRecoverLeft > 0) return;
    role->set_energy(role->energy() + 1);
    player->m_iEnergyRecoverDue += secondsOfAPoint;
}

void StatusBar::pulse(int panel) {
    for (Label* label : values_[static_cast<size_t>(panel)].labels()) {
        if (!label) continue;
        // A beat that is still running is dropped. The scales are absolute, so the new one ends at
        // 1 wherever the old one stopped.
        label->stopActions();
        label->run(repeat(3, sequence({scaleTo(0.2f, 1.1f), scaleTo(0.2f, 1)})));
    }
}
