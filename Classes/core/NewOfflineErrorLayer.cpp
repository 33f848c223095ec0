#include "core/NewOfflineErrorLayer.h"

#include "core/CommonTipLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "msg/KqMReLogin.pb.h"

void NewOfflineErrorLayer::create() {
    if (engine::Scene* scene = engine::director::runningScene()) {
        scene->addChild(engine::make<NewOfflineErrorLayer>(), 100);
    }
}

namespace {

// A new role can resume its login only after its first entry.
bool hasEntered() { return !GamePlayer::GetPlayer()->GetReLoginCode().empty(); }
// Its first battle is over, and the loading scene waits for the town.
bool waitsForFirstEntry() {
    return !hasEntered() && GamePlayer::GetPlayer()->m_iMainState == MainState::backFromBattle;
}

}  // namespace

NewOfflineErrorLayer::NewOfflineErrorLayer() : Screen("NewOfflineErrorLayer") {
    load("ui/NewVersionLogin/NewOfflineErrorLayer.json", Margins::covered, 200);
    ui()->setPriority(-90);
    onClick("Button_Ok", &NewOfflineErrorLayer::OnOk);
    onClick("Button_Cancel", &NewOfflineErrorLayer::OnClose);
    if (waitsForFirstEntry()) {
        setEnabled("Button_Cancel", false);
        if (engine::Widget* ok = widget("Button_Ok"))
            ok->setPosition(root()->size().width / 2, ok->position().y);
    }
    popUp();
}

void NewOfflineErrorLayer::OnOk() {
    LOG_INFO("NewOfflineErrorLayer::OnOk");
    if (!MessageUtil::getInstance()->reConn()) return;
    // None says any more that the line is lost.
    if (auto messages = findScreen<CommonTipLayer>()) messages->makeWay();
    OnClose();
    if (waitsForFirstEntry()) return GamePlayer::GetPlayer()->ReqEnterGame();
    if (!hasEntered()) return;  // the player goes on where he stands
    ReqReLoginMsg request;
    request.set_accountid(GamePlayer::GetPlayer()->m_iAccountId);
    request.set_relogincode(GamePlayer::GetPlayer()->GetReLoginCode());
    GameApi::SendMsg(request);
}
