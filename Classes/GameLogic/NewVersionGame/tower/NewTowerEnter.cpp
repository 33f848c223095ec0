/*
 * Shows the gate of the tower with its boxes and leads on into the climb. InitData keeps the
 * server's reply, marks the opened boxes, and OnEnter hands the same reply to the tower screen, so
 * no second request is needed. InitData therefore has to come before the player enters.
 */
#include "tower/NewTowerEnter.h"

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/Town.h"
#include "engine/scene/Action.h"
#include "tower/NewTowerBoxReview.h"
#include "tower/NewTowerLayer.h"
#include "tower/TowerBoard.h"

using namespace engine;

NewTowerEnter::NewTowerEnter() : Screen("NewTowerEnter", Covers::all) {
    load("ui/NewVersionUI/NewTowerEnter.json");
    onClick("Button_Enter", &NewTowerEnter::OnEnter);
    onClick("Button_Close", &NewTowerEnter::OnClose);
    onClick("ImageView_Tower", &NewTowerEnter::OnBox);
    // Each box and the tower itself open the same review of all boxes.
    for (int box = 1; box <= tower::boxes; ++box) onClick("Panel_" + itostr(box), &NewTowerEnter::OnBox);
    if (Widget* shadow = widget("ImageView_Shadow")) {
        shadow->run(repeatForever(sequence({fadeTo(0.5f, 210), fadeTo(0.5f, 255)})));
    }
    if (Widget* picture = widget("ImageView_Tower")) {
        picture->run(repeatForever(sequence({tintTo(0.5f, {210, 210, 210}), tintTo(0.5f, {255, 255, 255})})));
    }
    popUp();
    tower::dropIn(widget("ImageView_Board"), 0.2f);
}

void NewTowerEnter::InitData(const RespEnterExquisiteTowerMsg& reply) {
    state_ = reply;
    // Only the length of the list counts: two entries mark boxes 1 and 2. The lower bound keeps a
    // longer list from going past the last box.
    for (int box = 1; box <= std::min(reply.openedboxlist_size(), tower::boxes); ++box) {
        setPicture("ImageView_Box_" + itostr(box),
                   "ui/NewVersionUI/Common/new_linglongta_baoxiaoxiao_icon_2.png");
    }
}

void NewTowerEnter::OnBox() {
    GameApi::playEffect(Sound::click);
    // Keeps a second touch from stacking another review on the first.
    if (!GamePlayer::GetPlayer()->GetRegisterLayer("NewTowerBoxReview")) {
        addChild(NewTowerBoxReview::create(), 2);
    }
}

void NewTowerEnter::OnEnter() {
    // Holds this screen until the end of the method. state_ is still read after the tower was
    // opened, and removeFromParent may give up the last other reference.
    Ref<NewTowerEnter> self(this);
    if (auto floors = Town::open<NewTowerLayer>()) floors->InitData(state_);
    removeFromParent();
}

void NewTowerEnter::OnClose() { dismiss(); }
