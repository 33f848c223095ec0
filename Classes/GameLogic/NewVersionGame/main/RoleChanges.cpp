// What the main screen makes of a role that has risen a level, earned or spent.
#include "core/GamePlayer.h"
#include "core/NewLevelUpInfo.h"
#include "main/FinalMainLayer.h"
#include "main/MainLayerAniManager.h"
#include "main/StatusBar.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

// Compares the role with the values stored by the previous call, then stores the current ones. The
// first call for a role therefore shows nothing and just sets the base for the next.
void MainLayerAniManager::setLevelUpInfo(bool inBattle) {
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    const bool sameRole = roleId_ == role.id();  // not another one that has logged in
    if (sameRole && oldLevel_ < role.level()) {
        Node* parent = hub_;
        if (inBattle) {
            Node* battle = GamePlayer::GetPlayer()->GetRegisterLayer("FlightScene");
            parent = battle ? battle->parent() : nullptr;
        }
        // Must come before the fields below are overwritten, as the window takes the old level and
        // energy. Without a parent the rise goes unshown, but is still stored.
        if (parent) parent->addChild(NewLevelUpInfo::create(oldLevel_, oldEnergy_, oldEnergyLimit_), 3);
    }
    roleId_ = role.id();
    oldLevel_ = role.level();
    oldEnergy_ = role.energy();
    oldEnergyLimit_ = role.maxenergy();
}

void MainLayerAniManager::playMainMoneyAni() {
    auto bar = findScreen<StatusBar>();
    if (!bar) return;
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    // A negative last value means none has been seen yet, so the first figure is stored without a
    // beat.
    const auto beatIfChanged = [bar](int& last, int value, int panel) {
        if (last >= 0 && last != value) bar->pulse(panel);
        last = value;
    };
    beatIfChanged(lastCoin_, role.coin(), 0);
    beatIfChanged(lastGold_, role.gold(), 1);
}
