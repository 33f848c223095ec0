#include "core/NewOfflineErrorLayer.h"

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

NewOfflineErrorLayer::NewOfflineErrorLayer() : Screen("NewOfflineErrorLayer", {.mainStaysTouchable = false}) {
    load("ui/NewVersionLogin/NewOfflineErrorLayer.json", Margins::covered, 200);
    ui()->setPriority(-90);
    onClick("Button_Ok", &NewOfflineErrorLayer::OnOk);
    onClick("Button_Cancel", &NewOfflineErrorLayer::OnClose);
    popUp();
}

void NewOfflineErrorLayer::OnOk() {
    LOG_INFO("NewOfflineErrorLayer::OnOk");
    ReqReLoginMsg request;
    request.set_accountid(GamePlayer::GetPlayer()->m_iAccountId);
    request.set_relogincode(GamePlayer::GetPlayer()->GetReLoginCode());
    if (!MessageUtil::getInstance()->reConn()) return;
    OnClose();
    // Before a role has entered for the first time there is no login to resume.
    if (!request.relogincode().empty()) GameApi::SendMsg("ReqReLoginMsg", &request);
}
