#pragma once
#include "engine/ui/Widget.h"

namespace engine {

enum class ScrollDirection { none, vertical, horizontal };

// scrolling comes with every movement, whoever caused it; the others when an end is reached or overshot.
enum class ScrollEvent {
    toTop,
    toBottom,
    toLeft,
    toRight,
    scrolling,
    bounceTop,
    bounceBottom,
    bounceLeft,
    bounceRight
};

// A window on a larger inner area that holds the children. They keep their place, measured from the inner
// area's lower left corner; when its size changes, the view keeps its distance from the top.
class ScrollView : public Widget {
  public:
    ScrollView();
    static Ref<ScrollView> create(Size size = {}, ScrollDirection direction = ScrollDirection::vertical);

    void setSize(Size size) override;
    // Never smaller than the view: what is less counts as the view's own width or height.
    void setInnerSize(Size size);
    Size innerSize() const;
    // Of the inner area's lower left corner: y is view - inner at the top and 0 at the bottom, x is 0 at the
    // left. Already the new one in every event.
    void setInnerPosition(Vec2 position);
    Vec2 innerPosition() const { return childrenOffset(); }

    // Decides about drags that begin or go on; what already rolls goes on rolling.
    void setDirection(ScrollDirection direction) { direction_ = direction; }
    ScrollDirection direction() const { return direction_; }
    void setBounce(bool bounce) { bounce_ = bounce; }

    // In 0 seconds: inside the call. Slowing down, or at an even pace.
    void scrollToTop(float seconds = 0, bool slowing = true);
    void scrollToBottom(float seconds = 0, bool slowing = true);
    void scrollToLeft(float seconds = 0, bool slowing = true);
    void scrollToRight(float seconds = 0, bool slowing = true);
    // 0 is the top or the left, 100 the other end; anything outside is clamped.
    void scrollToPercent(float percent, float seconds = 0, bool slowing = true);
    void scrollTo(Vec2 innerPosition, float seconds = 0, bool slowing = true);
    bool isScrolling() const { return motion_ != Motion::none; }

    void onScroll(Handler<ScrollView*, ScrollEvent> handler) { scroll_ = std::move(handler); }
    template <class T, class Code>
    void onScroll(T* owner, Code code) {
        onScroll(Handler<ScrollView*, ScrollEvent>(owner, code));
    }

    // Lays all children that are visible and enabled out from the top, in order of adding, `columns` in a
    // line, and makes the inner area as large as they need. In a horizontal list: from the left.
    void layOut(int columns = 1, Vec2 gap = {});

    void touchChanged(TouchEvent event, const Touch& touch) override;
    bool touchBelow(Widget& child, TouchEvent event, const Touch& touch) override;

  protected:
    void update(float seconds) override;
    // A drag has ended with this speed, in units a second. Rolls out, or springs back.
    virtual void released(Vec2 speed);
    // A scroll that was asked for, or a drag, has come to rest.
    virtual void arrived() {}
    Ref<Widget> emptyClone() const override;
    void copyLook(const Widget& from) override;

  private:
    enum class Motion { none, dragged, rolling, gliding };

    Vec2 lowest() const;  // view - inner
    Vec2 clamped(Vec2 position) const;
    bool judge(const Touch& touch);
    void beginTouch();
    void beginDrag(const Touch& touch);
    void drag(Vec2 from, Vec2 to);
    void endDrag();
    void springBack();
    void resize(Size view, Size wantedInner);
    void place(Vec2 position);
    void setMotion(Motion motion);
    void roll(float seconds);
    void glide(float seconds);

    Handler<ScrollView*, ScrollEvent> scroll_;
    Size wantedInner_;
    ScrollDirection direction_ = ScrollDirection::vertical;
    bool bounce_ = true;
    Motion motion_ = Motion::none;
    bool judged_ = true;    // about the touch that goes on
    bool holding_ = false;  // the finger drags the list
    Vec2 speed_, draggedInFrame_, from_, target_;
    float elapsed_ = 0, duration_ = 0;
    bool slowing_ = true;
};

// Clips the widget to its own size where it stands, puts it at z, and a list no longer bounces.
void clip(Widget* widget, int z);

}  // namespace engine
