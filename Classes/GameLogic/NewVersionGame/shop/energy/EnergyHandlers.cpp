/*
 * Handles the two replies of the energy purchase. The information reply opens the popup and fills
 * it with price and amounts; the purchase reply books the new totals on the player and closes the
 * popup. The popup is searched for each time, so a reply that arrives after it was closed still
 * does its booking.
 */
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/Refusals.h"
#include "core/Town.h"
#include "msg/KqMBuyEnergy.pb.h"
#include "shop/energy/NewEnargyErrorLayer.h"
#include "vo/KqVRole.pb.h"

namespace {

using namespace refusals;
constexpr int usedUp = 1035;

// Does nothing when no popup is open.
void closePopup() {
    if (auto popup = findScreen<NewEnargyErrorLayer>()) popup->OnClose();
}

class RoleBuyEnergyInfoHandler : public HandlerOf<RespBuyEnerygInfo> {
    void handle(const RespBuyEnerygInfo& reply) override {
        if (reply.status() == RespBuyEnerygInfo::BUY_ENERGY_SUCC) {
            auto energy = Town::open<NewEnargyErrorLayer>(Sound::opening);
            if (energy) energy->RespInfo(reply);
            return;
        }
        // Every failure other than the used-up limit is told as a system error. The popup closes
        // in both cases, since it has no valid offer to show.
        const bool full = reply.status() == RespBuyEnerygInfo::BUY_ENERGY_FIALED_FULLTIME;
        GameApi::SendError(full ? usedUp : systemError);
        closePopup();
    }
};

class RoleBuyEnergyHandler : public HandlerOf<RespBuyEnergy> {
    void handle(const RespBuyEnergy& reply) override {
        switch (reply.status()) {
            case RespBuyEnergy::BUY_ENERGY_SUCC: return take(reply);
            // Refusals here leave the popup open; only take closes it.
            case RespBuyEnergy::BUY_ENERGY_FIALED_MONEY_NOTENOUGH:
                if (auto town = Town::getInstance()) town->OnPrivilegeTip();
                return;
            case RespBuyEnergy::BUY_ENERGY_FIALED_TIMEFULL: return GameApi::SendError(usedUp);
            case RespBuyEnergy::BUY_ENERGY_FAILED_UNKNOW: return GameApi::SendError(systemError);
        }
    }

    static void take(const RespBuyEnergy& reply) {
        GamePlayer* player = GamePlayer::GetPlayer();
        // Each field is a new total and is copied only if sent. Without the checks, a reply
        // lacking the gold would set the role's gold to the default.
        if (reply.has_rolegold()) player->GetRole()->set_gold(reply.rolegold());
        if (reply.has_roleenergy()) player->GetRole()->set_energy(reply.roleenergy());
        if (reply.has_boughtenergy()) player->m_iBoughtEnergy = reply.boughtenergy();
        if (reply.has_surplusbuyenergy()) player->m_iSurplusBuyEnergy = reply.surplusbuyenergy();
        GameApi::SendError(1015);
        closePopup();
        // Runs last, when the player already holds the new values.
        Town::refreshRoutines();
    }
};

}  // namespace

const Handlers<RoleBuyEnergyInfoHandler, RoleBuyEnergyHandler> energyHandlers;
