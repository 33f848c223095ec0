#include "core/Screen.h"

#include "core/CommonAction.h"
#include "core/GamePlayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Panel.h"

using namespace engine;

Screen::Screen(std::string registeredName, Rules rules) : registeredName_(std::move(registeredName)) {
    setName(registeredName_);
    setAnchor({0, 0});
    setSize(director::windowSize());
    GamePlayer::GetPlayer()->RegisterGameLayer(registeredName_, this, rules.mainStaysTouchable,
                                               rules.statusStaysTouchable);
}

UiLayer* Screen::addLayer(Margins margins, int z) {
    auto layer = UiLayer::create();
    addChild(layer, z);
    GamePlayer::GetPlayer()->SetUILayerCenterPoint(layer, margins == Margins::open);
    if (!ui_) ui_ = layer;
    return layer;
}

Widget* Screen::load(std::string_view layout, Margins margins, int z) {
    UiLayer* layer = addLayer(margins, z);
    Ref<Widget> root = layouts::load(layout);
    if (!root) root = Panel::create({1280, 720});
    layer->addChild(root);
    if (!root_) root_ = root;
    return root;
}

void Screen::popUp() { CommonAction::showWinAction(root_, SHOW_WIN_POP); }

bool Screen::standsInRunningScene() const { return parent() && parent() == director::runningScene(); }

void Screen::close() {
    if (closing_) return;
    closing_ = true;
    Ref<Screen> self(this);
    if (!root_) return removeFromParent();
    root_->stopActions();
    CommonAction::closeWinAction(root_, CLOSE_WIN_SHRINK, [this](Node*) { removeFromParent(); });
}

void Screen::closed() { GamePlayer::GetPlayer()->RemoveRegisterLayer(registeredName_, this); }
