/*
 * Keeps the data of one sweep, from the chosen stage through the preparation to the result. The
 * instance is made on first use and lives until deleteSelf, after which pointers to it are no
 * longer valid. The stage has to be set before setMsgDataBegin, which looks up title, energy and
 * heads by it. setMsgDataEnd records the rewards for display and passes them on to the player's
 * managers in the same pass.
 */
#include "battle/campaign/NewGameSweepData.h"

#include <memory>

#include "battle/FlightManager.h"
#include "core/GamePlayer.h"
#include "data/BattleRows.h"
#include "data/CampaignRows.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "msg/KqMHurdle.pb.h"
#include "msg/KqMZanDor.pb.h"
#include "vo/KqVGenSoul.pb.h"
#include "vo/KqVItem.pb.h"
#include "vo/KqVReward.pb.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

namespace {
std::unique_ptr<NewGameSweepData> open;
}

NewGameSweepData* NewGameSweepData::getInstance() {
    if (!open) open.reset(new NewGameSweepData);
    return open.get();
}

void NewGameSweepData::deleteSelf() { open.reset(); }

void NewGameSweepData::setMsgDataEnd(const RespRaidHurdleMsg& reply) {
    showsResult = true;
    // Without this a second reply would add its battles to those of the first.
    sweeps.clear();
    if (reply.has_role()) GamePlayer::GetPlayer()->SetRole(reply.role());
    GeneralManager* generals = GeneralManager::getInstance();
    for (const VSimpleGen& general : reply.simplegenlist()) generals->SetSimpleGen(general);
    for (const VReward& reward : reply.rewardlist()) {
        Sweep& sweep = sweeps.emplace_back();
        sweep.exp = reward.roleexpreward();
        sweep.coin = reward.coinreward();
        for (const VItem& item : reward.itemlist()) {
            sweep.items.push_back({Reward::item, item.itemid(), item.num()});
            GameBagManager::getIndance()->addItemToBagEx(item);
        }
        for (const VGenSoul& soul : reward.vgensoullist()) {
            sweep.souls.push_back({Reward::souls, soul.genid(), soul.num()});
            generals->SetGenSoulEx(soul);
        }
    }
}

void NewGameSweepData::setMsgDataBegin(const RespZanDorReadyInfoMsg& reply) {
    showsResult = false;
    attemptsLeft = reply.surplustime();
    tickets = reply.sweepbook();
    LOG_DEBUG("%d,%d,%d", stage, attemptsLeft, tickets);
    if (const CHECKPOINT_CONF* site = CLoadXml::GetXml()->GetCheckpointConf(stage)) title = site->data2;
    const FLIGHTLEVEL_CONF* row = CLoadXml::GetXml()->GetFlightLevelData(stage);
    // A stage without a row costs 0 here, and the loop below doesn't run, so no monsters are read
    // from a null row.
    energy = row ? row->data3 : 0;
    // Cleared first, because a place without a monster is skipped and would otherwise keep the
    // head of an earlier stage.
    heads.fill(0);
    for (size_t i = 0; row && i < heads.size(); ++i) {
        const Monster* monster = FlightManager::getFlightManagerIndance()->getOneBossData(row->monsters[i]);
        if (monster) heads[i] = monster->data5;
    }
}
