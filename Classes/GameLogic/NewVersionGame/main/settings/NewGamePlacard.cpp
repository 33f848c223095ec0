/*
 * Fills a board with the notices of the loaded tables, getting them first if there are none. A
 * test run loads a table on the spot and fills the board at once; otherwise an empty table starts
 * a download with addPlacardItem as its callback.
 */
#include "main/settings/NewGamePlacard.h"

#include <utility>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/CLoadXml.h"
#include "data/TextRows.h"
#include "login/NoticeBoard.h"
#include "main/settings/NewSettingLayer.h"

using namespace engine;

NewGamePlacard::NewGamePlacard() : Screen("NewGamePlacard", Covers::all) {
    load("ui/NewVersionLogin/NewGamePlacard_1.json");
    onClick("Button_Closed", &NewGamePlacard::OnClosed);
    clip(widget("ScrollView_Content"), 3);

    CLoadXml* tables = CLoadXml::GetXml();
    const bool isTest = GamePlayer::GetPlayer()->m_bIsAppTest;  // it never asks the resource server
    if (tables->getGamePlacardData().empty() && isTest) tables->Load_187();
    if (tables->getGamePlacardData().empty() && !isTest) {
        downloadNotices({this, &NewGamePlacard::addPlacardItem});
    } else {
        addPlacardItem();
    }
}

Ref<NewGamePlacard> NewGamePlacard::create() {
    static bool isFirst = true;
    // The exchange returns the old flag and stores false, so the first call gives a screen and
    // later ones a null Ref. Calls of createWithSet don't touch the flag.
    return std::exchange(isFirst, false) ? createWithSet() : nullptr;
}

void NewGamePlacard::addPlacardItem() {
    if (auto board = widget<ScrollView>("ScrollView_Content")) {
        fillNoticeBoard(board, CLoadXml::GetXml()->getGamePlacardData());
    }
}

void NewGamePlacard::OnClosed() {
    GameApi::playEffect(Sound::closing);
    if (auto settings = findScreen<NewSettingLayer>()) settings->stepAside(false);
    removeFromParent();
}
