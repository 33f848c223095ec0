/*
 * Puts a dot beside buttons and buildings, works out part of the dots' states from the game's
 * managers and shows or hides the widgets to match. playMainUiAni binds to the open main screen if
 * there is no binding yet, and goes on only if dirty_ is set or the watched time and change
 * counters differ. Then derive updates the states and redraw applies them. The widgets belong to
 * one main screen and are forgotten with it, while the states in show_ remain for the next.
 */
#include "main/MainLayerAniManager.h"

#include "activity/centre/DailyOffers.h"
#include "activity/centre/NewGameActivity.h"
#include "boss/SpiritManager.h"
#include "core/GamePlayer.h"
#include "data/Cells.h"
#include "data/CLoadXml.h"
#include "engine/ui/Layout.h"
#include "generals/GeneralManager.h"
#include "guild/GuildManager.h"
#include "items/GameBagManager.h"
#include "main/FinalMainLayer.h"
#include "main/NewTownLayer.h"
#include "main/StatusBar.h"
#include "social/FriendManager.h"
#include "vo/KqVGuild.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

struct Anchor {
    MainUI slot;
    const char* widget;
};
// Sign-in has to stay first: addMarker clones its dot for the other slots and adds nothing as long
// as that dot is not there.
constexpr Anchor buttons[] = {
    {MAIN_UI_SIGN_IN, "Button_Sign_In"},   {MAIN_UI_MAIL, "Button_Mail"},
    {MAIN_UI_PAY, "Button_Pay"},           {MAIN_UI_ACTIVE, "Button_Active"},
    {MAIN_UI_GENERAL, "Button_General"},   {MAIN_UI_ACHIEVEMENT, "Button_Achievement"},
    {MAIN_UI_ACTIVITY, "Button_Activity"}, {MAIN_UI_TASK, "Button_Task"},
};
constexpr Anchor buildings[] = {
    {MAIN_UI_KOMING, "Panel_Frame_8"}, {MAIN_UI_STONE, "Panel_Frame_2"}, {MAIN_UI_RECRUIT, "Panel_Frame_3"},
    {MAIN_UI_ARENA, "Panel_Frame_7"},  {MAIN_UI_GUILD, "Panel_Frame_4"},
};

bool isBossWaiting() {
    SpiritManager* spirit = SpiritManager::getSpiritManager();
    if (!spirit->isOpenTime() || !spirit->isBossAlive()) return false;
    const int level = strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("World_boss_turned_rating"));
    // The level has to lie above the setting: with a setting of 30, level 30 gets no dot and level
    // 31 does.
    return GamePlayer::GetPlayer()->GetRole()->level() > level;
}

}  // namespace

MainLayerAniManager* MainLayerAniManager::getMainLayerAniManager() {
    static auto manager = new MainLayerAniManager;  // outlives every static
    return manager;
}

TownMarks* TownMarks::getInstance() { return MainLayerAniManager::getMainLayerAniManager(); }

// ---- The dots' widgets

void MainLayerAniManager::addHubMarkers(FinalMainLayer* hub) {
    hub_ = hub;
    // New dots start out invisible, so a redraw is needed even if no state has changed.
    dirty_ = true;
    Node* controls = hub->GetMainUILayer();
    for (const Anchor& anchor : buttons) addMarker(anchor.slot, controls->find(anchor.widget), false);
    if (Node* friends = hub->statusBar()->ui()->find("Panel_4")) {
        addMarker(MAIN_UI_FRIEND, friends->find("Button_Add"), false);
    }
    // Adds nothing if the main screen has no town yet; a later call with true for the town then
    // adds the buildings' dots.
    setMainTipAniPlay(MAIN_UI_TOWN, true);
}

