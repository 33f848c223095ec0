/*
 * Fills the popup from the player's role once, in the constructor, so later changes of the role
 * show when it is built anew. The head and name buttons first dismiss this screen and then have
 * the town open the form; a form that ends through closeToRole calls the town's OnRoleInfo.
 */
#include "main/role/NewRoleLayer.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/ui/ImageView.h"
#include "generals/GeneralPictures.h"
#include "main/FinalMainLayer.h"
#include "vo/KqVRole.pb.h"

using namespace engine;

NewRoleLayer::NewRoleLayer() : Screen("NewRoleLayer") {
    load("ui/NewVersionUI/NewRoleLayer.json");
    onClick("Button_Close", &NewRoleLayer::OnClose);
    onClick("Button_Change_Head", &NewRoleLayer::OnChangeHead);
    onClick("ImageView_HeadBg", &NewRoleLayer::OnChangeHead);
    onClick("Button_Change_Name", &NewRoleLayer::OnChangeName);
    BindData();
    popUp();
}

void NewRoleLayer::BindData() {
    const VRole& role = *GamePlayer::GetPlayer()->GetRole();
    auto head = widget<ImageView>("ImageView_Head");
    const Widget* frame = widget("ImageView_HeadBg");
    if (head && frame) {
        head->setPicture(headPicture(role.roleiconid()));
        const Size picture = head->size(), room = frame->size();
        // Cuts the middle out of the picture at the size of the frame: of a 200 by 200 picture, a
        // 120 by 100 frame gets the part that starts at 40, 50.
        head->setPart(
            {(picture.width - room.width) / 2, (picture.height - room.height) / 2, room.width, room.height});
    }
    setText("Label_Name", oneLine(role.name()));
    setText("Label_Level", itostr(role.level()));
    setText("Label_Exp_Left", itostr(role.exp()));
    setText("Label_Exp_Right", GameApi::GetString(" / %s", itostr(role.nextuplevelexp())));
    setText("Label_ID", itostr(role.id()));
    setText("Label_Server", GamePlayer::GetPlayer()->m_currentZone.name);

    const Widget* exp = widget("Label_Exp_Left");
    Widget* allExp = widget("Label_Exp_Right");
    // Both texts must be set before this, since the left one's width decides where the right one
    // goes: left at 100 and 60 wide puts the right at 160.
    if (exp && allExp) allExp->setPosition(exp->position().x + exp->size().width, allExp->position().y);
}

void NewRoleLayer::OnClose() { dismiss(); }

void NewRoleLayer::OnChangeHead() {
    GameApi::playEffect(Sound::click);
    OnClose();
    if (auto town = FinalMainLayer::getInstance()) town->OnChangeHead();
}

void NewRoleLayer::OnChangeName() {
    GameApi::playEffect(Sound::click);
    OnClose();
    if (auto town = FinalMainLayer::getInstance()) town->OnChangeName();
}
