/*
 * Puts a waiting overlay on the running scene and takes it off when the matching reply comes.
 * ReqNetworking creates it and starts its timer; RespNetworking finds it again through current(),
 * so callers pass only command numbers and hold no pointer. The overlay's own command_ decides
 * which reply ends the wait.
 */
#include "core/ComLoadingLayer.h"

#include "core/GamePlayer.h"
#include "core/net/CMessageHandler.h"
#include "core/net/MessageStream.h"
#include "engine/anim/Figure.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

// An overlay that belongs to another scene counts as none, so a new scene can get its own.
ComLoadingLayer* current() {
    auto overlay = findScreen<ComLoadingLayer>();
    return overlay && overlay->standsInRunningScene() ? overlay : nullptr;
}

}  // namespace

void ComLoadingLayer::ReqNetworking(int command) {
    LOG_DEBUG("ComLoadingLayer::ReqNetworking");
    Scene* scene = director::runningScene();
    // Heartbeats never block the player. With an overlay already up, the first command stays the
    // awaited one.
    if (command == CMessageHandler::m_cmdIdHeartBeat || !scene || current()) return;
    auto overlay = make<ComLoadingLayer>(command);
    scene->addChild(overlay, 99);
    overlay->netWorking();
}

void ComLoadingLayer::RespNetworking(int command) {
    LOG_DEBUG("ComLoadingLayer::RespNetworking");
    ComLoadingLayer* overlay = current();
    if (!overlay) return;
    // Besides the awaited reply, a server error or 0 ends the wait; replies to other commands
    // leave the overlay up.
    if (command == overlay->command_ || command == MSG_DATA::serverError || command == 0) {
        overlay->unNetWorking();
    }
}

int ComLoadingLayer::awaited() {
    const ComLoadingLayer* overlay = current();
    return overlay ? overlay->command_ : 0;
}

ComLoadingLayer::ComLoadingLayer(int command)
    : Screen("ComLoadingLayer", Covers::townBriefly), command_(command) {
    LOG_DEBUG("ComLoadingLayer::ComLoadingLayer");
    useAnimations("Ani/Loading/ConnectionTip.ExportJson");
    init();
}

ComLoadingLayer::~ComLoadingLayer() { LOG_DEBUG("ComLoadingLayer::~ComLoadingLayer"); }

void ComLoadingLayer::init() {
    LOG_DEBUG("ComLoadingLayer::init");
    load("ui/NewVersionLogin/NewCommunicationLayer_1.json");
    ui()->setPriority(-100);
    // Hidden from the start, so a reply within half a second leaves no flicker; netLongTime turns
    // it on.
    setEnabled("Panel_UnMutual", false);
}

void ComLoadingLayer::netWorking() {
    LOG_DEBUG("ComLoadingLayer::netWorking");
    after("long", 0.5f, [this] { netLongTime(); });
}

void ComLoadingLayer::netLongTime() {
    LOG_DEBUG("ComLoadingLayer::netLongTime");
    setEnabled("Panel_UnMutual", true);
    auto figure = Figure::create("ConnectionTip");
    const Size area = director::designSize();
    figure->setPosition(area.width / 2, area.height / 2);
    figure->play("Animation1", Loop::forever);
    ui()->addChild(figure, 2);
}

void ComLoadingLayer::unNetWorking() {
    LOG_DEBUG("ComLoadingLayer::unNetWorking");
    removeFromParent();
}
