#include "core/net/MessageUtil.h"

#include <algorithm>

#include "core/ComLoadingLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/CMessageHandler.h"
#include "core/net/Connection.h"
#include "core/NewOfflineErrorLayer.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"

using engine::director::now;

namespace {
constexpr double connectSeconds = 3;
constexpr int connectionLostText = 325;
}  // namespace

MessageUtil* MessageUtil::getInstance() {
    static auto instance = new MessageUtil;  // outlives every static
    return instance;
}

bool MessageUtil::conn(const std::string& host, int port) {
    close();
    auto connection = std::make_unique<Connection>();
    if (!connection->open(host, port, connectSeconds)) {
        GameApi::SendError(connectionLostText);
        return false;
    }
    connection_ = std::move(connection);
    host_ = host;
    port_ = port;
    firstTick_ = true;
    nextHeartBeat_ = now() + CMessageHandler::m_periodHeartBeat;
    return true;
}

void MessageUtil::send(int command, const std::string& body) {
    bool heartBeat = command == CMessageHandler::m_cmdIdHeartBeat;
    ComLoadingLayer::ReqNetworking(command);
    if (!heartBeat) awaited_.push_back({command, now()});  // also when the line is dead: then it is lost
    if (connection_) connection_->write(MessageStream::frame(command, body));
    if (!connection_ || !connection_->flush()) {
        netTimeOut();
        LOG_WARNING("socket link error");
        return;
    }
    if (heartBeat) return;
    lastRequests_[command] = body;
    LOG_INFO("SEND size1=%zu, id=%d, %s", body.size() + MessageStream::headerSize, command,
             GameApi::GetServerTime().c_str());
}

void MessageUtil::netTimeOut() {
    LOG_INFO("reLogin code here ...........");
    close();
    auto popup = findScreen<NewOfflineErrorLayer>();
    if (!popup || !popup->standsInRunningScene()) {
        NewOfflineErrorLayer::create();
        GameApi::SendError(connectionLostText);  // after the popup, which would cover half of it
    }
    ComLoadingLayer::RespNetworking(0);
}

void MessageUtil::close() {
    if (connection_) {
        connection_->end();
        connection_->take(left_);
        connection_ = nullptr;
    }
    lostReplies_ |= !awaited_.empty();
    awaited_.clear();
}

void MessageUtil::take(std::vector<MSG_DATA>& messages) {
    messages = std::exchange(left_, {});
    if (connection_) connection_->take(messages);
}

void MessageUtil::keepAlive() {
    if (!connection_) return;
    if (!connection_->flush()) return netTimeOut();
    // Who waits for a reply learns at once that none will come; others with the next thing that is sent.
    if (!awaited_.empty() && connection_->isOver()) return netTimeOut();
    if (isPatienceOver()) return netTimeOut();
    if (now() >= nextHeartBeat_) OnSendHeartBeat();
}

void MessageUtil::OnSendHeartBeat() {
    constexpr double period = CMessageHandler::m_periodHeartBeat;
    nextHeartBeat_ += period;
    if (nextHeartBeat_ <= now()) nextHeartBeat_ = now() + period;
    double lastReply = CMessageHandler::getInstance()->getHeartBeat();
    if (!firstTick_ && lastReply > 0 && now() - lastReply >= 10 * period) return netTimeOut();
    firstTick_ = false;
    send(CMessageHandler::m_cmdIdHeartBeat, "");
}

void MessageUtil::forgiveSilence() {
    firstTick_ = true;
    for (Request& request : awaited_) request.sentAt = now();
}

int MessageUtil::awaitedReplies() const {
    return static_cast<int>(std::ranges::count(awaited_, false, isLate));
}

bool MessageUtil::awaits(int command) const {
    return std::ranges::any_of(awaited_, [command](const Request& request) {
        return request.command == command && !isLate(request);
    });
}

bool MessageUtil::isLate(const Request& request) {
    constexpr double patience = 20;
    return now() - request.sentAt > patience;
}

// The reply that keeps the player from going on has gone astray. Others may take their time.
bool MessageUtil::isPatienceOver() const {
    const int command = ComLoadingLayer::awaited();
    return std::ranges::any_of(
        awaited_, [=](const Request& request) { return request.command == command && isLate(request); });
}

void MessageUtil::answered(int command) {
    // An error names no request: it means the oldest that may still be answered.
    auto request = command == MSG_DATA::serverError ? std::ranges::find(awaited_, false, isLate)
                                                    : std::ranges::find(awaited_, command, &Request::command);
    if (request != awaited_.end()) awaited_.erase(request);
}
