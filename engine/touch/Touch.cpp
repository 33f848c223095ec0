/*
 * Decides which widget or listeners follow a finger. began() puts a Hold into the shared state and
 * searches the running scene round by round, offering the touch to one candidate at a time until a
 * widget or a swallowing listener takes it. moved(), ended() and cancelled() find that Hold again
 * by the finger. Callbacks may end touches, stop listeners or change the scene, so objects are
 * held by Ref during calls. Receivers and holds know their nodes by bare pointer, so forget() has
 * to come before a node is gone.
 */
#include "engine/touch/Touch.h"

#include <algorithm>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Widget.h"

namespace engine {

// ---- Layers

UiLayer::UiLayer() {
    setAnchor({0, 0});
    setSize(director::windowSize());
}

void UiLayer::setPriority(int priority) {
    priority_ = priority;
    // Tells a priority set to 0 from one never set.
    ownPriority_ = true;
}

int UiLayer::priority() const {
    if (ownPriority_) return priority_;
    for (const Node* node = parent(); node; node = node->parent()) {
        if (auto* layer = dynamic_cast<const UiLayer*>(node)) return layer->priority();
    }
    return 0;
}

namespace touch {

namespace {

struct Receiver : Object {
    Node* node = nullptr;  // null once it has stopped
    int priority = 0;
    Listener listener;
    // Set while it follows a finger. Search passes it over meanwhile, so a listener has one finger
    // at a time.
    bool busy = false;
};

// A finger that is down, with those who follow it.
struct Hold : Object {
    Touch touch;
    std::vector<Ref<Receiver>> receivers;
    Widget* widget = nullptr;
    Vec2 pressedScale{1, 1};
    bool swallowed = false;

    void give(Widget* to) {
        widget = to;
        if (to) pressedScale = {to->scaleX(), to->scaleY()};
    }
};

struct State {
    std::vector<Ref<Receiver>> receivers;
    std::vector<Ref<Hold>> holds;
};

State& state() {
    static State& instance = *new State;
    return instance;
}

Scene* touchedScene() {
    Scene* scene = director::runningScene();
    return scene && scene->isRunning() ? scene : nullptr;
}

// False for a null node, as a stopped receiver has, and also when no scene is running: the climb
// then goes past the root to null.
bool isInTouchedScene(const Node* node) {
    Scene* scene = touchedScene();
    while (node && node != scene) node = node->parent();
    return node;
}

Receiver* receiverOf(const Node* node) {
    for (auto& receiver : state().receivers) {
        if (receiver->node == node) return receiver;
    }
    return nullptr;
}

// Finds who is to be asked next: the smallest priority, and there the topmost.
class Search {
  public:
    Search(Vec2 position, int lowestPriority, const std::vector<const Object*>& asked)
        : position_(position), bestPriority_(lowestPriority), asked_(asked) {}

    void run(bool listenersToo) {
        listeners_ = listenersToo && !state().receivers.empty();
        if (Scene* scene = touchedScene()) visit(*scene, 0, true);
    }

    Receiver* receiver = nullptr;
    Widget* widget = nullptr;
    int priority() const { return bestPriority_; }

  private:
    // Goes from front to back: children with z from 0 up, the last drawn first, then the node
    // itself, then the children behind it. isBetter() wants a strictly smaller priority, so among
    // equals the first one met wins.
    void visit(Node& node, int priority, bool widgets) {
        if (!node.isVisible() || !node.isEnabled()) return;
        if (auto* layer = dynamic_cast<UiLayer*>(&node)) {
            priority = layer->priority();
            // A layer that is switched off shuts out the widgets below it, even those in inner
            // layers; listeners there are still asked.
            widgets = widgets && layer->isTouchOn();
        }
        bool widgetsBelow = widgets && (!node.isClipping() || node.contains(position_));
        auto& children = node.childrenInDrawingOrder();
        size_t i = children.size();
        for (; i > 0 && children[i - 1]->z() >= 0; --i) visit(*children[i - 1], priority, widgetsBelow);
        // Listeners are asked wherever the finger is, and before a widget on the same node.
        if (listeners_) offer(receiverOf(&node));
        if (widgets) offer(dynamic_cast<Widget*>(&node), priority);
        for (; i > 0; --i) visit(*children[i - 1], priority, widgetsBelow);
    }

    bool isBetter(const Object* candidate, int priority) const {
        bool found = receiver || widget;
        // floor_ is the priority that the round before had reached: nobody with a smaller one is
        // asked any more, and asked_ leaves out those at the same priority who had their turn.
        return priority >= floor_ && (!found || priority < bestPriority_) &&
               std::find(asked_.begin(), asked_.end(), candidate) == asked_.end();
    }

