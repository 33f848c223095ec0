/*
 * Covers the screen while an order is under way, with a text that pulses between grey and white
 * until the code that opened it closes it.
 */
#include "shop/vip/NewGameVIPLoading.h"

#include "engine/base/Log.h"
#include "engine/scene/Action.h"

using namespace engine;

NewGameVIPLoading::NewGameVIPLoading() : Screen("NewGameVIPLoading", Covers::all) {
    load("ui/NewVersionUI/NewGameVIP_Loading.json");
    if (Widget* text = widget("ImageView_Text")) {
        text->run(repeatForever(sequence({tintTo(0.5f, {128, 128, 128}), tintTo(0.5f, {255, 255, 255})})));
    }
    popUp();
}

void NewGameVIPLoading::OnOk() { LOG_DEBUG("NewGameVIPLoading::OnOk"); }
