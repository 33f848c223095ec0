// Energy that friends give each other. Screens watch the store.
#include "core/net/MessageCmd.h"
#include "GameLogic/NewVersionGame/social/FriendManager.h"
#include "msg/KqMFriendGiveGrain.pb.h"
#include "msg/KqMPushGaveMeGrain.pb.h"

namespace {

class ViewGrainHandler : public HandlerOf<RespOpenGaveGrainMsg> {
    void handle(const RespOpenGaveGrainMsg& reply) override {
        FriendManager* friends = FriendManager::getFriendManager();
        friends->clearStengthList();
        for (const VGrain& gift : reply.grainlist()) friends->addToStrengthList(gift);
        friends->setLeftRecvTime(reply.surreceivetimes());
    }
};

class IHandler146 : public HandlerOf<RespPushGaveMeGrain> {
    void handle(const RespPushGaveMeGrain& push) override {
        FriendManager::getFriendManager()->addToStrengthList(push.friendgave());
    }
};

}  // namespace

void registerEnergyGiftHandlers(MessageCmd& commands) {
    commands.add<ViewGrainHandler>();
    commands.add<IHandler146>();
}
