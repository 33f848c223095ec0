/*
 * Shows a small dialog above the given screen and hands a confirmation on to the caller's handler.
 * Both static ways in lead through ask, which removes an open tip first, so tips don't pile up.
 */
#include "battle/campaign/CampaignTip.h"

#include "core/GamePlayer.h"

using namespace engine;

namespace {
constexpr int aboveAll = 1000;
}

void CampaignTip::ask(Node* screen, std::string_view text, Handler<> confirmed, const char* layout) {
    closeOpen();
    screen->addChild(make<CampaignTip>(layout, text, std::move(confirmed)), aboveAll);
}

void CampaignTip::tell(Node* screen, std::string_view text) { ask(screen, text, {}); }

void CampaignTip::closeOpen() {
    if (auto open = findScreen<CampaignTip>()) open->removeFromParent();
}

CampaignTip::CampaignTip(const char* layout, std::string_view text, Handler<> confirmed)
    : Screen("CampaignTip") {
    load(layout);
    if (!text.empty()) setText("Label_Tip", text);
    onClick("Button_Close", &CampaignTip::OnClose);
    onClick("Button_Cancel", &CampaignTip::OnClose);
    onClick("Button_Confirm", [this, confirmed](Widget*) {
        OnClose();
        confirmed();
    });
    // No handler means a mere message: confirm moves to the middle of its parent, x 200 in one 400
    // wide, and cancel is switched off.
    if (Widget* confirm = widget("Button_Confirm"); confirm && !confirmed) {
        confirm->setPosition(confirm->parent()->size().width / 2, confirm->position().y);
        setEnabled("Button_Cancel", false);
    }
    popUp();
}

void CampaignTip::OnClose() { dismiss(); }
