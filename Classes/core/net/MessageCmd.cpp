#include "core/net/MessageCmd.h"

#include <cxxabi.h>

#include <cstdlib>

#include "core/ComLoadingLayer.h"
#include "core/GameApi.h"
#include "core/net/MessageStream.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"

// Each stands in the folder of its feature.
void registerAchievementHandlers(MessageCmd& commands);
void registerActivityHandlers(MessageCmd& commands);
void registerArenaHandlers(MessageCmd& commands);
void registerArenaShopHandlers(MessageCmd& commands);
void registerBagHandlers(MessageCmd& commands);
void registerBattleRecordHandlers(MessageCmd& commands);
void registerBeastHandlers(MessageCmd& commands);
void registerCampaignBattleHandlers(MessageCmd& commands);
void registerCampaignHandlers(MessageCmd& commands);
void registerChatHandlers(MessageCmd& commands);
void registerEnergyGiftHandlers(MessageCmd& commands);
void registerEnterGameHandler(MessageCmd& commands);
void registerForgeHandlers(MessageCmd& commands);
void registerFriendHandlers(MessageCmd& commands);
void registerGeneralHandlers(MessageCmd& commands);
void registerGemHandlers(MessageCmd& commands);
void registerGuideHandler(MessageCmd& commands);
void registerGuildHandlers(MessageCmd& commands);
void registerKomingHandlers(MessageCmd& commands);
void registerLineupHandlers(MessageCmd& commands);
void registerLoginRewardHandlers(MessageCmd& commands);
void registerMailHandlers(MessageCmd& commands);
void registerMentoringHandlers(MessageCmd& commands);
void registerNewsHandlers(MessageCmd& commands);
void registerRankingHandlers(MessageCmd& commands);
void registerReLoginHandlers(MessageCmd& commands);
void registerRecruitHandlers(MessageCmd& commands);
void registerRoleHandlers(MessageCmd& commands);
void registerRoutineHandlers(MessageCmd& commands);
void registerRuseHandlers(MessageCmd& commands);
void registerShopHandlers(MessageCmd& commands);
void registerSignInHandlers(MessageCmd& commands);
void registerTaskHandlers(MessageCmd& commands);
void registerTowerHandlers(MessageCmd& commands);
void registerTowerShopHandlers(MessageCmd& commands);
void registerTownHandlers(MessageCmd& commands);
void registerTrainingHandlers(MessageCmd& commands);
void registerWearingHandlers(MessageCmd& commands);
void registerWorldBossHandlers(MessageCmd& commands);

MessageCmd::MessageCmd() {
    registerAchievementHandlers(*this);
    registerActivityHandlers(*this);
    registerArenaHandlers(*this);
    registerArenaShopHandlers(*this);
    registerBagHandlers(*this);
    registerBattleRecordHandlers(*this);
    registerBeastHandlers(*this);
    registerCampaignBattleHandlers(*this);
    registerCampaignHandlers(*this);
    registerChatHandlers(*this);
    registerEnergyGiftHandlers(*this);
    registerEnterGameHandler(*this);
    registerForgeHandlers(*this);
    registerFriendHandlers(*this);
    registerGeneralHandlers(*this);
    registerGemHandlers(*this);
    registerGuideHandler(*this);
    registerGuildHandlers(*this);
    registerKomingHandlers(*this);
    registerLineupHandlers(*this);
    registerLoginRewardHandlers(*this);
    registerMailHandlers(*this);
    registerMentoringHandlers(*this);
    registerNewsHandlers(*this);
    registerRankingHandlers(*this);
    registerReLoginHandlers(*this);
    registerRecruitHandlers(*this);
    registerRoleHandlers(*this);
    registerRoutineHandlers(*this);
    registerRuseHandlers(*this);
    registerShopHandlers(*this);
    registerSignInHandlers(*this);
    registerTaskHandlers(*this);
    registerTowerHandlers(*this);
    registerTowerShopHandlers(*this);
    registerTownHandlers(*this);
    registerTrainingHandlers(*this);
    registerWearingHandlers(*this);
    registerWorldBossHandlers(*this);
}

MessageCmd* MessageCmd::GetCmd() {
    static auto registry = new MessageCmd;  // outlives every static
    return registry;
}

void MessageCmd::add(const std::type_info& type, std::unique_ptr<MessageBase> handler) {
    int status = 0;
    char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? readable : type.name();
    std::free(readable);
    // A handler that only its own file knows has a namespace in front.
    if (size_t colon = name.rfind(':'); colon != name.npos) name.erase(0, colon + 1);
    handlers_[name] = std::move(handler);
}

void MessageCmd::HandleManager(int command, std::string_view body) {
    LOG_INFO(">>RECV CMDID=%d, iBodyLen=%zu", command, body.size());
    ComLoadingLayer::RespNetworking(command);
    if (command == MSG_DATA::serverError) return GameApi::SendError(320, itostr(command));

    const MSG_CMD* row = CLoadXml::GetXml()->GetMsgCmdById(command);
    if (!row) {
        LOG_WARNING("cmd error! no xml, cmdid=%d", command);
        return;
    }
    auto handler = handlers_.find(row->data2);
    if (handler == handlers_.end()) {
        LOG_WARNING("MessageBase cmd error! cmdid=%d", command);
        return;
    }
    handler->second->ParseMsg(body);
}
