#include "login/NewUpdateErrorLayer.h"

#include "core/GamePlayer.h"
#include "core/ShellServices.h"
#include "login/NewCheckUpdateLayer.h"

NewUpdateErrorLayer::NewUpdateErrorLayer(std::string_view message, ErrorFrom origin)
    : Screen("NewUpdateErrorLayer") {
    load("ui/NewVersionLogin/NewNetError.json");
    setText("Label_Info", message);
    setEnabled("Button_Exit", origin == ErrorFrom::check);
    setEnabled("Button_GoOn", origin == ErrorFrom::update);
    onClick("Button_Exit", [](engine::Widget*) { endApplication(); });
    onClick("Button_GoOn", &NewUpdateErrorLayer::onGoOn);
    onClick("Button_Reconnect", &NewUpdateErrorLayer::onReConnect);
    popUp();
}

void NewUpdateErrorLayer::onReConnect() {
    removeFromParent();
    if (auto screen = findScreen<NewCheckUpdateLayer>()) screen->checkUpdate();
}

void NewUpdateErrorLayer::onGoOn() {
    removeFromParent();
    if (auto screen = findScreen<NewCheckUpdateLayer>()) screen->enter();
}
