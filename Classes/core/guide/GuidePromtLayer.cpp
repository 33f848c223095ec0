/*
 * Shows a prompt over the running scene, and remembers in the settings which types `tryCreate` has
 * shown.
 */
#include "core/guide/GuidePromtLayer.h"

#include <string>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/settings/Settings.h"

using namespace engine;

namespace {
// Indexed by `GuidePromtType`, so the order must match. Each name gives both the layout file and,
// with "_Record" added, the settings key; renaming one shows its prompt again.
constexpr const char* names[] = {"Finaljimouguide", "Finalqianghuaguide", "Finalronglianguide",
                                 "Finalshijiguide", "Finalzhanyiguide"};
}  // namespace

bool GuidePromtLayer::tryCreate(GuidePromtType type) {
    std::string shown = std::string(names[type]) + "_Record";
    // Without a scene nothing is recorded, so the prompt can still come later.
    if (settings::getBool(shown) || !director::runningScene()) return false;
    create(type);
    settings::setBool(shown, true);
    return true;
}

void GuidePromtLayer::create(GuidePromtType type) {
    if (Scene* scene = director::runningScene()) scene->addChild(make<GuidePromtLayer>(type), 99);
}

GuidePromtLayer::GuidePromtLayer(GuidePromtType type) : Screen("GuidePromtLayer") {
    load(std::string("ui/NewVersionGuideV1/") + names[type] + ".json", Margins::open, 2);
    ui()->setPriority(-1);
    root()->setTouchEnabled(true);
    root()->onClick(this, &GuidePromtLayer::close);
    popUp();
}
