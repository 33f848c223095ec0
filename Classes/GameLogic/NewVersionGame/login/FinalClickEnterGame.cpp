/*
 * A tap on the screen hides this step and, a tenth of a second later, starts the channel's login.
 * The outcome arrives through the ChannelLoginScreen methods: a cancel shows the step again, a
 * login with the platform's own accounts moves on to the account screen, and an address is fetched
 * over HTTP. The reply to that fetch fills GamePlayer and leads to the enter screen, while a
 * failure takes the same path as a cancel, so the player can tap again.
 */
#include "login/FinalClickEnterGame.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/scene/Action.h"
#include "login/FianalLoginScene.h"
#include "login/WebPlatform.h"

using namespace engine;

FinalClickEnterGame::FinalClickEnterGame() : LoginStep("FinalClickEnterGame") {
    load("ui/NewVersionLogin/FinalLoginClickLayer.json")->setName("Panel_ClickScreen");
    root()->onClick(this, &FinalClickEnterGame::OnClick);
    if (Widget* hint = widget("ImageView_ClickScreenEnter")) {
        hint->run(repeatForever(sequence({fadeOut(0.5f), fadeIn(0.5f)})));
    }
}

void FinalClickEnterGame::OnClick() {
    GameApi::playEffect(Sound::opening);
    setVisible(false);
    ui()->setTouchOn(false);  // what is hidden still takes touches
    after("login", 0.1f, [] { SdkSupportLoginGame(); });
}

void FinalClickEnterGame::CancelUniteLoginGame() {
    LOG_DEBUG("FinalClickEnterGame::CancelUniteLoginGame");
    setVisible(true);
    ui()->setTouchOn(true);
}

void FinalClickEnterGame::UniteLoginGameUserHalvik() {
    LOG_DEBUG("FinalClickEnterGame::UniteLoginGameUserHalvik");
    constexpr int ownAccounts = 2;
    GamePlayer::GetPlayer()->m_iChannelId = ownAccounts;
    CLoadXml::GetXml()->LoadTablesXml();
    goOnAtOnce(&FianalLoginScene::AddAcountManagerLayer);
}

void FinalClickEnterGame::ReqUniteLoginGame(const std::string& url) {
    LOG_DEBUG("FinalClickEnterGame::ReqUniteLoginGame");
    // What follows the question mark opens the account to whoever reads it.
    LOG_INFO("Req Url = %s", url.substr(0, url.find('?')).c_str());
    Handler<const HttpReply&> answered(this, &FinalClickEnterGame::ReqUniteLoginGameCallback);
    if (auto scene = FianalLoginScene::getInstance()) scene->ShowLoading(true);
    http::get(
        url, [answered](const HttpReply& reply) { answered(reply); }, web::replyLimits);
}

void FinalClickEnterGame::ReqUniteLoginGameCallback(const HttpReply& reply) {
    auto scene = FianalLoginScene::getInstance();
    if (scene) scene->ShowLoading(false);
    // Empty after a failed transfer and after a body that WebReply can't read; both count as a
    // network error below. A readable refusal shows the platform's own message instead.
    auto login = reply.success ? WebReply::read(reply.body) : std::nullopt;
    if (!login || login->code() != web::loggedIn) {
        GameApi::SendError(login ? login->msg() : "Network error");
        return CancelUniteLoginGame();
    }
    login->takeZones();
    GamePlayer* player = GamePlayer::GetPlayer();
    player->m_iIdentity = login->number("identity");
    // Replaces the 2 that UniteLoginGameUserHalvik may have left from an earlier login.
    player->m_iChannelId = player->m_iSdkChannel;
    player->m_iAccountId = login->number("unitizationId");
    player->SetLoginCode(login->text("loginCode"));
    // FinalLoginEnterLayer sends this pair when the player enters.
    if (scene) scene->channelLogin = {player->m_iAccountId, player->GetLoginCode()};
    CLoadXml::GetXml()->LoadTablesXml();
    goOnAtOnce(&FianalLoginScene::AddEnterLayer);
}
