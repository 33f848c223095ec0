#include "battle/FlightManager.h"
#include "core/net/MessageCmd.h"
#include "engine/base/Log.h"
#include "msg/KqMCityBox.pb.h"
#include "msg/KqMFight.pb.h"

namespace {

// A battle that the server has worked out: its record is kept, nothing plays it.
class BattleFightCmd : public HandlerOf<FightMsg> {
    void handle(const FightMsg& record) override {
        if (record.status() != FightMsg::SUCC) {
            return LOG_INFO("battle error:%d", static_cast<int>(record.status()));
        }
        FlightManager::getFlightManagerIndance()->SetFightData(record);
    }
};

// Known, and of no use to a player.
class BattleFightDebugCmd : public MessageBase {
    void ParseMsg(std::string_view) override {}
};

class IHandler1603 : public HandlerOf<pushCityBoxMsg> {
    void handle(const pushCityBoxMsg& push) override {
        FlightManager::getFlightManagerIndance()->setTownBoxes(push.currentboxnum());
    }
};

}  // namespace

const Handlers<BattleFightCmd, BattleFightDebugCmd, IHandler1603> battleRecordHandlers;