void MainLayerAniManager::setMainTipAniPlay(MainUI slot, bool play) {
    TownMarks::setMainTipAniPlay(slot, play);
    if (slot != MAIN_UI_TOWN) return;
    for (const Anchor& anchor : buildings) {
        if (!play) {
            // These dots were added next to the town's own widgets, so the pointers must not be
            // kept once the buildings are gone. Empty slots also let addMarker fill them for the
            // next town.
            markers_[anchor.slot] = nullptr;
            play_[anchor.slot] = false;
        } else if (hub_ && hub_->town()) {
            addMarker(anchor.slot, hub_->town()->getWidgetByShortName(anchor.widget), true);
        }
    }
    dirty_ = true;
}

void MainLayerAniManager::addMarker(MainUI slot, Node* anchor, bool onBuilding) {
    // A reference, so that the assignments below fill the slot itself. A slot that is filled
    // already is left alone, which makes repeated calls harmless.
    Node*& marker = markers_[slot];
    if (!anchor || marker) return;
    if (slot == MAIN_UI_SIGN_IN) {
        // The layout's own dot; all others are copies of it.
        marker = hub_->GetMainUILayer()->find("ImageView_SignInboxPoint");
        if (!marker) return;
        // The dot becomes a sibling of its button, because its position is worked out from the
        // button's position in the same parent.
        marker->moveTo(anchor->parent(), anchor->z() + 1);
    } else {
        auto original = dynamic_cast<Widget*>(markers_[MAIN_UI_SIGN_IN]);
        if (!original) return;
        Ref<Widget> copy = original->clone();
        marker = copy;
        anchor->parent()->addChild(copy, anchor->z() + 1);
    }
    const Size own = marker->size(), size = anchor->size();
    // On a building the dot sits near the far corner: for a building of 100 x 80 and a dot of 20 x
    // 20 the offset is 75 + 5 = 80 and 60 + 5 = 65. On a button only the dot's size counts, here
    // 16 and 10.
    const Vec2 offset =
        onBuilding ? Vec2{0.75f * size.width + 0.25f * own.width, 0.75f * size.height + 0.25f * own.height}
                   : Vec2{0.8f * own.width, 0.5f * own.height};
    marker->setPosition(anchor->position() + offset);
    marker->setVisible(false);
}

void MainLayerAniManager::clearAniInfo(const FinalMainLayer* hub) {
    if (hub != hub_) return;  // one that is fading out, while the next one has its dots already
    hub_ = nullptr;
    markers_ = {};
    dirty_ = true;
    // The next main screen starts with its row of buttons unfolded.
    folded_ = false;
}

void MainLayerAniManager::setMainHideBtnAniEnabled(bool shown) {
    if (!hub_) return;
    // The two flags have opposite senses, so equal values mean a change: folded_ false and shown
    // false is a row that begins to fold. A repeated call with the same state marks nothing.
    if (folded_ == shown) dirty_ = true;
    folded_ = !shown;
    if (folded_) updateAniAtOnce();
}

// ---- What follows from the stores

void MainLayerAniManager::playMainUiAni() {
    if (!hub_) {
        FinalMainLayer* hub = FinalMainLayer::getInstance();
        if (!hub) return;
        addHubMarkers(hub);
    }
    // The game time is among the watched values, so dots that depend on a moment are checked again
    // whenever it advances.
    if (dirty_ || watch() != watched_) updateAniAtOnce();
}

MainLayerAniManager::Watched MainLayerAniManager::watch() {
    return {GamePlayer::GameTime(), GeneralManager::getInstance()->changes(),
            GameBagManager::getIndance()->changes(), FriendManager::getFriendManager()->changes()};
}

void MainLayerAniManager::updateAniAtOnce() {
    // Taken before derive: a counter that moves during it differs again at the next frame and
    // isn't missed.
    watched_ = watch();
    derive();
    if (dirty_) redraw();
}

