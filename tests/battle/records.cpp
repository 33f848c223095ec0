/*
 * Feeds the town replies that carry a fight already decided, and checks that FlightManager holds
 * the newest record while the town stays open and no battle scene appears. Each accepted record
 * takes the next number from scene_, so one left over from the step before cannot pass for it.
 */
#include "battle/FlightManager.h"
#include "msg/KqMAthleticBattleMsg.pb.h"
#include "msg/KqMFight.pb.h"
#include "msg/KqMGuildFight.pb.h"
#include "msg/KqMKoming.pb.h"
#include "msg/KqMSoulsBattle.pb.h"
#include "town/town_stage.h"

namespace {

class BattleRecords : public TownStage {
  protected:
    // Reply has to be a message with a fightmsg field; request names the request that it answers.
    template <class Reply>
    void expectKept(const char* request, FlightType type) {
        SCOPED_TRACE(request);
        Reply record;
        record.mutable_fightmsg()->set_sceneid(++scene_);
        record.mutable_fightmsg()->add_armylist()->set_genid(7);
        tell(request, record);
        expectKept();
        EXPECT_EQ(store->getFlightType(), type);
    }
    void expectKept() {
        run(1);
        EXPECT_EQ(store->GetFightData().sceneid(), scene_);
        EXPECT_EQ(store->GetFightData().armylist(0).genid(), 7);
        EXPECT_TRUE(FinalMainLayer::getInstance() && !isOpen("FlightScene"));
    }

    FlightManager* store = FlightManager::getFlightManagerIndance();
    int scene_ = 100;
};

}  // namespace

// Nothing plays a battle that the server has fought: a battlefield for it would stay empty for good.
TEST_F(BattleRecords, AreKeptAndTheTownStays) {
    enter();
    expectKept<RespAthleticBattleMsg>("ReqAthleticBattleMsg", FLIGHT_TYPE_ARENA);
    expectKept<RespBattleGuildMsg>("ReqBattleGuildMsg", FLIGHT_TYPE_GUILD);
    expectKept<RespSoulsBattleMsg>("ReqSoulsBattleMsg", FLIGHT_TYPE_WORLD_BOSS);
    expectKept<RespKomingBattleMsg>("ReqKomingBattlerMsg", FLIGHT_TYPE_KONGMING);

    constexpr int battleFight = 2604;
    FightMsg record;
    record.set_sceneid(++scene_);
    record.add_armylist()->set_genid(7);
    // This record goes to the handler by message number, already encoded, and not as the answer to
    // a request.
    MessageCmd::GetCmd()->HandleManager(battleFight, encode(record));
    expectKept();
    // A refused fight must not replace the kept record: scene_ is still 105 here, while the
    // refused one says 1.
    record.set_status(FightMsg::FAILED_ATTACKER_NOT_SOLDIERS);
    record.set_sceneid(1);
    MessageCmd::GetCmd()->HandleManager(battleFight, encode(record));
    expectKept();
}
