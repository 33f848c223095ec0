#include "core/net/MessageCmd.h"

#include <cxxabi.h>

#include <cstdlib>

#include "core/ComLoadingLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageStream.h"
#include "core/net/MessageUtil.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "engine/base/Log.h"

namespace {
constexpr int serverErrorText = 320;
const MSG_CMD* handled = nullptr;
}  // namespace

void MessageBase::tellOfDamage() {
    const bool isReply = handled && !handled->data4.empty();
    if (!isReply) return;
    GameApi::SendError(serverErrorText, itostr(handled->data1));
    // What was asked for may have been carried out, and nothing else tells of it.
    const bool hasEntered = !GamePlayer::GetPlayer()->GetReLoginCode().empty();
    if (hasEntered && handled->data4 != "ReqEnterGameMsg") GamePlayer::GetPlayer()->ReqStateAgain();
}

std::string_view MessageBase::lastRequest() {
    return MessageUtil::getInstance()->lastRequest(handled->data1);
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
    if (command == MSG_DATA::serverError) return GameApi::SendError(serverErrorText, itostr(command));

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
    handled = row;
    handler->second->ParseMsg(body);
}
