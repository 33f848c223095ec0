/*
 * Plays the opening of a box and works out what to show for it. prizesOf() turns the server's
 * reply into a list of distinct prizes, and a BoxReveal built from that list flies a copy of the
 * box to the middle. flyOut() then opens the copy and sends out one cell for each prize. A timer
 * started on entry removes the whole layer and calls the end handler. The node must therefore sit
 * in a parent made for it alone, since that parent is what gets removed.
 */
#include "items/BoxReveal.h"

#include <algorithm>

#include "core/GameApi.h"
#include "core/Quality.h"
#include "data/CLoadXml.h"
#include "data/ShopRows.h"
#include "engine/base/Log.h"
#include "engine/scene/Action.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Panel.h"
#include "msg/KqMCityBox.pb.h"

using namespace engine;

namespace {
constexpr Vec2 middle{640, 275};
constexpr float rowAboveMiddle = 170;
constexpr float boxFlies = 0.4f, prizesWait = 0.2f, prizesFly = 0.4f, prizesSettle = 0.2f, prizesStay = 2;
}  // namespace

// Kind and id together identify a prize. If item 7 comes back in two stacks and the row's data4 is
// 5, the result is one prize of 5. Without a row each prize counts 1.
std::vector<Reward> prizesOf(const RespRecieveBosMsg& reply) {
    const TownBox* row = CLoadXml::GetXml()->getTownBoxById(reply.rewardexcelid());
    const int count = row ? row->data4 : 1;
    std::vector<Reward> prizes;
    // One prize may have gone into several stacks.
    const auto add = [&](int kind, int id) {
        if (std::ranges::none_of(prizes, [=](auto& one) { return one.kind == kind && one.id == id; })) {
            prizes.push_back({kind, id, count});
        }
    };
    for (const VItem& item : reply.vitem()) add(Reward::item, item.itemid());
    for (const VGenSoul& soul : reply.gensoul()) add(Reward::souls, soul.genid());
    return prizes;
}

Ref<Widget> prizeCell(const Reward& prize) {
    Ref<Widget> cell = layouts::load("ui/NewVersionUI/NewBoxLayer_DisplayItem.json");
    if (cell) prize.showIn(cell);
    return cell;
}

void showBoxOpen(Node* box, bool open) {
    setVisible(box, "ImageView_Close", !open);
    setVisible(box, "ImageView_Open", open);
}

BoxReveal::BoxReveal(const Node& boxInStrip, std::vector<Reward> prizes) : prizes_(std::move(prizes)) {
    setName("BoxReveal");
    auto backdrop = Panel::create({3000, 3000});
    backdrop->setAnchor({0.5f, 0.5f});
    backdrop->setPosition(middle);
    backdrop->setFill({0, 0, 0, 200});
    backdrop->setTouchEnabled(true);
    addChild(backdrop, -2);

    // The place is kept in world coordinates because this node has no parent yet. entered()
    // converts it once toLocal() has something to go by.
    const Rect place = boxInStrip.worldBounds();
    start_ = {place.x + place.width / 2, place.y + place.height / 2};
    // The strip keeps its own box, only the copy moves. The cast to a reference throws when the
    // node is not a Widget.
    auto box = dynamic_cast<const Widget&>(boxInStrip).clone();
    box_ = box;
    box_->setAnchor({0.5f, 0.5f});
    showBoxOpen(box_, false);
    addChild(box);
}

void BoxReveal::entered() {
    Node::entered();
    box_->setPosition(toLocal(start_));
    box_->run(sequence({together({engine::moveTo(boxFlies, middle), scaleTo(boxFlies, 1.3f)}),
                        call([this](Node*) { flyOut(); })}));
    // Counted from entry and not chained to the prizes, so it also fires when no cell was put up.
    // The parts add up to 3.2 seconds: 0.4 + 0.2 + 0.4 + 0.2 + 2. A new step in the animation has
    // to be added here too, or the end cuts it off.
    after("end", boxFlies + prizesWait + prizesFly + prizesSettle + prizesStay, [this] {
        // Removing the parent may drop the last reference to this node, and end_ is still needed
        // after that.
        Ref<BoxReveal> self(this);
        parent()->removeFromParent();  // the layer that was made for it
        end_();
    });
}

void BoxReveal::flyOut() {
    showBoxOpen(box_, true);
    GameApi::playEffect(Sound::prize);
    auto light = ImageView::create("ui/NewVersionUI/Common/townbox_light.png");
    light->setPosition(middle);
    light->run(fadeIn(0.3f));
    light->run(repeatForever(rotateBy(1, 20)));
    // Added after the box but with -1, so that it lies between the backdrop at -2 and the box.
    addChild(light, -1);
    if (prizes_.empty()) LOG_WARNING("There's No Item!");
    const auto count = static_cast<float>(prizes_.size());
    for (size_t i = 0; i < prizes_.size(); ++i) {
        Ref<Widget> cell = prizeCell(prizes_[i]);
        if (!cell) return;
        const float step = 1.5f * cell->size().width;
        // Centres the row on the middle. With three cells 100 wide the step is 150 and x becomes
        // 490, 640 and 790; with two it becomes 565 and 715.
        const float x = middle.x + (static_cast<float>(i) - (count - 1) / 2) * step;
        cell->setAnchor({0.5f, 0.5f});
        cell->setPosition(middle);
        cell->setScale(0);
        auto name = Label::create(prizes_[i].name(), 24, {251, 235, 203, 255});
        name->setOutline(2, inkColor);
        name->setPosition(cell->size().width / 2, -18);
        cell->addChild(name);
        addChild(cell);
        // The text of the gain is made now and held by the action, so that the line appears just
        // as its cell has settled.
        cell->run(sequence(
            {delay(prizesWait),
             together({engine::moveTo(prizesFly, {x, middle.y + rowAboveMiddle}), scaleTo(prizesFly, 1.5f)}),
             scaleTo(prizesSettle, 1),
             call([line = prizes_[i].gained()](Node*) { GameApi::SendError(line); })}));
    }
}
