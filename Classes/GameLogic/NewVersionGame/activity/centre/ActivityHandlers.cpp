/*
 * Books what activities and the feast give and keeps the activity centre in step. Rewards go into
 * the player's data first, because the centre may have been closed since the request; only then is
 * an open centre told to refresh. Refusals end in a message chosen by status. For the feast, the
 * taken state is kept outside the screen, so a centre opened later finds it too.
 */
#include "activity/centre/DailyOffers.h"
#include "activity/centre/NewGameActivity.h"
#include "activity/Gains.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageCmd.h"
#include "core/TownMarks.h"
#include "engine/base/Log.h"
#include "generals/GeneralManager.h"
#include "items/RewardArrival.h"
#include "msg/KqMGetEnergy.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace {

NewGameActivity* centre() { return findScreen<NewGameActivity>(); }

class GetActivityHandler : public HandlerOf<RespActivityListMsg> {
    void handle(const RespActivityListMsg& reply) override {
        for (int i = reply.activitylist_size(); i-- > 0;) {
            const VActivityInfo& activity = reply.activitylist(i);
            LOG_DEBUG("%d", activity.activityid());
            LOG_DEBUG("%d", activity.activitytype());
            LOG_DEBUG("%s", activity.endtimeinfo().c_str());
        }
        if (NewGameActivity* open = centre()) open->initActivityItem(reply);
    }
};

class ActivityReward : public HandlerOf<RespActivityAwardMsg> {
    void handle(const RespActivityAwardMsg& reply) override {
        switch (reply.status()) {
            case RespActivityAwardMsg::REWARD_SUCCESS:
                LOG_DEBUG("+++++++++++success++++++++++++");
                take(reply);
                // A new list is asked for only while the centre is open, since GetActivityHandler
                // has no other use for it.
                if (NewGameActivity* open = centre()) {
                    open->updateItem();
                    GameApi::SendMsg("ReqActivityListMsg");
                }
                return;
            case RespActivityAwardMsg::REWARD_NOT_TIME: return GameApi::SendError(1382);
            case RespActivityAwardMsg::REWARD_NOT_CONDITION: return GameApi::SendError(1381);
            case RespActivityAwardMsg::REWARD_ITEM_BAG_FULL: return GameApi::SendError(427);
            case RespActivityAwardMsg::REWARD_HAS_COMPLETED:
                // Nothing is booked here, but the item is refreshed as after a success, because
                // the reward was claimed before.
                if (NewGameActivity* open = centre()) open->updateItem();
                return GameApi::SendError(764);
            case RespActivityAwardMsg::REWARD_ERROR: LOG_DEBUG("+++++++++++error+++++++++++++"); return;
        }
    }

    // The server has given it, whatever has become of the screen. Its coin and gold are what was won.
    static void take(const RespActivityAwardMsg& reply) {
        LOG_DEBUG("+++++++updateUserData++++++++++");
        const VRole& role = *GamePlayer::GetPlayer()->GetRole();
        // gains expects totals, while this reply holds amounts won, so the stored amount is added
        // first: with 1000 coins and 50 won it gets 1050 and announces 50.
        gains::coin(role.coin() + reply.coin());
        gains::gold(role.gold() + reply.gold());
        for (const VItem& item : reply.itemlist()) gains::stack(item);
        // The type only decides how the record is announced. A reply without one has genid 0,
        // which gains::souls() ignores.
        const bool isGeneral = reply.vgensoul().type() == VGenSoul::GEN;
        gains::souls(reply.vgensoul(), isGeneral ? Reward::general : Reward::souls);
        const int general = reply.geninfo().genid();
        // An id of 0 means that no general came with the reward.
        if (general == 0) return;
        GeneralManager* generals = GeneralManager::getInstance();
        // A general who is already there keeps the present record, but is still announced below.
        if (!generals->GetSimpleGen(general)) {
            generals->SetSimpleGen(GeneralManager::genInforToSimpleGen(reply.geninfo()));
        }
        constexpr int joined = 1380;
        const Reward won{Reward::general, general, 1};
        GameApi::SendError(joined, won.name());
        RewardArrival::show(won);
    }
};

// ---- The feast

class GetEnergyInfoHandler : public HandlerOf<RespGetEnergyInfoMsg> {
    void handle(const RespGetEnergyInfoMsg& reply) override {
        // Any status but this one refreshes the open centre.
        if (reply.status() == RespGetEnergyInfoMsg::GETENERGY_INFO_FAILEN_UNKNOW) {
            return GameApi::SendError(593);
        }
        if (NewGameActivity* open = centre()) open->updateData();
    }
};

class GetEnergyHandler : public HandlerOf<RespGeteEnergyMsg> {
    void handle(const RespGeteEnergyMsg& reply) override {
        switch (reply.status()) {
            case RespGeteEnergyMsg::GETENERGY_INFO_SUCC:
                // Without this field the energy stays as it is, rather than being set to the
                // field's default.
                if (reply.has_countenergy()) take(reply.countenergy());
                TownMarks::getInstance()->setMainTipShow(MAIN_UI_ACTIVITY, false);
                setTaken();
                return GameApi::SendError(765);
            case RespGeteEnergyMsg::GETENERGY_INFO_FAILED_DONT_INTIME: return GameApi::SendError(763);
            // The server says the energy is gone already, so the local state is corrected too, and
            // the feast is no longer offered.
            case RespGeteEnergyMsg::GETENERGY_INFO_FAILED_GOT: setTaken(); return GameApi::SendError(764);
            case RespGeteEnergyMsg::GETENERGY_INFO_FAILEN_UNKNOW: return GameApi::SendError(593);
        }
    }

    static void take(int energy) {
        VRole* role = GamePlayer::GetPlayer()->GetRole();
        // The reply holds the new total. The difference must be taken before set_energy(): from 80
        // to 130 it shows 50, afterwards it would show 0.
        RewardArrival::show({Reward::energy, 0, energy - role->energy()});
        role->set_energy(energy);
    }

    static void setTaken() {
        // Stored before the screen is looked for, so it holds without one.
        feasts::setTaken();
        if (NewGameActivity* open = centre()) open->setChickenAnimationUnvisibleForCmd();
    }
};

}  // namespace

const Handlers<GetActivityHandler, ActivityReward, GetEnergyInfoHandler, GetEnergyHandler> activityHandlers;
