/*
 * Fills the gem and the cost into the layout's own sentence and passes the button that was chosen
 * to the callback as true or false.
 */
#include "core/tips/NewMyTipLayer.h"

#include "engine/base/Format.h"

using namespace engine;

NewMyTipLayer::NewMyTipLayer(Handler<bool> closeCallback, std::string_view gem, int cost)
    : Screen("NewMyTipLayer"), closeCallback_(std::move(closeCallback)) {
    load("ui/NewVersionUI/MyNewTipLayer.json");
    setText("Label_tipUnset", format(engine::text(root(), "Label_tipUnset"), {gem, cost}));
    onClick("Button_confirm", [this](Widget*) { answer(true); });
    onClick("Button_cancel", [this](Widget*) { answer(false); });
    popUp();
}

void NewMyTipLayer::answer(bool confirmed) {
    // A second tap while the tip closes must not answer again.
    if (isClosing()) return;
    close();
    closeCallback_(confirmed);
}
