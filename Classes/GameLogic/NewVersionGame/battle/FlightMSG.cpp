/*
 * Holds the two armies and the last outcome of a battle, and sends that outcome on according to
 * battleMode. One of the setters fills the armies by slot, and they are read back through
 * generals() and monsters(). When the battle is over, CheckFlightResult stores the outcome and
 * picks the request by mode, with the target number that was noted beforehand. So battleMode and
 * the matching id must be in place before the outcome arrives.
 */
#include "battle/FlightMSG.h"

#include "battle/FlightArmy.h"
#include "battle/FlightManager.h"
#include "battle/FlightScene.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "data/CampaignRows.h"
#include "engine/base/Log.h"
#include "msg/KqMAthleticBattleNewMsg.pb.h"
#include "msg/KqMFinalHurdleBattle.pb.h"
#include "msg/KqMFourBeast.pb.h"
#include "msg/KqMGuildFight.pb.h"
#include "msg/KqMKoming.pb.h"
#include "msg/KqMRoleExquisiteTower.pb.h"
#include "msg/KqMSelectInitGeneral.pb.h"
#include "msg/KqMSoulsBattle.pb.h"
#include "vo/KqVFightMsg.pb.h"
#include "vo/KqVGenInfo.pb.h"
#include "vo/KqVGenPos.pb.h"
#include "vo/KqVMonster.pb.h"

namespace {

// A request that carries the outcome, with the number of what was fought for.
template <class Request>
void report(const VFightMsg& result, void (Request::*setTarget)(int), int target) {
    // The setter comes in as a member pointer because each request names its target field
    // differently. Request is deduced from that pointer, so a caller only names the setter.
    Request request;
    (request.*setTarget)(target);
    *request.mutable_vfightmsg() = result;
    GameApi::SendMsg(request);
}

}  // namespace

// Defined here so that the header can do with forward declarations of the message classes.
struct FlightMSG::Armies {
    std::map<int, VGenInfo> generals;
    std::map<int, VMonster> monsters;
    VFightMsg lastResult;
};

FlightMSG::FlightMSG() : armies_(std::make_unique<Armies>()) {}
// Must stay in this file: unique_ptr needs the complete Armies to delete it.
FlightMSG::~FlightMSG() = default;

FlightMSG* FlightMSG::getFlightMSGIndance() {
    static auto instance = new FlightMSG;  // outlives every static
    return instance;
}

const std::map<int, VGenInfo>& FlightMSG::generals() const { return armies_->generals; }
const std::map<int, VMonster>& FlightMSG::monsters() const { return armies_->monsters; }
const VFightMsg& FlightMSG::lastResult() const { return armies_->lastResult; }

// Positions in the list count from 1, slots from 0: pos 3 gives 2. A pos of 0 is raised to 0
// instead of giving -1.
int getGenPos(const google::protobuf::RepeatedPtrField<VGeneralPos>& list, int genId) {
    for (const VGeneralPos& position : list) {
        if (position.genid() == genId) return std::max(position.pos() - 1, 0);
    }
    return 0;
}

void FlightMSG::setFlightUnit(const List<VGenInfo>& own, const List<VMonster>& enemy,
                              const List<VGeneralPos>& ownPos, const List<VGeneralPos>& enemyPos) {
    armies_->generals.clear();
    armies_->monsters.clear();
    // The slot is the key, so of two generals with the same slot the later one in the list stays.
    for (const VGenInfo& general : own) armies_->generals[getGenPos(ownPos, general.genid())] = general;
    for (const VMonster& monster : enemy) {
        // The offset keeps the two sides apart: an enemy with pos 2 gets key 1 + firstEnemySlot.
        armies_->monsters[getGenPos(enemyPos, monster.id()) + firstEnemySlot] = monster;
    }
}

void FlightMSG::setFlightUnit(const List<VGenInfo>& own, const List<VGenInfo>& enemy,
                              const List<VGeneralPos>& ownPos, const List<VGeneralPos>& enemyPos) {
    armies_->generals.clear();
    for (const VGenInfo& general : own) armies_->generals[getGenPos(ownPos, general.genid())] = general;
    for (const VGenInfo& general : enemy) {
        // Against other generals both sides share this one map, and only the offset tells them
        // apart.
        armies_->generals[getGenPos(enemyPos, general.genid()) + firstEnemySlot] = general;
    }
}

void FlightMSG::setGuildBossFlightUnit() {
    const FlightManager* manager = FlightManager::getFlightManagerIndance();
    const int chosen = GamePlayer::GetPlayer()->pendingInitGeneral()->generalid();
    const GuideBossData* armies = NewGuideManager::getNewGuideManager()->getGuideBossData(chosen);
    // Returns before anything is cleared, so without data the previous armies stay as they were.
    if (!armies) {
        LOG_ERROR("No first battle for general %d", chosen);
        return;
    }
    armies_->monsters.clear();
    // The index in the list is the slot itself, with no offset added. A monster that the tables
    // lack leaves its slot empty and does not shift the others: if the second of three is unknown,
    // slots 0 and 2 are filled.
    for (int slot = 0; slot < static_cast<int>(armies->monsters.size()); ++slot) {
        const Monster* monster = manager->getOneBossData(armies->monsters[static_cast<size_t>(slot)]);
        if (monster) armies_->monsters[slot] = convertToVMonster(*monster);
    }
}

void FlightMSG::CheckFlightResult(const VFightMsg& result) {
    // Stored before the switch, because the duel sends nothing and its result layer reads the
    // outcome back through lastResult().
    armies_->lastResult = result;
    GamePlayer* player = GamePlayer::GetPlayer();
    switch (battleMode) {
        case BATTLE_HURDLE: return report(result, &ReqFinalHurdleBattleNewMsg::set_hurdleid, hurdleId);
        case BATTLE_ARENA: return report(result, &ReqAthleticBattleNewMsg::set_roleid, arenaOpponentId);
        case BATTLE_FOUR_BEASTS:
            return report(result, &ReqBattleFourBeastNewMsg::set_fourbeastid, fourBeastId);
        // This request takes no target number, so report() does not fit and the message is filled
        // by hand.
        case BATTLE_WORLD_BOSS: {
            ReqSoulsBattleNewMsg request;
            *request.mutable_vfightmsg() = result;
            return GameApi::SendMsg(request);
        }
        case BATTLE_KONGMING:
            return report(result, &ReqKomingBattleNewMsg::set_difficulty, player->getKongMingDifficult());
        case BATTLE_GUILD: return report(result, &ReqBattleGuildNewMsg::set_stageid, guildStageId);
        case BATTLE_TOWER:
            return report(result, &ReqExquisiteTowerBattleMsg::set_floor, player->getCurrTowerFloor());
        case BATTLE_DUEL:
            if (auto scene = findScreen<FlightScene>()) scene->addSoloBillBoardLayer();
            return;
        // BATTLE_HURDLE_VARIANT, BATTLE_OPENING and an unset mode end here: their outcome is kept
        // but not sent.
        default: return;
    }
}
