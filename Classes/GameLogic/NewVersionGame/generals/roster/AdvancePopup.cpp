/*
 * Shows what the next rank of a general costs and asks the server to raise him. tryOpen checks the
 * player's level and the cost tables first, so the popup is built with a cost row in hand. The
 * constructor reads the bag once, and the counts on show do not follow later changes. The popup
 * stays open after the request; FinalGeneralLayer::AdvancedSuccess takes it away when the reply
 * comes.
 */
#include "generals/roster/AdvancePopup.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "data/CLoadXml.h"
#include "data/GeneralRows.h"
#include "data/ItemRows.h"
#include "engine/anim/Figure.h"
#include "generals/GeneralManager.h"
#include "items/GameBagManager.h"
#include "items/ItemCell.h"
#include "msg/KqMUpAdvanceLv.pb.h"
#include "tower/Altar.h"
#include "vo/KqVRole.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

namespace {
constexpr int readyTag = 542801;
}

void AdvancePopup::tryOpen(Node* parent, int generalId) {
    constexpr int opensAt = 1031, highestRank = 461;
    CLoadXml* tables = CLoadXml::GetXml();
    const std::string& needed = tables->GetGlobalVariablesConfigt("Ascending_Order_generals_turned_rating");
    if (GamePlayer::GetPlayer()->GetRole()->level() < strtoi(needed)) {
        GameApi::playEffect(Sound::click);
        return GameApi::SendError(opensAt, needed);
    }
    GameApi::playEffect(Sound::opening);
    const VSimpleGen* general = GeneralManager::getInstance()->GetSimpleGen(generalId);
    const int rank = general ? general->generaladvance() : 0;
    const GenAdvanced* cost = tables->getGenAdvancedById(rank);
    // The row of the present rank holds the price of leaving it, and the row after it proves that
    // there is a rank to reach. If the rows ended at 5, a general of rank 5 would find his own row
    // but not row 6, and the text would come up instead.
    if (!cost || !tables->getGenAdvancedById(rank + 1)) return GameApi::SendError(highestRank);
    parent->addChild(make<AdvancePopup>(generalId, *cost), 100);
}

AdvancePopup::AdvancePopup(int generalId, const GenAdvanced& cost)
    : Screen("FinalGeneralJinJie"), generalId_(generalId), gift_(cost.data3) {
    load("ui/NewVersionUI/FinalGeneralJinJie.json");
    onClick("Button_GOGOGO", &AdvancePopup::OnAdvancedConfirm);
    onClick("Button_Close", &AdvancePopup::OnCloseAdvanced);
    onClick("Button_Get", &AdvancePopup::OnGetAdvanceLvSprite);

    const GameBagManager* bag = GameBagManager::getIndance();
    if (const VItemData* material = bag->getOneVItemData(cost.data3)) {
        setPicture("ImageView_Item", itemIcon(*material));
        setPicture("ImageView_quality", itemFrame(*material));
        setText("Label_Name", material->name);
    }
    const int held = bag->countItemNumToBag(cost.data3, false);
    setText("Label_Curr", itostr(held));
    setText("Label_Need", itostr(cost.data4));
    Widget* confirm = widget("Button_GOGOGO");
    if (confirm && held >= cost.data4) {
        // The tag lets OnAdvancedConfirm find the glow again; z - 1 puts it behind the button.
        auto glow = Figure::create("wujineng");
        glow->setTag(readyTag);
        glow->setPosition(confirm->position());
        glow->play("Animation1", Loop::forever);
        confirm->parent()->addChild(glow, confirm->z() - 1);
    }
    popUp();
}

void AdvancePopup::OnAdvancedConfirm() {
    GameApi::playEffect(Sound::click);
    if (Node* glow = findTag(readyTag)) glow->removeFromParent();
    ReqUpAdvanceLvMsg request;
    request.set_generalid(generalId_);
    GameApi::SendMsg(request);
}

void AdvancePopup::OnCloseAdvanced() { dismiss(); }

void AdvancePopup::OnGetAdvanceLvSprite() {
    // gift_ is read before the removal below: this popup hangs under the generals screen and may
    // go with it.
    showAltarFor(gift_);
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewFourMatrix")) return;
    if (Node* generals = GamePlayer::GetPlayer()->GetRegisterLayer("FinalGeneralLayer")) {
        generals->removeFromParent();
    }
}
