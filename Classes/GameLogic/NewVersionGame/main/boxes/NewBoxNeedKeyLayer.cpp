/*
 * Shows what the missing keys cost in gold, and on consent sends a request that carries just a
 * flag to spend it, not the amount.
 */
#include "main/boxes/NewBoxNeedKeyLayer.h"

#include "core/GameApi.h"
#include "data/Cells.h"
#include "data/CLoadXml.h"
#include "engine/base/Log.h"
#include "msg/KqMCityBox.pb.h"

NewBoxNeedKeyLayer::NewBoxNeedKeyLayer() : Screen("NewBoxNeedKeyLayer") {
    load("ui/NewVersionUI/NewBoxNeedKeyLayer.json");
    onClick("Button_Confirm", &NewBoxNeedKeyLayer::OnBuy);
    onClick("Button_Close", &NewBoxNeedKeyLayer::close);
    popUp();
}

void NewBoxNeedKeyLayer::initData(int keyCost, int keyCount) {
    const int keyPrice = strtoi(CLoadXml::GetXml()->GetGlobalVariablesConfigt("MainTownbox_key_price"));
    // With 5 keys needed, 3 held and a key price of 10, the label shows 20.
    setText("Label_69", itostr(keyPrice * (keyCost - keyCount)));
}

void NewBoxNeedKeyLayer::OnBuy() {
    LOG_DEBUG("NewBoxNeedKeyLayer::OnBuy");
    ReqRecieveBoxMsg request;
    request.set_spendgold(1);
    GameApi::SendMsg(request);
    close();
}
