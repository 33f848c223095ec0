/*
 * Fills a scrolling list with one tappable picture per general and asks the server for the one
 * that was tapped. The popup stays open after the request; RespChange closes it and brings back
 * the role's screen.
 */
#include "main/role/NewChangeHeadLayer.h"

#include "core/GameApi.h"
#include "engine/ui/ScrollView.h"
#include "generals/GeneralManager.h"
#include "generals/GeneralPictures.h"
#include "msg/KqMModify.pb.h"
#include "vo/KqVSimpleGen.pb.h"

using namespace engine;

NewChangeHeadLayer::NewChangeHeadLayer() : RoleForm("NewChangeHeadLayer") {
    load("ui/NewVersionUI/NewChangeHeadLayer.json");
    onClick("Button_Close", &NewChangeHeadLayer::OnClose);
    InitList();
    popUp();
}

void NewChangeHeadLayer::InitList() {
    constexpr int columns = 5;
    auto list = widget<ScrollView>("ScrollView_List");
    if (!list) return;
    clip(list, 3);
    int number = 0;
    for (const auto& [id, general] : GeneralManager::getInstance()->GetSimpleGenMap()) {
        Ref<Widget> item = layouts::load("ui/NewVersionUI/NewChangeHeadItem.json");
        if (!item) return;
        item->setName("NewChangeHeadItem_" + itostr(++number));
        // The tag carries the general's id to the tap handler, which reads it from the widget that
        // was touched.
        item->setTag(id);
        engine::setPicture(item, "ImageView_Head", headPicture(id));
        item->onClick(this, [this](Widget* touched) { ReqChange(touched->tag()); });
        list->addChild(item);
    }
    list->layOut(columns);
    list->scrollToTop();
}

void NewChangeHeadLayer::ReqChange(int generalId) {
    // A second tap while the reply is outstanding sends nothing, so two choices can't cross.
    if (GameApi::awaitsReply("ReqModifyRoleIconMsg")) return;
    ReqModifyRoleIconMsg request;
    request.set_generalid(generalId);
    GameApi::SendMsg(request);
}

void NewChangeHeadLayer::OnClose() {
    GameApi::playEffect(Sound::closing);
    closeToRole();
}
