/*
 * Takes each batch of arrived messages from the connection, keeps heartbeat replies for itself and
 * passes the rest on to their handlers.
 */
#include "core/net/CMessageHandler.h"

#include "core/net/MessageCmd.h"
#include "core/net/MessageUtil.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"

CMessageHandler* CMessageHandler::getInstance() {
    static auto pump = new CMessageHandler;  // outlives every static
    return pump;
}

void CMessageHandler::start() {
    lastHeartBeat_ = 0;
    engine::scheduler::everyDelivery(this, [this] { update(); });
}

void CMessageHandler::update() {
    MessageUtil* connection = MessageUtil::getInstance();
    std::vector<MSG_DATA> messages;
    // Moved to a local list first: what arrives while handlers run waits for the next round.
    connection->take(messages);
    for (const MSG_DATA& message : messages) {
        if (message.command == m_cmdIdHeartBeat) {
            lastHeartBeat_ = engine::director::now();
        } else {
            HandlerMmessage(message.command, message.body);
        }
    }
    // Last, so that a heartbeat reply in this batch has already set the time.
    connection->keepAlive();
}

void CMessageHandler::HandlerMmessage(int command, std::string_view body) {
    MessageUtil::getInstance()->answered(command);
    MessageCmd::GetCmd()->HandleManager(command, body);
}