    void offer(Receiver* candidate) {
        if (!candidate || candidate->busy || !isBetter(candidate, candidate->priority)) return;
        receiver = candidate, widget = nullptr;
        bestPriority_ = candidate->priority;
    }

    void offer(Widget* candidate, int priority) {
        if (!candidate || !candidate->isTouchEnabled()) return;
        if (!isBetter(candidate, priority) || !candidate->contains(position_)) return;
        widget = candidate, receiver = nullptr;
        bestPriority_ = priority;
    }

    Vec2 position_;
    int bestPriority_, floor_ = bestPriority_;
    const std::vector<const Object*>& asked_;
    bool listeners_ = false;
};

constexpr int anyPriority = -1 << 30;

Ref<Hold> holdOf(int finger) {
    for (auto& hold : state().holds) {
        if (hold->touch.finger == finger) return hold;
    }
    return nullptr;
}

Ref<Hold> holdOf(const Widget* widget) {
    for (auto& hold : state().holds) {
        if (hold->widget == widget) return hold;
    }
    return nullptr;
}

// A finger that is followed by somebody who keeps the others out.
bool isTaken() {
    return std::any_of(state().holds.begin(), state().holds.end(),
                       [](auto& hold) { return hold->widget || hold->swallowed; });
}

void tell(Receiver& receiver, std::function<void(const Touch&)> Listener::*what, const Touch& touch) {
    // A stopped listener has no node and hears nothing more. The Ref keeps the node alive through
    // the call.
    Ref<Node> node(receiver.node);
    if (node && receiver.listener.*what) (receiver.listener.*what)(touch);
}

// A widget that shrinks under the finger reaches as far as when it was pressed.
Vec2 asPressed(const Hold& hold) {
    const Widget& widget = *hold.widget;
    if (hold.pressedScale == Vec2{widget.scaleX(), widget.scaleY()}) return hold.touch.position;
    const Vec2 middle{widget.anchor().x * widget.size().width, widget.anchor().y * widget.size().height};
    // Pressed at scale 1 and now at 0.9, a finger 48 from the middle of a widget 100 wide is 53.3
    // away in local units, which is outside. Times 0.9 it is 48 again and inside.
    const Vec2 off = widget.toLocal(hold.touch.position) - middle;
    return widget.toWorld(middle + Vec2{off.x * widget.scaleX() / hold.pressedScale.x,
                                        off.y * widget.scaleY() / hold.pressedScale.y});
}

// Whether the finger is still on a widget that holds it. A switch that only concerns new touches doesn't
// count.
bool covers(const Widget& widget, Vec2 position, Vec2 onWidget) {
    // The widget is tested with the position as pressed, the clipping nodes above it with the real
    // one.
    if (!widget.contains(onWidget)) return false;
    for (const Node* node = &widget; node; node = node->parent()) {
        if (!node->isVisible() || !node->isEnabled()) return false;
        if (node != &widget && node->isClipping() && !node->contains(position)) return false;
    }
    return true;
}

void finish(Hold& hold, bool lifted) {
    // The hold leaves the list and its receivers are free again before anyone is told, so that a
    // callback can already start a new touch. The caller's Ref keeps the hold alive.
    std::erase(state().holds, &hold);
    for (auto& receiver : hold.receivers) receiver->busy = false;
    for (size_t i = 0; i < hold.receivers.size(); ++i) {
        Ref<Receiver> receiver = hold.receivers[i];
        // A listener whose node has left the scene gets cancelled, even when the finger was
        // lifted.
        bool ended = lifted && isInTouchedScene(receiver->node);
        tell(*receiver, ended ? &Listener::ended : &Listener::cancelled, hold.touch);
    }
    if (!hold.widget) return;
    // This has to come before the exchange, since asPressed() reads hold.widget.
    const Vec2 onWidget = asPressed(hold);
    Ref<Widget> widget(std::exchange(hold.widget, nullptr));
    bool inside = lifted && isInTouchedScene(widget) && covers(*widget, hold.touch.position, onWidget);
    widget->touchChanged(inside ? TouchEvent::released : TouchEvent::cancelled, hold.touch);
}

}  // namespace

// ---- Who listens

void listen(Node* node, int priority, Listener listener) {
    // Keeps it at one receiver a node, as receiverOf() finds only the first.
    stopListening(node);
    if (node->isClosed()) return;
    auto receiver = make<Receiver>();
    receiver->node = node;
    receiver->priority = priority;
    receiver->listener = std::move(listener);
    state().receivers.push_back(std::move(receiver));
}

void stopListening(Node* node) {
    Ref<Receiver> receiver = receiverOf(node);
    if (!receiver) return;
    // A hold may still have this receiver; without a node, tell() skips it.
    receiver->node = nullptr;
    std::erase(state().receivers, receiver);
}

void forget(Node* node) {
    if (!state().receivers.empty()) stopListening(node);
    if (state().holds.empty()) return;
    for (auto& hold : state().holds) {
        // Leaves the loop at once, because release() calls the widget, which may change the list
        // being walked.
        if (hold->widget == node) return release(hold->widget);
    }
}

void reset() {
    // Nobody is told. Calls still under way may keep receivers and holds, and the nulls stop them
    // from reaching the nodes.
    for (auto& receiver : state().receivers) receiver->node = nullptr;
    state().receivers.clear();
    for (auto& hold : state().holds) hold->widget = nullptr;
    state().holds.clear();
}

// ---- Fingers

void began(int finger, Vec2 position) {
    // A finger that comes down again without having been lifted loses its first touch.
    cancelled(finger);
    if (isTaken()) return;
    auto hold = make<Hold>();
    hold->touch = {finger, position, position, position};
    // In the list before anyone is asked, so that a callback can cancel it; the loop condition
    // then ends the asking.
    state().holds.push_back(hold);
    std::vector<const Object*> asked;
    int priority = anyPriority;
    while (holdOf(finger) == hold) {
        Search search(position, priority, asked);
        search.run(true);
        priority = search.priority();
        if (search.widget) {
            Ref<Widget> widget(search.widget);
            hold->give(widget);
            widget->touchChanged(TouchEvent::pressed, hold->touch);
            return;
        }
        // Everybody has been asked. The hold stays until the finger lifts, for the listeners that
        // claimed it without swallowing.
        if (!search.receiver) return;
        Ref<Receiver> receiver(search.receiver);
        Ref<Node> node(receiver->node);
        asked.push_back(receiver);
        // Before the call: what it starts may end this touch.
        hold->receivers.push_back(receiver);
        receiver->busy = true;
        bool claimed = receiver->listener.began && receiver->listener.began(hold->touch);
        if (!claimed) {
            receiver->busy = false;
            std::erase(hold->receivers, receiver);
        } else if (receiver->listener.swallow) {
            hold->swallowed = true;
            return;
        }
    }
}

void moved(int finger, Vec2 position) {
    Ref<Hold> hold = holdOf(finger);
    if (!hold) return;
    hold->touch.previous = hold->touch.position;
    hold->touch.position = position;
    for (size_t i = 0; i < hold->receivers.size(); ++i) {
        Ref<Receiver> receiver = hold->receivers[i];
        if (isInTouchedScene(receiver->node)) tell(*receiver, &Listener::moved, hold->touch);
    }
    // Read only after the listeners had their turn, since one of them may have released the
    // widget.
    Ref<Widget> widget(hold->widget);
    if (!widget) return;
    if (isInTouchedScene(widget))
        widget->touchChanged(TouchEvent::moved, hold->touch);
    else
        release(widget);
}

void ended(int finger, Vec2 position) {
    Ref<Hold> hold = holdOf(finger);
    if (!hold) return;
    hold->touch.previous = hold->touch.position;
    hold->touch.position = position;
    finish(*hold, true);
}

void cancelled(int finger) {
    Ref<Hold> hold = holdOf(finger);
    if (!hold) return;
    hold->touch.position = hold->touch.start;  // what was dragged is not dropped
    finish(*hold, false);
}

void cancelAll() {
    while (!state().holds.empty()) cancelled(state().holds.back()->touch.finger);
}

void take(Widget* from, Widget* to) {
    Ref<Hold> hold = holdOf(from);
    // A null from would match the first finger that has no widget, hence the check.
    if (!hold || !from || from == to) return;
    Ref<Widget> first(from);
    // The finger changes hands before the old widget hears of it. The new one gets no pressed
    // event, only those that follow.
    hold->give(to);
    first->touchChanged(TouchEvent::cancelled, hold->touch);
}

void release(Widget* widget) { take(widget, nullptr); }

// ---- Questions

Widget* receiverAt(Vec2 position) {
    const std::vector<const Object*> nobody;
    Search search(position, anyPriority, nobody);
    search.run(false);
    return search.widget;
}

}  // namespace touch

}  // namespace engine
