#pragma once
#include <functional>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/scene/Node.h"

namespace engine {

class Widget;

// One finger on the glass, in design units.
struct Touch {
    int finger = 0;
    Vec2 start, previous, position;
};

// What a widget hears. released: lifted inside. cancelled: lifted outside, or taken by a scrolling parent.
enum class TouchEvent { pressed, moved, released, cancelled };

// A group of widgets under one priority and one switch. Smaller priorities are asked first. Without a
// priority of its own it has that of the layer around it, 0 outside all. A widget outside every layer
// belongs to the scene (priority 0).
class UiLayer : public Node {
  public:
    UiLayer();  // as large as the window, anchor (0, 0)
    static Ref<UiLayer> create() { return make<UiLayer>(); }
    void setPriority(int priority);
    int priority() const;
    void setTouchOn(bool on) { touchOn_ = on; }
    bool isTouchOn() const { return touchOn_; }

  private:
    int priority_ = 0;
    bool ownPriority_ = false;
    bool touchOn_ = true;
};

namespace touch {

// A raw listener stands at its node: equal priorities are asked in drawing order, topmost first, together
// with the widgets. `began` answers whether the touch is claimed; a listener that does not swallow lets a
// claimed touch go on to the next receivers and hears its end before them. It hears one finger at a time,
// and none while its node or an ancestor is hidden or disabled.
struct Listener {
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved, ended, cancelled;
    bool swallow = false;
};
void listen(Node* node, int priority, Listener listener);  // replaces an earlier one of the node
void stopListening(Node* node);

// From the shell, in design units (director::fromFrame). While a widget or a swallowing listener holds a
// finger, others are ignored.
void began(int finger, Vec2 position);
void moved(int finger, Vec2 position);
void ended(int finger, Vec2 position);
void cancelled(int finger);
void cancelAll();  // the system may never tell that they have left

// A touch that a widget holds passes to another one (a list that starts to scroll): the first hears
// cancelled, the second moved and released from now on.
void take(Widget* from, Widget* to);
void release(Widget* widget);  // forget it everywhere: it hears `cancelled` if it held a touch

// The widget that would take a touch there; none when it would fall through.
Widget* receiverAt(Vec2 position);

// For the engine itself: a node that closes, the end.
void forget(Node* node);
void reset();

}  // namespace touch

}  // namespace engine
