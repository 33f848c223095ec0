#include "core/guide/SecondGuideLayer_2.h"

#include "core/GamePlayer.h"
#include "core/guide/NewGuideManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/ImageView.h"

using namespace engine;

void SecondGuideLayer_2::TryDoNewGuide(const GuideData& step, bool inBattle) {
    GamePlayer* player = GamePlayer::GetPlayer();
    if (player->GetRegisterLayer("SecondGuideLayer_2")) return;
    Node* parent = player->GetRegisterLayer(inBattle ? "FlightScene" : "FinalMainLayer");
    if (inBattle && parent) parent = parent->parent();
    if (parent) parent->addChild(make<SecondGuideLayer_2>(step), 3);
}

SecondGuideLayer_2::SecondGuideLayer_2(const GuideData& step)
    : Screen("SecondGuideLayer_2", {.statusStaysTouchable = false}) {
    load("ui/NewVersionGuideV1/" + step.data2, Margins::open, 2);
    ui()->setPriority(-60);
    root()->run(fadeIn(1));
    BindData();
    if (step.data1 == 1) {
        onClick("Button_SkipGuide", &SecondGuideLayer_2::onBtnSkip);
    } else if (auto skip = root()->find<Widget>("Button_SkipGuide")) {
        skip->setVisible(false);
    }
}

void SecondGuideLayer_2::BindData() {
    if (Widget* ring = widget("Panel_Ring")) {
        ring->setVisible(false);
        ConstructionEventPanel(*ring);
    }
    if (auto arrow = widget<ImageView>("ImageView_arrow")) {
        Vec2 leg{20, -20};
        if (arrow->isFlippedY()) {
            leg = {20, 20};
        } else if (arrow->isFlippedX()) {
            leg = {-20, -20};
        }
        arrow->run(repeatForever(sequence({moveBy(0.5f, leg), moveBy(0.5f, {-leg.x, -leg.y})})));
    }
    if (Widget* circle = widget("ImageView_Circle")) {
        circle->run(repeatForever(sequence({scaleTo(0.5f, 1.5f), scaleTo(0.5f, 1)})));
    }
    for (const char* speaker : {"ImageView_girl", "ImageView_Dialogue"}) {
        if (Node* found = root()->find(speaker)) found->run(fadeIn(0.5f));
    }
}

void SecondGuideLayer_2::ConstructionEventPanel(const Widget& ring) {
    // Past the design area, so that no shape of screen has a bright edge.
    constexpr float beyond = 1000;
    auto [x, y] = ring.position();
    auto [width, height] = ring.size();
    struct Mask {
        const char* panel;
        Rect area;
    };
    const Mask masks[] = {
        {"Panel_Up", {-beyond, y + height, 1280 + 2 * beyond, 720 + beyond - y - height}},
        {"Panel_Down", {-beyond, -beyond, 1280 + 2 * beyond, y + beyond}},
        {"Panel_Left", {-beyond, y, x + beyond, height}},
        {"Panel_Right", {x + width, y, 1280 + beyond - x - width, height}},
    };
    for (const Mask& mask : masks) {
        Widget* panel = widget(mask.panel);
        if (!panel) continue;
        panel->setPosition(mask.area.x, mask.area.y);
        panel->setSize({mask.area.width, mask.area.height});
    }
}

void SecondGuideLayer_2::OnClose() {
    LOG_INFO("SecondGuideLayer::OnClose");
    NewGuideManager* guide = NewGuideManager::getNewGuideManager();
    guide->moveTo(guide->getNewbieGuideIndex() + 1);
    removeFromParent();
}

void SecondGuideLayer_2::onBtnSkip() {
    NewGuideManager::getNewGuideManager()->finish();
    removeFromParent();
}
