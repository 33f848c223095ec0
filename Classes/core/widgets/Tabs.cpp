/*
 * Gives a tab button its normal look when chosen, the pressed one otherwise; names without a
 * button are skipped.
 */
#include "core/widgets/Tabs.h"

#include "engine/ui/Button.h"

using namespace engine;

void showChosen(Node* root, std::string_view tab, bool chosen) {
    auto button = dynamic_cast<Button*>(widget(root, tab));
    if (!button) return;
    button->setLook(chosen ? Button::Look::normal : Button::Look::pressed);
    button->setFixedSize({chosen ? 78.f : 68.f, button->size().height});
}
