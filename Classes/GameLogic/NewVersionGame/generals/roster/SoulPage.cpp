/*
 * Shows how many souls of a general are held and needed, and where more can be found. The
 * constructor fills in what stays the same and calls refresh for the count, which can be renewed
 * by itself later on.
 */
#include "generals/roster/SoulPage.h"

#include "battle/GameHurdleManager.h"
#include "core/GameApi.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "generals/DropSources.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

SoulPage::SoulPage(int generalId, bool alone)
    : SidePage(souls, "ui/NewVersionUI/FinalSoulDetail3.json"), generalId_(generalId) {
    setPicture(root(), "ImageView_HeadIcon", headPicture(generalId));
    setPicture(root(), "ImageView_SoulJop", soldierPicture(generalId));
    // Alone, the page has a working close button and no fold; beside another page it is the other
    // way round.
    engine::setVisible(root(), "ImageView_Fold", !alone);
    if (Widget* close = widget(root(), "Button_CloseSoulDetail")) {
        close->setEnabled(alone);
        close->onClick(this, &SoulPage::OnCloseSoulDetail);
    }
    // Comes before the early return, so the count is filled in even for a general without a config
    // row.
    refresh();
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId);
    if (!general) return;
    setText(root(), "Label_GenName", general->data2);
    constexpr int dropped = 1;
    // 1 stands for souls that drop in battle and get a list of sites; any other value picks a
    // picture, so 3 loads new_huodetujing_3.png.
    const bool listed = general->data20 == dropped;
    engine::setVisible(root(), "ImageView_From", !listed);
    engine::setVisible(root(), "ScrollView_SoulPathList", listed);
    if (listed) {
        addDropSources(dynamic_cast<ScrollView*>(widget(root(), "ScrollView_SoulPathList")),
                       GameHurdleManager::GetHurdleManagerIndance()->getRewardSoulData(generalId), showSite);
    } else {
        setPicture(root(), "ImageView_From",
                   "ui/NewVersionUI/Common/new_huodetujing_" + itostr(general->data20) + ".png");
    }
}

void SoulPage::refresh() {
    const GeneralManager* generals = GeneralManager::getInstance();
    const GEN_ID_CONFIG* general = CLoadXml::GetXml()->GetGenIDConfig(generalId_);
    // For a general the player has, the goal is the next grade; for one still to be won it is
    // data10, and for an unknown one 0.
    const int need = generals->GetSimpleGenMap().contains(generalId_) ? generals->soulsToNextGrade(generalId_)
                     : general                                        ? general->data10
                                                                      : 0;
    setText(root(), "Label_SoulNum",
            "(" + itostr(generals->soulCount(generalId_)) + "/" + itostr(need) + ")");
}

void SoulPage::OnCloseSoulDetail() {
    GameApi::playEffect(Sound::closing);
    // This may release the last hold on the page, so nothing may use it afterwards.
    removeFromParent();
}
