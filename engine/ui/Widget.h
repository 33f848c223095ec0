#pragma once
#include "engine/touch/Touch.h"

namespace engine {

// A node that can be touched. Four independent switches: visible, enabled (both Node's), touchEnabled and
// bright. Kinds: Panel, Button, ImageView, Label, DigitLabel, LoadingBar, ScrollView, PageView, EditBox,
// CheckBox, each in its own header beside this one.
class Widget : public Node {
  public:
    void setTouchEnabled(bool enabled) { touchEnabled_ = enabled; }
    bool isTouchEnabled() const { return touchEnabled_; }
    // Off: the disabled picture, else grey. Touches are unaffected.
    virtual void setBright(bool bright) { bright_ = bright; }
    bool isBright() const { return bright_; }

    // Handlers are given with the object whose code runs; see Handler. Both kinds can sit on one widget.
    void onClick(Handler<Widget*> handler) { click_ = std::move(handler); }  // released inside
    void onTouch(Handler<Widget*, TouchEvent> handler) { touch_ = std::move(handler); }
    template <class T, class Code>
    void onClick(T* owner, Code code) {
        onClick(Handler<Widget*>(owner, code));
    }
    template <class T, class Code>
    void onTouch(T* owner, Code code) {
        onTouch(Handler<Widget*, TouchEvent>(owner, code));
    }
    // Where the touch that it holds began and is, in world coordinates; after the end, where it ended.
    Vec2 touchStart() const { return touchStart_; }
    Vec2 touchPosition() const { return touchPosition_; }
    bool isPressed() const { return pressed_; }

    // The look and everything below it, without handlers. Lists clone hundreds of cells.
    virtual Ref<Widget> clone() const;

    // Called by the touch dispatcher; overrides call the base, which tells the handlers.
    virtual void touchChanged(TouchEvent event, const Touch& touch);
    // What a widget below this one hears; touchChanged asks the widgets above it, nearest first, before it
    // tells the handlers. True: this one took the touch over (touch::take), and nobody else is asked or told.
    virtual bool touchBelow(Widget& child, TouchEvent event, const Touch& touch) {
        (void)child, (void)event, (void)touch;
        return false;
    }

  protected:
    virtual Ref<Widget> emptyClone() const;     // a new one of the same kind
    virtual void copyLook(const Widget& from);  // everything but children and handlers

  private:
    Handler<Widget*> click_;
    Handler<Widget*, TouchEvent> touch_;
    Vec2 touchStart_, touchPosition_;
    bool touchEnabled_ = false, bright_ = true, pressed_ = false;
};

}  // namespace engine
