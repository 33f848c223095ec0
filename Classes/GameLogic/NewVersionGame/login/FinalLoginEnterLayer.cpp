/*
 * Shows the chosen zone and the notices, and turns the player's login into a connection with the
 * game server. OnEnter hides the screen and asks the platform, with either account and password or
 * the channel's login pair. The reply names a server; once MessageUtil has connected to it, the
 * new account id and login code are stored and the scene goes on to EnterGame. A path that stays
 * on this screen has to end with wait(false), or the player is left with the loading sign.
 */
#include "login/FinalLoginEnterLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/net/MessageUtil.h"
#include "core/ShellServices.h"
#include "core/widgets/Line.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "engine/base/Log.h"
#include "login/FianalLoginScene.h"
#include "login/NewVersionErrorLayer.h"
#include "login/NoticeBoard.h"
#include "login/WebPlatform.h"

using namespace engine;

FinalLoginEnterLayer::FinalLoginEnterLayer() : LoginStep("FinalLoginEnterLayer") {
    load("ui/NewVersionLogin/FinalLoginEnterLayer.json");
    constexpr float zoneRoom = 250;
    setLine(root(), "Label_ServiceName", GamePlayer::GetPlayer()->m_currentZone.name, zoneRoom);
    onClick("ImageView_ClickSelectService", &FinalLoginEnterLayer::OnSelect);
    onClick("Button_ClickEnterGame", &FinalLoginEnterLayer::OnEnter);
    onClick("Button_GameCenter", &FinalLoginEnterLayer::OnCloseForGameCenter);
    setEnabled("Button_GameCenter", FianalLoginScene::hasOwnAccounts());
    tellNewAccount();
    GameApi::showWinAction(root(), SHOW_WIN_POP);
    // The town's map is ready before the player has read where he is going.
    layouts::prepare("ui/NewVersionUI/NewTownLayerV1.json");
    if (CLoadXml::GetXml()->getGamePlacardData().empty()) {
        requestNewGamePlacardData();
    } else {
        addPlacardItem();
    }
}

// Who started at one touch has not chosen them. Here they can be read as long as he likes, so the messages
// that told them need not cover his first popup.
void FinalLoginEnterLayer::tellNewAccount() {
    const GamePlayer* player = GamePlayer::GetPlayer();
    auto scene = FianalLoginScene::getInstance();
    constexpr int guest = 0, accountText = 1056, passwordText = 1057;
    if (!scene || !scene->oneKeyAccount || player->m_iIdentity != guest) return;
    setText("Label_NewAccount", GameApi::GetString(accountText, player->m_strAccount));
    setText("Label_NewPassword", GameApi::GetString(passwordText, player->m_strPassword));
    // The exchange clears the flag while reading it. The first screen to get here removes the
    // messages; one built later, say after a look at the zone list, only fills the two labels
    // again.
    if (!std::exchange(scene->accountIsNews, false)) return;
    if (Node* messages = player->GetRegisterLayer("CommonTipLayer")) messages->removeFromParent();
}

void FinalLoginEnterLayer::OnSelect() {
    GameApi::playEffect(Sound::opening);
    goOn(&FianalLoginScene::AddServerListLayer);
}

void FinalLoginEnterLayer::OnCloseForGameCenter() {
    GameApi::playEffect(Sound::opening);
    goOn(&FianalLoginScene::AddGameCenterLayer);
}

// ---- The way in

void FinalLoginEnterLayer::OnEnter() {
    // A tap while the screen is already leaving must not send a second request.
    if (isClosing()) return;
    GameApi::playEffect(Sound::click);
    wait(true);
    GamePlayer* player = GamePlayer::GetPlayer();
    auto scene = FianalLoginScene::getInstance();
    std::string zone = itostr(player->m_currentZone.id);
    const char* path = "/Ombrel_platform/auth/Pelmo/auth.php";
    web::Fields fields = {{"account", player->m_strAccount},
                          {"password", player->m_strPassword},
                          {"zoneId", zone},
                          {"versionId", clientVersion},
                          {"gameId", "1"}};
    // A channel's player is known by an id and a code, so both path and fields are replaced. The
    // pair comes from the scene and not from GamePlayer, because a successful answer overwrites
    // the id and the code there, and a later attempt would then send the wrong ones.
    if (!FianalLoginScene::hasOwnAccounts() && scene) {
        path = "/Ombrel_platform/auth/channel/auth.php";
        fields = {{"unitizationId", itostr(scene->channelLogin.unitizationId)},
                  {"loginCode", scene->channelLogin.loginCode},
                  {"zoneId", zone}};
    }
    constexpr int notJsonText = 203;
    // The last handler is for a request that brings no usable reply. With a reply,
    // OnEnterGameUrlCallback settles the waiting itself.
    web::ask(path, fields, notJsonText, {this, &FinalLoginEnterLayer::OnEnterGameUrlCallback},
             {this, [this] { wait(false); }});
}

void FinalLoginEnterLayer::OnEnterGameUrlCallback(const WebReply& reply) {
    // This code ends the step: the error layer takes over and this screen is removed. Only the
    // loading sign is switched off, since wait(false) would also show the screen again.
    if (reply.code() == web::refused) {
        LOG_INFO("version error!");
        if (auto scene = FianalLoginScene::getInstance()) scene->ShowLoading(false);
        NewVersionErrorLayer::create();
        return removeFromParent();
    }
    std::string host = reply.text("serverIp");
    int port = reply.number("serverPort");
    // Without a server the platform has refused, and says why.
    if (host.empty() && !reply.msg().empty()) {
        GameApi::SendError(reply.msg());
        wait(false);
        // What a channel's login gave may have expired: only another one leads on.
        if (!FianalLoginScene::hasOwnAccounts()) goOn(&FianalLoginScene::AddClickLayer);
        return;
    }
    // The connection comes before anything is stored, so a failure leaves the id and the code in
    // GamePlayer as they were and brings the screen back for another try.
    if (!MessageUtil::getInstance()->conn(host, port)) return wait(false);
    LOG_INFO("conn ip:%s, port:%d", host.c_str(), port);
    GamePlayer::GetPlayer()->m_iAccountId = reply.number("accountId");
    GamePlayer::GetPlayer()->SetLoginCode(reply.text("loginCode"));
    goOn(&FianalLoginScene::EnterGame);
}

// Screen and loading sign take turns: true hides the first and shows the second, false does the
// reverse.
void FinalLoginEnterLayer::wait(bool waiting) {
    setVisible(!waiting);
    ui()->setTouchOn(!waiting);  // what is hidden still takes touches
    if (auto scene = FianalLoginScene::getInstance()) scene->ShowLoading(waiting);
}

// ---- The notices

void FinalLoginEnterLayer::requestNewGamePlacardData() {
    downloadNotices({this, &FinalLoginEnterLayer::addPlacardItem});
}

// Takes no data but reads the notices from CLoadXml, so that those already there and those just
// downloaded reach the board the same way. A layout without the scroll view simply shows none.
void FinalLoginEnterLayer::addPlacardItem() {
    if (auto board = widget<ScrollView>("ScrollView_Content")) {
        fillNoticeBoard(board, CLoadXml::GetXml()->getGamePlacardData());
    }
}
