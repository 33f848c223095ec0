/*
 * Carries a screen from registration to removal: the constructor registers it, load builds its
 * layers, popUp puts a backdrop behind it, close plays the way out and closed gives back what was
 * registered or loaded. load has to come before popUp and addField, which use root_ without a
 * check. The first layer and the first layout become ui_ and root_; later ones are just added. All
 * screens share the list of open popups, which decides how dark a new backdrop is.
 */
#include "core/Screen.h"

#include <algorithm>

#include "core/CommonAction.h"
#include "core/CommonTipLayer.h"
#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "engine/anim/Figure.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Panel.h"

using namespace engine;

namespace {
// Plain pointers that keep no screen alive: closed has to take each one out, or popUp would ask a
// destroyed screen.
std::vector<const Screen*> popups;  // that are open
constexpr int rootTag = 9527;       // for who knows a screen as a node only
}  // namespace

Screen::Screen(std::string registeredName, Covers covers) : registeredName_(std::move(registeredName)) {
    setName(registeredName_);
    setAnchor({0, 0});
    setSize(director::windowSize());
    // Covers::nothing leaves both the town and the status bar touchable, statusBar only the town,
    // all neither, and the remaining values only the status bar.
    const bool townStays = covers == Covers::nothing || covers == Covers::statusBar;
    const bool statusStays = covers != Covers::statusBar && covers != Covers::all;
    GamePlayer::GetPlayer()->RegisterGameLayer(registeredName_, this, townStays, statusStays);
    // Whoever takes the place of what was there isn't covered by its messages.
    if (townStays || covers == Covers::townBriefly) return;
    if (auto messages = findScreen<CommonTipLayer>()) messages->makeWay();
}

UiLayer* Screen::addLayer(Margins margins, int z) {
    auto layer = UiLayer::create();
    addChild(layer, z);
    // Margins::covered alone gets the panels that take touches in the margins; the others are
    // merely positioned.
    GamePlayer::GetPlayer()->SetUILayerCenterPoint(layer, margins != Margins::covered,
                                                   margins == Margins::foot);
    if (!ui_) ui_ = layer;
    return layer;
}

Widget* Screen::load(std::string_view layout, Margins margins, int z) {
    UiLayer* layer = addLayer(margins, z);
    Ref<Widget> root = layouts::load(layout);
    // An empty panel replaces a layout that can't be loaded, so root_ is set either way. If it was
    // the screen's first, isLost_ makes popUp let a tap on the backdrop close the screen, as its
    // buttons are missing.
    if (!root) {
        root = Panel::create({1280, 720});
        isLost_ |= !root_;
    }
    if (root->size() != director::designSize()) {
        root->setAnchor({0.5f, 0.5f});
        root->setPosition(director::designSize().width / 2, director::designSize().height / 2);
    }
    layer->addChild(root);
    if (!root_) {
        root_ = root;
        root->setTag(rootTag);
    }
    return root;
}

EditBox* Screen::addField(std::string_view picture, KeyboardKind keyboard, int kind) {
    Widget* place = widget(picture);
    if (!place) {
        auto standIn = Panel::create({400, 60});
        standIn->setName(std::string(picture));
        standIn->setAnchor({0.5f, 0.5f});
        const float below = 70 * static_cast<float>(misplacedFields_++);
        standIn->setPosition(root_->size().width / 2, root_->size().height / 2 - below);
        root_->addChild(standIn, 1);
        place = standIn;
    }
    return GameApi::SetLoginUI(place, keyboard, kind);
}

void Screen::useAnimations(std::string dataFile) {
    // Noted only when add reports success, so that closed removes no file this screen didn't add.
    if (animations::add(dataFile)) animations_.push_back(std::move(dataFile));
}

void Screen::popUp(Outside touched) {
    auto backdrop = Panel::create({3000, 3000});
    backdrop->setAnchor({0.5f, 0.5f});
    backdrop->setPosition(director::visibleCentre());
    // Over a popup a breath is enough: what led here stays readable.
    const bool isOverAnother =
        std::ranges::any_of(popups, [](auto* popup) { return popup->isVisible() && !popup->isClosing(); });
    // Joins the list after the question above, or the popup could count itself and get the lighter
    // backdrop meant for one over another.
    popups.push_back(this);
    backdrop->setFill({0x1A, 0x0E, 0x0A, static_cast<uint8_t>(isOverAnother ? 0x74 : 0x9E)});
    backdrop->setTouchEnabled(true);
    if (touched == Outside::closes || isLost_) backdrop->onClick(this, &Screen::close);
    backdrop_ = backdrop;
    addChild(backdrop, -1);
    if (!CommonAction::nothingMoves()) {
        backdrop->run(fadeIn(0.15f));
        if (fillsScreen()) root_->run(fadeIn(0.15f));
    }
    // A root of the full design size fades in with the backdrop; a smaller window gets its own
    // opening motion instead.
    if (!fillsScreen()) CommonAction::showWinAction(root_, SHOW_WIN_POP);
}

bool Screen::fillsScreen() const { return root_->size() == director::designSize(); }

void Screen::showAgain(const std::string& screen) {
    if (Node* hidden = GamePlayer::GetPlayer()->GetRegisterLayer(screen)) hidden->setVisible(true);
}

bool Screen::standsInRunningScene() const { return parent() && parent() == director::runningScene(); }

void Screen::dismiss() {
    GameApi::playEffect(Sound::closing);
    close();
}

void Screen::close() {
    // A second call during the closing motion would start it again and remove the screen twice.
    if (closing_) return;
    closing_ = true;
    if (ui_) ui_->setTouchOn(false);  // what is tapped twice acts once
    // removeFromParent may give up the last reference while this method still runs; self keeps the
    // screen alive until it returns.
    Ref<Screen> self(this);
    if (!root_) return removeFromParent();
    // An opening motion that still runs would work against the closing one.
    root_->stopActions();
    if (backdrop_) backdrop_->run(fadeOut(0.2f));
    if (backdrop_ && fillsScreen() && !CommonAction::nothingMoves()) {
        return root_->run(sequence({fadeOut(0.2f), call([this](Node*) { removeFromParent(); })}));
    }
    CommonAction::closeWinAction(root_, CLOSE_WIN_SHRINK, [this](Node*) { removeFromParent(); });
}

void Screen::closed() {
    // Finds nothing for a screen that didn't call popUp, which does no harm.
    std::erase(popups, this);
    backdrop_ = nullptr;
    for (const std::string& file : animations_) animations::remove(file);
    // Passes the node too, so that a successor under the same name keeps its registration.
    GamePlayer::GetPlayer()->RemoveRegisterLayer(registeredName_, this);
}
