#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class NodeAction;
class Canvas;

// Something in the picture. y points up; the position is where the anchor lies in the parent's space.
class Node : public Object {
  public:
    Node() = default;
    static Ref<Node> create() { return make<Node>(); }

    // ---- Tree. Children draw by z, equal z in order of adding. What was closed can't be added again.
    virtual void addChild(Ref<Node> child, int z = 0);
    // Closes the node and everything below it inside the call; see closed().
    void removeFromParent();
    void removeAllChildren();
    // Another parent without a removal: handlers, timers and actions stay.
    void moveTo(Node* parent, int z = 0);
    Node* parent() const { return parent_; }
    const std::vector<Ref<Node>>& children() const { return children_; }  // in order of adding
    const std::vector<Node*>& childrenInDrawingOrder() const;
    int z() const { return z_; }
    void setZ(int z);

    // ---- Finding. Direct children only; find() and findTag() look at this node, then depth first.
    Node* child(std::string_view name) const;
    Node* childWithTag(int tag) const;
    Node* find(std::string_view name);
    Node* findTag(int tag);
    template <class T>
    T* find(std::string_view name) {
        return dynamic_cast<T*>(find(name));
    }

    const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }
    int tag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

    // ---- Place. The virtual ones are what callers and actions go through; the node's own drawing, hit
    // test and coordinates use the stored values.
    virtual void setPosition(Vec2 position);
    virtual Vec2 position() const { return position_; }
    virtual void setSize(Size size);
    virtual Size size() const { return size_; }
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setAnchor(Vec2 anchor);  // does not change the position's value
    Vec2 anchor() const { return anchor_; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);
    float scaleX() const { return scale_.x; }
    float scaleY() const { return scale_.y; }
    void setRotation(float degrees);  // clockwise
    float rotation() const { return rotation_; }

    // ---- Look. Hidden nodes live on: timers, actions and callbacks run. A disabled node and its children
    // are neither drawn nor touchable. Opacity reaches the children, the tint does not.
    void setVisible(bool visible) { visible_ = visible; }
    bool isVisible() const { return visible_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }
    bool isEnabled() const { return enabled_; }
    virtual void setOpacity(int opacity);  // 0 to 255
    int opacity() const { return opacity_; }
    virtual void setTint(Color tint) { tint_ = tint; }
    Color tint() const { return tint_; }

    // ---- Coordinates and hit test.
    Transform worldTransform() const;
    Vec2 toWorld(Vec2 point) const { return worldTransform().apply(point); }
    Vec2 toLocal(Vec2 worldPoint) const { return worldTransform().inverse().apply(worldPoint); }
    Rect bounds() const;       // in the parent's space
    Rect worldBounds() const;  // the rectangle around it
    virtual bool contains(Vec2 worldPoint) const;
    // Children outside are neither drawn nor touched.
    void setClipping(bool clipping) { clipping_ = clipping; }
    bool isClipping() const { return clipping_; }
    // Where the children's origin lies in this node's space: scrolling moves it, not the children. It counts
    // in drawing, hit tests and coordinates of everything below; the clip stays with the node.
    Vec2 childrenOffset() const { return childrenOffset_; }

    // ---- Time. Handlers belong to this node; timers and actions wait until it enters the running scene,
    // and die with it. A name stands for one timer: starting it again restarts it.
    void startUpdate();  // update() every frame
    void stopUpdate();
    void every(std::string_view name, float seconds, std::function<void()> code, float firstDelay = -1);
    void after(std::string_view name, float seconds, std::function<void()> code);
    void stopTimer(std::string_view name);
    void stopTimers();  // those with a name
    void run(Ref<NodeAction> action);
    void stopActions();
    bool hasActions() const;
    void pauseTime();  // this node's timers and actions
    void resumeTime();

    bool isRunning() const { return running_; }

    // ---- For the engine's own walk through the tree.
    void visit(Canvas& canvas, const Transform& parentTransform, float parentOpacity);

  protected:
    ~Node() override;
    void unreferenced() override;
    void copyNode(const Node& from);  // all but parent, children, handlers and time

    // Hooks; overrides call the base first. entered: the running scene holds it now. shown: the scene's
    // transition is over, or right after entering when there is none.
    virtual void entered() {}
    virtual void shown() {}
    virtual void left() {}
    // What closing means to the game stands here, never in a destructor: inside the call that removes it,
    // parents before children, once. May add screens, stop touches, send requests.
    virtual void closed() {}
    virtual void update(float seconds) { (void)seconds; }
    void setChildrenOffset(Vec2 offset) { childrenOffset_ = offset; }
    // Draws the node itself, below its children with z >= 0.
    virtual void draw(Canvas& canvas, const Transform& toWorld, float opacity);

  private:
    friend class Director;
    void enterTree();
    void showTree();
    void leaveTree();
    void closeTree();
    bool isBelow(const Node* other) const;
    bool detach(Node* child);
    const Transform& local() const {
        if (transformDirty_) updateTransform();
        return transform_;
    }
    void updateTransform() const;
    bool isFarFrom(const Node& row) const;

    Node* parent_ = nullptr;
    std::vector<Ref<Node>> children_;
    mutable std::vector<Node*> drawingOrder_;
    mutable bool orderDirty_ = true;
    std::string name_;
    int tag_ = -1;
    int z_ = 0;
    unsigned added_ = 0;  // counts up, tells equal z apart
    Vec2 position_, anchor_{0.5f, 0.5f}, scale_{1, 1};
    Size size_;
    Vec2 childrenOffset_;
    float rotation_ = 0;
    uint8_t opacity_ = 255;
    Color tint_;
    bool visible_ = true, enabled_ = true, clipping_ = false, running_ = false, shown_ = false;
    mutable bool transformDirty_ = true;
    mutable Transform transform_;
};

}  // namespace engine
