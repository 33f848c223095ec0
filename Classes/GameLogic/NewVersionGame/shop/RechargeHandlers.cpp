/*
 * Takes the server's push about VIP level and gold, writes both into the player's role and reports
 * the gain. An open VIP screen is closed before the box for a new level can appear.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Screen.h"
#include "GameLogic/NewVersionGame/main/FinalMainLayer.h"
#include "GameLogic/NewVersionGame/social/FriendManager.h"
#include "msg/KqMPushRoleVip.pb.h"
#include "vo/KqVRole.pb.h"

namespace {

// A recharge was credited, or an item gave gold.
class IHandler364 : public HandlerOf<RespPushRoleVipMsg> {
    void handle(const RespPushRoleVipMsg& push) override {
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        // Level and gold arrive as final values, not as differences, so the same push handled
        // twice leaves the same role.
        role->set_viplevel(push.afterrechargeviplevel());
        role->set_gold(push.curgold());
        // Runs once the role holds the new VIP level, so it can't read the old one there.
        FriendManager::getFriendManager()->updateMaxFriendNum();

        if (auto vip = findScreen<Screen>("NewGameVIP")) {
            GameApi::playEffect(1);
            vip->close();
        }
        auto town = FinalMainLayer::getInstance();
        // From level 3 to 4 the box appears; from 3 to 3 it doesn't.
        if (town && push.afterrechargeviplevel() > push.beforerechargeviplevel()) {
            town->popUpVipLevelBox(push.beforerechargeviplevel(), push.afterrechargeviplevel());
        }
        constexpr int rechargeText = 1063, itemText = 1066;
        push.status() == RespPushRoleVipMsg::RECHARGE
            ? GameApi::SendError(rechargeText, push.consumermb(), push.gaingold())
            : GameApi::SendError(itemText, push.gaingold());
    }
};

}  // namespace

void registerRechargeHandlers(MessageCmd& commands) { commands.add<IHandler364>(); }