void MainLayerAniManager::derive() {
    GamePlayer* player = GamePlayer::GetPlayer();
    SpiritManager* spirit = SpiritManager::getSpiritManager();
    const int now = GamePlayer::GameTime();
    // On the first run the span searched for a feast starts at the entry into the game, not at 0.
    if (lastCheck_ == 0) lastCheck_ = player->GetEnterGameTime();

    const GuildManager& guild = *GuildManager::getGuildManager();
    // Guild id 0 means no guild. Then only an invitation counts, while a member's dot stands for a
    // fight reward or worship.
    const bool member = player->GetGuild()->guildid() != 0;
    change(MAIN_UI_GUILD,
           member ? guild.m_bGuildFightRewardDot || guild.m_bGuildWorshipDot : guild.m_bGuildInviteDot);
    change(MAIN_UI_GENERAL, GeneralManager::getInstance()->shouldGenTipShow());

    if (const bool waits = activityWaits(now); waits != activityWaits_) {
        activityWaits_ = waits;
        // This flag is kept apart from show_, so its change has to ask for the redraw itself.
        dirty_ = true;
    }
    // Clearing the slot after the period lets activityWaits notice the next feast, since it looks
    // for a beginning only while the slot is clear.
    if (!NewGameActivity::isInPhysicPowerTakeTime(now)) change(MAIN_UI_ACTIVITY, false);
    // Moves on only after activityWaits has used the old value as the start of its span.
    lastCheck_ = now;

    // While the list is empty the dot stays as it was. A filled one needs at least four entries,
    // as 1 and 3 are read; entry 1 also requires a free count other than 0.
    if (!recruitFreeAt.empty()) {
        const bool low = now >= recruitFreeAt[1] && lowRecruitFreeCount != 0;
        change(MAIN_UI_RECRUIT, low || now >= recruitFreeAt[3]);
    }
    if (komingRemainTime) {
        // A mark of ON or OFF overrules the clock. With any other mark the time decides, and the
        // mark is set to say so.
        int& mark = spirit->m_iKomingTipState;
        const bool isMarked = mark == SpiritManager::KOMING_TIP_ON || mark == SpiritManager::KOMING_TIP_OFF;
        change(MAIN_UI_KOMING, isMarked ? mark == SpiritManager::KOMING_TIP_ON : now >= *komingRemainTime);
        if (!isMarked) mark = SpiritManager::KOMING_TIP_BY_TIME;
    }
}

bool MainLayerAniManager::activityWaits(int now) {
    SpiritManager* spirit = SpiritManager::getSpiritManager();
    const bool reward = spirit->getActivityReward();
    if (isBossWaiting()) return true;
    if (!NewGameActivity::isInPhysicPowerTakeTime(now)) return reward;
    // The game may have slept since an earlier feast.
    if (!show_[MAIN_UI_ACTIVITY] && feasts::hasBegun(lastCheck_, now)) {
        spirit->m_iFeastEnergyState = SpiritManager::FEAST_ENERGY_WAITS;
        change(MAIN_UI_ACTIVITY, true);
    }
    // During the period a feast that has begun keeps the dot until its energy is taken, even
    // without another reward.
    return reward ||
           (show_[MAIN_UI_ACTIVITY] && spirit->m_iFeastEnergyState != SpiritManager::FEAST_ENERGY_TAKEN);
}

// ---- Drawing

bool MainLayerAniManager::isMainTipShown(MainUI slot) const {
    if (slot == MAIN_UI_TOWN || slot == MAIN_UI_STONE) return false;
    // Relies on the order of MainUI: slots from MAIN_UI_ACTIVE up to but not including
    // MAIN_UI_TOWN lose their dots while the row is folded.
    if (folded_ && slot >= MAIN_UI_ACTIVE && slot < MAIN_UI_TOWN) return false;
    return slot == MAIN_UI_ACTIVITY ? activityWaits_ : show_[slot];
}

void MainLayerAniManager::redraw() {
    dirty_ = false;
    for (int i = 0; i < MAIN_UI_COUNT; ++i) {
        const auto slot = static_cast<MainUI>(i);
        controlMainTipAni(slot, isMainTipShown(slot));
    }
}

void MainLayerAniManager::controlMainTipAni(MainUI slot, bool show) {
    // A slot without a widget is passed over; its state shows at a redraw after the widget has
    // been added.
    if (markers_[slot]) markers_[slot]->setVisible(show);
}
