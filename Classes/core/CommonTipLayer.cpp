#include "core/CommonTipLayer.h"

#include "core/CommonAction.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Panel.h"

using namespace engine;

namespace {
constexpr size_t mostLines = 100;         // of a burst; more would pass by unread
constexpr int standing = 1;               // tag of a line that has fully appeared
constexpr Vec2 usualPlace{0, 464};        // above the middle, which most messages speak of
constexpr Vec2 placeOverRewards{0, 298};  // five lines stay below the title of a page
}  // namespace

void CommonTipLayer::create(std::string_view text) {
    Scene* scene = director::runningScene();
    if (!scene) return;
    auto layer = make<CommonTipLayer>();
    scene->addChild(layer, 100);
    layer->AddTextString(text);
}

CommonTipLayer::CommonTipLayer() : Screen("CommonTipLayer", Covers::nothing) {
    UiLayer* layer = addLayer(Margins::open);
    layer->setTouchOn(false);
    auto band = Panel::create({1280, 288});
    band->setClipping(true);
    band->setPosition(usualPlace);
    band_ = band;
    layer->addChild(band);
    auto container = Panel::create();
    container_ = container;
    band->addChild(container);
}

void CommonTipLayer::AddTextString(std::string_view text) {
    LOG_INFO("CommonTipLayer::AddTextString");
    if (container_->children().size() >= mostLines) return;
    moveTo(parent(), 100);  // above popups that have opened since
    Ref<Widget> line = layouts::load("ui/NewVersionLogin/NewMsgTipLayer.json");
    if (!line) return;
    for (const char* label : {"Label_TipContent", "Label_TipContent_1", "Label_TipContent_2",
                              "Label_TipContent_3", "Label_TipContent_4"}) {
        engine::setText(line, label, text);
    }
    auto [width, height] = line->size();
    float slot = height + 4;
    line->setPosition((1280 - width) / 2, -static_cast<float>(lines_++) * slot);
    container_->addChild(line);
    Widget* background = engine::widget(line, "ImageView_bg");
    Widget* words = engine::widget(line, "Label_TipContent");
    if (!background || !words) return;
    // No wider than its words need: what lies beside them stays in view.
    constexpr float fading = 72;
    background->setSize({words->size().width + 2 * fading, height});
    words->setPosition(background->size().width / 2, height / 2);
    Ref<NodeAction> appear;
    if (CommonAction::nothingMoves()) {
        container_->setPosition(container_->position() + Vec2{0, slot});
        appear = delay(0.5f);
    } else {
        // Moves of lines that follow each other quickly run side by side and add up.
        container_->run(moveBy(0.5f, {0, slot}));
        background->setOpacity(0);
        background->setScale(1, 0);
        appear = together({scaleTo(0.5f, 1), fadeIn(0.5f)});
    }
    background->run(sequence({appear, call([](Node* shown) { shown->setTag(standing); }), delay(2),
                              call([this](Node* shown) { missAct(shown); })}));
}

void CommonTipLayer::makeWay() {
    for (const auto& line : container_->children()) {
        Node* background = line->childWithTag(standing);
        if (!background) continue;
        background->stopActions();
        missAct(background);
    }
}

void CommonTipLayer::missAct(Node* background) {
    background->setTag(0);
    background->run(sequence(
        {together({scaleTo(0.3f, 1, 0), fadeOut(0.3f)}), call([this](Node* faded) { removeItem(faded); })}));
}

void CommonTipLayer::removeItem(Node* background) {
    background->parent()->removeFromParent();
    if (container_->children().empty()) band_->setPosition(usualPlace);
}

void CommonTipLayer::standOverRewards() { band_->setPosition(placeOverRewards); }
