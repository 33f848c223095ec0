/*
 * Sells part of a stack, at once for ordinary items and after a question for those of quality 3 or
 * more. The static sell fills in the request and either sends it or hands it to a new dialog. The
 * dialog keeps its own copy, so what the player agrees to is what gets sent, even if the bag
 * changes meanwhile.
 */
#include "items/bag/NewBackpackSellAskLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "data/ItemRows.h"
#include "items/GameBagManager.h"
#include "vo/KqVItem.pb.h"

using namespace engine;

namespace {
constexpr const char* sellPrompt = "NewBackpackSellAskLayer";
constexpr const char* sellRequest = "ReqItemSellMsg";
}  // namespace

void NewBackpackSellAskLayer::sell(Node* screen, const VItem& stack, int count, bool material) {
    ReqItemSellMsg request;
    request.set_pos(stack.pos());
    request.set_num(count);
    request.set_itemid(stack.itemid());
    request.set_bagtype(material ? 2 : 1);
    constexpr int precious = 3;
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(stack.itemid());
    // An item without a table row is sold without asking, as is one of quality 2.
    if (!item || item->quality < precious) return GameApi::SendMsg(sellRequest, &request);
    // One question at a time: while a dialog is registered under this name, a further press
    // neither opens another nor sends anything.
    if (!GamePlayer::GetPlayer()->GetRegisterLayer(sellPrompt)) {
        screen->addChild(make<NewBackpackSellAskLayer>(request), 2);
    }
}

NewBackpackSellAskLayer::NewBackpackSellAskLayer(ReqItemSellMsg request)
    : Screen(sellPrompt), request_(std::move(request)) {
    load("ui/NewVersionUI/NewBackpackSellAskLayer.json");
    // Reads request_, as the parameter has already been moved from.
    const VItemData* item = GameBagManager::getIndance()->getOneVItemData(request_.itemid());
    setText("Label_Item", (item ? item->name : "") + " ×" + itostr(request_.num()));
    onClick("Button_Ok", &NewBackpackSellAskLayer::OnOk);
    onClick("Button_Close", &NewBackpackSellAskLayer::OnClose);
    onClick("Button_Cancel", &NewBackpackSellAskLayer::OnClose);
    popUp();
}

void NewBackpackSellAskLayer::OnOk() {
    GameApi::SendMsg(sellRequest, &request_);
    OnClose();
}

void NewBackpackSellAskLayer::OnClose() { dismiss(); }
