/*
 * Lets the player type a gift code and hands it to exchangeGiftCode, which does the checking,
 * sending and closing.
 */
#include "shop/codes/NewConversionLayer.h"

#include "core/GameApi.h"
#include "engine/base/Log.h"
#include "engine/ui/EditBox.h"
#include "shop/codes/GiftCode.h"

using namespace engine;

NewConversionLayer::NewConversionLayer() : Screen("NewConversionLayer") {
    load("ui/NewVersionUI/NewConversionLayer_1.json");
    constexpr int giftCode = 5;
    // The field is attached to a widget of the layout, so load has to come first. OnTouchConvert
    // relies on it being there.
    code_ = addField("ImageView_InputBg", KeyboardKind::text, giftCode);
    onClick("Button_Close", &NewConversionLayer::OnClose);
    onClick("Button_Convert", &NewConversionLayer::OnTouchConvert);
    popUp();
}

void NewConversionLayer::OnTouchConvert() {
    LOG_DEBUG("NewConversionLayer::OnTouchConvert");
    GameApi::playEffect(Sound::click);
    exchangeGiftCode(this, code_->text());
}

void NewConversionLayer::OnClose() { dismiss(); }
