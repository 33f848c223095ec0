// Which screens are open, and their place on every shape of surface.
#include <algorithm>

#include "core/FittedLayer.h"
#include "core/GamePlayer.h"
#include "core/Screen.h"
#include "core/Town.h"
#include "engine/scene/Director.h"
#include "engine/ui/Panel.h"

using namespace engine;

// ---- Open screens

namespace {
void letTouch(const char* name, bool on) {
    if (auto covered = findScreen<Covered>(name)) covered->letTouch(on);
}
}  // namespace

// A name holds one layer: a later registration replaces the earlier one and counts as not loaded
// until setLayerLoaded says otherwise. A single layer with a false flag is enough to take the
// touches from the town or the status bar.
void GamePlayer::RegisterGameLayer(const std::string& name, Node* layer, bool mainLayerCanTouch,
                                   bool statusBarCanTouch) {
    m_layers[name] = {mainLayerCanTouch, statusBarCanTouch, layer};
    m_loaded[name] = false;
    if (!GetMainLayerCanTouch() && name != "FinalMainLayer") {
        letTouch("FinalMainLayer", false);
    }
    if (!getStatusCanTouch() && name != "StatusBar") {
        letTouch("StatusBar", false);
    }
}

void GamePlayer::tellScreens(void (Screen::*news)()) {
    std::vector<std::string> names;
    for (const auto& [name, entry] : m_layers) names.push_back(name);
    // Closing a screen erases its entry, which could invalidate an iterator into m_layers. Hence
    // the copied names, each looked up afresh, so that a screen closed meanwhile is passed over.
    for (const std::string& name : names) {  // one may close another
        if (auto screen = findScreen<Screen>(name)) (screen->*news)();
    }
}

void GamePlayer::tellReconnected() { tellScreens(&Screen::reconnected); }

void GamePlayer::RemoveRegisterLayer(const std::string& name) {
    m_layers.erase(name);
    m_loaded.erase(name);
    // Has to follow the erasing: the leaving screen's own flags would otherwise still hold the
    // touches back. If another open screen covers the same part, nothing is given back yet.
    giveTouchBack();
}

void GamePlayer::RemoveRegisterLayer(const std::string& name, const Node* layer) {
    // When a newer screen has registered under the same name, the older one's farewell must not
    // remove it.
    if (GetRegisterLayer(name) == layer) RemoveRegisterLayer(name);
}

void GamePlayer::giveTouchBack() {
    if (GetMainLayerCanTouch()) {
        letTouch("FinalMainLayer", true);
    }
    if (getStatusCanTouch()) {
        letTouch("StatusBar", true);
    }
}

Node* GamePlayer::GetRegisterLayer(std::string_view name) const {
    auto found = m_layers.find(name);
    return found == m_layers.end() ? nullptr : found->second.layer;
}

// The member pointer picks which of the two flags is asked. With no screen registered the answer
// is true.
bool GamePlayer::everyScreenLets(bool LAYER_DATA::*touch) const {
    return std::all_of(m_layers.begin(), m_layers.end(), [=](auto& entry) { return entry.second.*touch; });
}
bool GamePlayer::GetMainLayerCanTouch() const { return everyScreenLets(&LAYER_DATA::mainLayerCanTouch); }
bool GamePlayer::getStatusCanTouch() const { return everyScreenLets(&LAYER_DATA::statusBarCanTouch); }

void GamePlayer::setLayerLoaded(const std::string& name, bool loaded) { m_loaded[name] = loaded; }

bool GamePlayer::isFinishLoading(std::string_view name) const {
    auto found = m_loaded.find(name);
    // setLayerLoaded accepts names that aren't registered, so the mark alone doesn't prove that
    // the screen is there.
    return GetRegisterLayer(name) && found != m_loaded.end() && found->second;
}

// ---- Fitting the design area into the window

void GamePlayer::SetDesignResolutionType(int policy) {
    m_iPolicy = policy;
    m_fMarginX = m_fMarginY = 0;
    Size frame = director::frameSize();
    if (policy == static_cast<int>(director::Policy::fixedWidth)) {
        // The frame's height in design units, less the 720 of the design, is split between both
        // edges. A frame of 1024 x 768 is 960 units high, which leaves a margin of 120.
        m_fMarginY = std::max(0.f, (1280 / frame.width * frame.height - 720) / 2);
    } else if (policy == static_cast<int>(director::Policy::fixedHeight)) {
        // The same for the width: 2400 x 1080 is 1600 units wide, so 160 are left at each side.
        m_fMarginX = std::max(0.f, (720 / frame.height * frame.width - 1280) / 2);
    }
    for (const FittedLayer& fitted : m_fitted) fit(fitted);
    // Told last, so that surfaceChanged finds the margins and the layers already fitted.
    tellScreens(&Screen::surfaceChanged);
}

void GamePlayer::SetUILayerCenterPoint(UiLayer* layer, bool repositionOnly, bool atFoot) {
    // Drops an earlier entry of this layer, so that it isn't fitted twice, and those whose layer
    // no longer exists.
    std::erase_if(m_fitted, [=](auto& fitted) { return !fitted.layer || fitted.layer.get() == layer; });
    FittedLayer fitted{layer, {}, {}, atFoot};
    // The two panels lie over the margins and take the touches there; a layer that is merely
    // repositioned has none.
    if (!repositionOnly) {
        for (Weak<Panel>* side : {&fitted.before, &fitted.after}) {
            auto panel = Panel::create();
            panel->setTouchEnabled(true);
            layer->addChild(panel);
            *side = panel;
        }
    }
    fit(fitted);
    m_fitted.push_back(fitted);
}

void GamePlayer::fit(const FittedLayer& fitted) const {
    if (!fitted.layer) return;
    Size window = director::windowSize();
    fitted.layer->setSize(window);
    fitted.layer->setPosition(m_fMarginX, fitted.atFoot ? 0 : m_fMarginY);
    if (!fitted.before || !fitted.after) return;
    bool above = m_fMarginY > 0;
    Size side = above ? Size{window.width, m_fMarginY} : Size{m_fMarginX, window.height};
    fitted.before->setSize(side);
    // Positions count from the layer, which is itself shifted by the margin. With 120 above and
    // below, the first panel covers -120 to 0 and the second 720 to 840, which is 0 to 120 and 840
    // to 960 in the window.
    fitted.before->setPosition(-m_fMarginX, -m_fMarginY);
    fitted.after->setSize(side);
    fitted.after->setPosition(above ? Vec2{0, 720} : Vec2{1280, 0});
}
