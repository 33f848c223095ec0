/*
 * Shows what an energy purchase costs and gives, how many purchases remain, and what a higher VIP
 * level would add. RespInfo fills the labels and may run again on the same screen with fresh
 * numbers. OnOk only sends the request; the reply handler closes the popup.
 */
#include "shop/energy/NewEnargyErrorLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Quality.h"
#include "engine/ui/Label.h"
#include "msg/KqMBuyEnergy.pb.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

NewEnargyErrorLayer::NewEnargyErrorLayer() : Screen("NewEnargyErrorLayer", Covers::all) {
    load("ui/NewVersionLogin/NewEnargyErrorLayer.json");
    onClick("Button_Ok", &NewEnargyErrorLayer::OnOk);
    onClick("Button_Cancel", &NewEnargyErrorLayer::OnClose);
    popUp();
}

// The layout's own texts say where the numbers stand.
void NewEnargyErrorLayer::RespInfo(const RespBuyEnerygInfo& reply) {
    // Keeps each label's original wording, because setText overwrites it. After a first reply with
    // 3, the label has the 3 written into it, and a second reply with 2 would find no place left
    // for its number.
    const auto fill = [this](const char* label, int number) {
        std::string& wording = wordings_[label];
        if (wording.empty()) wording = text(root(), label);
        setText(label, GameApi::GetString(wording, itostr(number)));
    };
    setText("Label_Gold", itostr(reply.needgold()));
    const bool payable = GamePlayer::GetPlayer()->GetRole()->gold() >= reply.needgold();
    if (auto price = widget<Label>("Label_Gold")) price->setColor(payable ? inkColor : vermilionColor);
    setText("Label_Enargy", itostr(reply.buyenergy()));
    fill("Label_Surplus", reply.buytime());
    constexpr int none = -1;
    // A next level of -1 means that there is none to advertise, so the VIP hint is hidden.
    const bool vipHelps = reply.nextviplv() != none;
    setVisible("Label_Text_2", vipHelps);
    if (vipHelps) {
        fill("Label_Vip", reply.nextviplv());
        setText("Label_Times", itostr(reply.nextvipbuytime()));
    } else if (Widget* left = widget("Label_Surplus"), *place = widget("Label_Text_2"); left && place) {
        // The remaining count moves into the space that the hidden hint leaves.
        left->setPosition(place->position());
    }
}

void NewEnargyErrorLayer::OnOk() {
    GameApi::playEffect(Sound::click);
    GameApi::SendMsg("ReqBuyEnergy");
    // Remembered for reconnected, which must not offer a purchase again once one has been sent.
    isConfirmed_ = true;
}

void NewEnargyErrorLayer::reconnected() {
    if (isConfirmed_) return close();  // it may have been paid, and "reconnect" lay over the same button
    GameApi::SendMsg("ReqBuyEnergyInfo");
}

void NewEnargyErrorLayer::OnClose() { dismiss(); }
