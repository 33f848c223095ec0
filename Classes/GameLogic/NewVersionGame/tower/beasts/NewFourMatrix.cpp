/*
 * Draws the altar, where the player picks one of four beasts; those the player's level does not
 * reach yet are tinted grey. A released touch on an open beast remembers it in m_iChosenBeast and
 * asks the server for its difficulties. The reply goes to createSelectLayer, which puts the
 * selection on top or refreshes the one already there. showAltarFor comes in from elsewhere, opens
 * the altar through the town and lets initArrow point at the beast that gives a wanted item.
 */
#include "tower/beasts/NewFourMatrix.h"

#include <array>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/TownRows.h"
#include "engine/scene/Action.h"
#include "msg/KqMFourBeast.pb.h"
#include "tower/Altar.h"
#include "tower/beasts/NewFourMatrixEachData.h"
#include "tower/beasts/NewFourMatrixExchange.h"
#include "tower/beasts/NewFourMatrixSelect.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

namespace {

struct Beast {
    const char *area, *picture;  // widgets
    const char* files;
};
// The order is the beast type less one: type 2 is element 1, baihu. The same number goes to the
// server, so entries must not change places.
constexpr std::array<Beast, 4> beasts{{{"Button_ZhuQue", "Button_zhuque", "zhuque"},
                                       {"Button_BaiHu", "Button_baihu", "baihu"},
                                       {"Button_XuanWu", "Button_xuanwu", "xuanwu"},
                                       {"Button_QingLong", "Button_qinglong", "qinglong"}}};
constexpr int opensLater = 1204;
// Takes 1 to 4 unchecked; initArrow tests its argument first because it comes from a caller
// outside.
const Beast& beastOf(int type) { return beasts[static_cast<size_t>(type - 1)]; }

int openLevel(int type) {
    // A beast without a row gets level 0 and so counts as open.
    const FourBigMatrixInfo* row = CLoadXml::GetXml()->getFourBigMatrixInfoById(type);
    return row ? row->data3 : 0;
}
bool isOpen(int type) { return GamePlayer::GetPlayer()->GetRole()->level() >= openLevel(type); }

std::string pictureOf(int type, bool pressed) {
    return std::string("ui/NewVersionUI/Common/") + beastOf(type).files +
           (pressed ? "_down.png" : "_nor.png");
}

}  // namespace

NewFourMatrix::NewFourMatrix() : Screen("NewFourMatrix", Covers::all) {
    load("ui/NewVersionUI/NewFourMatrix.json");
    onClick("Button_Close", &NewFourMatrix::onClose);
    onClick("Button_Exchange", &NewFourMatrix::onBtnExchange);
    constexpr Color grey{166, 166, 166};
    for (int type = 1; type <= static_cast<int>(beasts.size()); ++type) {
        if (Widget* area = widget(beastOf(type).area)) {
            area->onTouch(this, [this, type](Widget*, TouchEvent event) { onTouch(type, event); });
        }
        Widget* picture = widget(beastOf(type).picture);
        if (!picture || isOpen(type)) continue;
        picture->setTint(grey);
        engine::setText(widget(beastOf(type).area), "Label_Element",
                        GameApi::GetString(opensLater, openLevel(type)));
    }
}

void NewFourMatrix::initArrow(int beastType) {
    if (beastType < 1 || beastType > static_cast<int>(beasts.size())) return;
    Widget* arrow = engine::widget(widget(beastOf(beastType).picture), "ImageView_arrow");
    if (!arrow) return;
    arrow->setVisible(true);
    // The two moves cancel out, so the arrow swings once a second without drifting.
    arrow->run(repeatForever(sequence({moveBy(0.5f, {20, -20}), moveBy(0.5f, {-20, 20})})));
}

// ---- Buttons. The guide may lead to any of them; whichever it is ends the step.

void NewFourMatrix::onTouch(int beastType, TouchEvent event) {
    // A move would count as not pressed below and swap the picture back under the finger.
    if (event == TouchEvent::moved) return;
    if (isOpen(beastType)) {
        setPicture(beastOf(beastType).picture, pictureOf(beastType, event == TouchEvent::pressed));
    }
    if (event == TouchEvent::released || event == TouchEvent::cancelled) onRelease(beastType);
}

void NewFourMatrix::onRelease(int beastType) {
    GameApi::removeGuide();
    if (!isOpen(beastType)) return GameApi::SendError(opensLater, openLevel(beastType));
    GameApi::playEffect(Sound::click);
    // Kept for createSelectLayer, which does not ask the reply which beast it concerns.
    m_iChosenBeast = beastType;
    ReqShowFourBeastDifficultyMsg request;
    request.set_fourbeasttypeid(beastType);
    GameApi::SendMsg(request);
}

void NewFourMatrix::onBtnExchange() {
    GameApi::removeGuide();
    GameApi::playEffect(Sound::click);
    addChild(make<NewFourMatrixExchange>(), 2);
}

void NewFourMatrix::onClose() {
    GameApi::removeGuide();
    GameApi::playEffect(Sound::closing);
    removeFromParent();
}

// ---- Replies

void NewFourMatrix::createSelectLayer(const RespShowFourBeastDifficultyMsg& reply) {
    if (m_iChosenBeast == 0) return;
    auto data = NewFourMatrixEachData::getInstance();
    // Filled before the layer is made, since its constructor reads the battles left from here.
    data->m_iSurplusBuyTimes = reply.surplusbuytimes();
    data->m_iSurplusBattleTimes = reply.surplusbattletimes();
    if (auto choice = findScreen<NewFourMatrixSelect>("NewFourMatrix_Select")) return choice->updateData();
    addChild(make<NewFourMatrixSelect>(m_iChosenBeast, reply.maxdifficulty()), 1);
}

void showAltarFor(int gift) {
    if (auto town = Town::getInstance()) town->OnAltar();
    // Looked up after OnAltar, which may have just put the altar there; without one the loop does
    // not run.
    auto altar = findScreen<NewFourMatrix>();
    for (int type = 1; altar && type <= static_cast<int>(beasts.size()); ++type) {
        const std::array<int, 4>* row = CLoadXml::GetXml()->getFourBeastsData(type - 1, 0);
        if (row && row->front() == gift) return altar->initArrow(type);
    }
}
