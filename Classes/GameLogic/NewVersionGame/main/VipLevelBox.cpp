/*
 * Builds a popup that shows the VIP level before and after a recharge, entirely in its
 * constructor. The levels choose digit pictures and fill a label, some labels get a black outline,
 * and an animated figure takes the place of the still title before the window pops up.
 */
#include "main/VipLevelBox.h"

#include "core/FontStroke.h"
#include "core/GameApi.h"
#include "engine/anim/Figure.h"

using namespace engine;

namespace {
constexpr int vipTitle = 4;  // of the movements of "wjtc"
}

VipLevelBox::VipLevelBox(int beforeLevel, int afterLevel) : Screen("VipLevelBox", Covers::nothing) {
    load("ui/NewVersionUI/NewGameVIP_Recharge_Up.json");
    ui()->setPriority(-31);
    onClick("Button_Close", &VipLevelBox::close);

    constexpr const char* digit = "ui/NewVersionUI/Common/vip_num_%d.png";
    setPicture("ImageView_Recharge_Number1", GameApi::GetString(digit, beforeLevel));
    setPicture("ImageView__Recharge_Number2", GameApi::GetString(digit, afterLevel));
    setText("Label_VIP_Number", itostr(afterLevel));
    for (const char* label : {"Label_VIP_Number", "Label_249", "Label_600"}) {
        FontStroke::getInstance()->setUILabelStroke(widget(label), 1, {0, 0, 0, 255});
    }
    if (Widget* title = widget("ImageView_Title")) {
        title->setVisible(false);
        useAnimations("Ani/Effect2/AdvanceEffect/wjtc.ExportJson");
        auto figure = Figure::create("wjtc");
        figure->setPosition(title->position());
        figure->play(vipTitle, Loop::once);
        // Added to the title's own parent, because the position copied from the title is relative
        // to that parent.
        title->parent()->addChild(figure, 10);
    }
    popUp();
}
