/*
 * Keeps the tree of nodes and walks it to bring nodes to life, shut them down and draw them.
 * Parents own their children by reference, while a child's parent_ is a bare pointer that has to
 * be cleared when the tie ends. A node enters, is shown, leaves and is closed, each time the
 * parent before its children, and the hooks called on the way may change the tree. Matrices and
 * drawing order are cached and marked dirty by whatever changes them. Timers and actions are
 * passed on to the node's Timeline and the scheduler.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/graphics/Canvas.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Timeline.h"
#include "engine/touch/Touch.h"

namespace engine {

namespace {

// Numbers each adding, so that children of equal z are drawn in the order they were added.
unsigned additions = 0;

// The upright box around the four transformed corners: a size of 100x50 turned by 90 degrees gives
// a box 50 wide and 100 high.
Rect around(const Transform& transform, Size size) {
    Vec2 corners[] = {transform.apply({0, 0}), transform.apply({size.width, 0}),
                      transform.apply({0, size.height}), transform.apply({size.width, size.height})};
    auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    return {left, bottom, right - left, top - bottom};
}

}  // namespace

Node::~Node() {
    // Children held elsewhere outlive this node and must not keep a pointer to it.
    for (auto& child : children_) child->parent_ = nullptr;
}

// Shuts the subtree down when the last reference goes. The extra retain keeps the count above zero
// while the walks take and drop references of their own. If a hook kept the node, it lives on
// closed, and the next time it goes straight to its end.
void Node::unreferenced() {
    if (!isClosed()) {
        retain();
        leaveTree();
        closeTree();
        if (references() > 1) return release();  // a hook found it a new owner
    }
    Object::unreferenced();
}

// ---- Tree

void Node::addChild(Ref<Node> child, int z) {
    // isBelow counts the node itself, so this refuses adding a node to itself as well as to its
    // own descendants.
    if (!child || child->parent_ || child->isClosed() || isBelow(child.get())) {
        LOG_ERROR("Can't add \"%s\" to \"%s\": %s", child ? child->name_.c_str() : "", name_.c_str(),
                  !child              ? "no node"
                  : child->parent_    ? "it has a parent"
                  : child->isClosed() ? "it was closed"
                                      : "it is above it");
        return;
    }
    child->parent_ = this;
    child->z_ = z;
    child->added_ = ++additions;
    children_.push_back(child);
    orderDirty_ = true;
    // A child moved here from a running tree is still running, so enterTree returns at once and
    // its hooks don't run again. If this node doesn't run, such a child has to leave instead.
    if (running_) {
        child->enterTree();
        if (shown_) child->showTree();
    } else {
        child->leaveTree();
    }
}

bool Node::isBelow(const Node* other) const {
    for (const Node* node = this; node; node = node->parent_) {
        if (node == other) return true;
    }
    return false;
}

// Takes the child off the list but leaves its parent_ set; the callers clear that.
bool Node::detach(Node* child) {
    auto place = std::find(children_.begin(), children_.end(), child);
    if (place == children_.end()) return false;
    children_.erase(place);
    orderDirty_ = true;
    return true;
}

void Node::removeFromParent() {
    Ref<Node> self(this), parent(parent_);  // hooks may drop either
    // A second call from a hook ends here, as the node is already off the list.
    if (!parent || !parent->detach(this)) return;
    leaveTree();
    closeTree();
    // Cleared this late so that the hooks can still reach the old parent, and only if none of them
    // gave the node another.
    if (parent_ == parent) parent_ = nullptr;
}

void Node::removeAllChildren() {
    Ref<Node> self(this);
    auto leaving = children_;
    for (auto& child : leaving) {
        // A hook of an earlier child may have removed or moved this one.
        if (child->parent_ == this) child->removeFromParent();
    }
}

// Changes the parent without closing the node, so timers and state can go on. The check stops a
// node from ending up below itself.
void Node::moveTo(Node* parent, int z) {
    if (!parent || parent->isBelow(this) || isClosed()) {
        LOG_ERROR("Can't move \"%s\" to \"%s\"", name_.c_str(), parent ? parent->name_.c_str() : "");
        return;
    }
    Ref<Node> self(this), target(parent);
    if (parent_) parent_->detach(this);
    parent_ = nullptr;
    target->addChild(self, z);
    // Left without a parent and still open, the node goes the way of a removed one.
    if (parent_ || isClosed()) return;
    leaveTree();
    closeTree();
}

// The cached list holds bare pointers, so each change to children_ or z_ must set orderDirty_.
// Children A, B and C added with z 1, 0 and 1 come out as B, A, C.
const std::vector<Node*>& Node::childrenInDrawingOrder() const {
    if (!orderDirty_) return drawingOrder_;
    drawingOrder_.assign(children_.begin(), children_.end());
    auto before = [](const Node* a, const Node* b) {
        return a->z_ != b->z_ ? a->z_ < b->z_ : a->added_ < b->added_;
    };
    // children_ is already in order of adding, so with equal z there is nothing to sort.
    if (!std::is_sorted(drawingOrder_.begin(), drawingOrder_.end(), before)) {
        std::sort(drawingOrder_.begin(), drawingOrder_.end(), before);
    }
    orderDirty_ = false;
    return drawingOrder_;
}

void Node::setZ(int z) {
    if (z == z_) return;
    z_ = z;
    // added_ stays as it was: among its new equals the node takes the place of its age, not the
    // last one.
    if (parent_) parent_->orderDirty_ = true;
}

// ---- Finding

Node* Node::child(std::string_view name) const {
    for (auto& child : children_) {
        if (child->name_ == name) return child;
    }
    return nullptr;
}

Node* Node::childWithTag(int tag) const {
    for (auto& child : children_) {
        if (child->tag_ == tag) return child;
    }
    return nullptr;
}

// Depth first and starting with this node: a match deep below the first child wins over the second
// child itself.
Node* Node::find(std::string_view name) {
    if (name_ == name) return this;
    for (auto& child : children_) {
        if (Node* found = child->find(name)) return found;
    }
    return nullptr;
}

Node* Node::findTag(int tag) {
    if (tag_ == tag) return this;
    for (auto& child : children_) {
        if (Node* found = child->findTag(tag)) return found;
    }
    return nullptr;
}

// ---- Place and look

void Node::setPosition(Vec2 position) {
    position_ = position;
    transformDirty_ = true;
}

void Node::setSize(Size size) {
    size_ = size;
    transformDirty_ = true;
}

void Node::setAnchor(Vec2 anchor) {
    anchor_ = anchor;
    transformDirty_ = true;
}

void Node::setScale(float x, float y) {
    scale_ = {x, y};
    transformDirty_ = true;
}

void Node::setRotation(float degrees) {
    rotation_ = degrees;
    transformDirty_ = true;
}

// Without the clamp the cast would wrap, and 300 would become 44.
void Node::setOpacity(int opacity) { opacity_ = static_cast<uint8_t>(std::clamp(opacity, 0, 255)); }

// Copies look and settings, but not the children, the parent, z or anything that runs. It writes
// the fields directly, so it has to mark the matrix dirty itself.
void Node::copyNode(const Node& from) {
    name_ = from.name_;
    tag_ = from.tag_;
    position_ = from.position_;
    anchor_ = from.anchor_;
    scale_ = from.scale_;
    size_ = from.size_;
    childrenOffset_ = from.childrenOffset_;
    rotation_ = from.rotation_;
    opacity_ = from.opacity_;
    tint_ = from.tint_;
    visible_ = from.visible_;
    enabled_ = from.enabled_;
    clipping_ = from.clipping_;
    transformDirty_ = true;
}

// ---- Coordinates

void Node::updateTransform() const {
    float a = scale_.x, b = 0, c = 0, d = scale_.y;
    if (rotation_ != 0) {
        // Degrees count clockwise while y points up, hence the minus: at 90 the node's x axis
        // points down.
        float angle = -rotation_ * std::numbers::pi_v<float> / 180;
        float cosine = std::cos(angle), sine = std::sin(angle);
        a = cosine * scale_.x, b = sine * scale_.x;
        c = -sine * scale_.y, d = cosine * scale_.y;
    }
    float x = anchor_.x * size_.width, y = anchor_.y * size_.height;
    // The shift puts the anchor point exactly on position_. A 100x50 node at (300, 200), anchored
    // in its middle and scaled by 2, gets the shift (200, 150).
    transform_ = {a, b, c, d, position_.x - a * x - c * y, position_.y - b * x - d * y};
    transformDirty_ = false;
}

Transform Node::worldTransform() const {
    Transform transform = local();
    for (const Node* node = parent_; node; node = node->parent_) {
        // childrenOffset_ belongs to the parent's space, so it is added before the parent's matrix
        // is applied, as visit does.
        transform.tx += node->childrenOffset_.x;
        transform.ty += node->childrenOffset_.y;
        transform = node->local() * transform;
    }
    return transform;
}

Rect Node::bounds() const { return around(local(), size_); }
Rect Node::worldBounds() const { return around(worldTransform(), size_); }
bool Node::contains(Vec2 worldPoint) const {
    // Tested in the node's own space, so a turned node is hit by its real shape and not by the box
    // of worldBounds.
    return Rect{0, 0, size_.width, size_.height}.contains(toLocal(worldPoint));
}

// ---- Time

void Node::startUpdate() {
    Timeline* timeline = Timeline::of(this);
    // A second start changes nothing, so update isn't called twice a frame.
    if (!timeline || timeline->has(Timeline::Kind::update)) return;
    // The lambda captures a bare pointer, so an updating node is not kept alive by its own timer.
    timeline->start(Timeline::Kind::update, {}, 0, 0, [this](float seconds) { update(seconds); });
}

void Node::stopUpdate() {
    if (auto* timeline = Timeline::existing(this)) timeline->stop(Timeline::Kind::update, {});
}

void Node::every(std::string_view name, float seconds, std::function<void()> code, float firstDelay) {
    scheduler::every(this, name, seconds, std::move(code), firstDelay);
}

void Node::after(std::string_view name, float seconds, std::function<void()> code) {
    scheduler::after(this, name, seconds, std::move(code));
}

void Node::stopTimer(std::string_view name) { scheduler::stop(this, name); }

void Node::stopTimers() {
    if (auto* timeline = Timeline::existing(this)) timeline->stopTimers();
}

void Node::run(Ref<NodeAction> action) {
    if (auto* timeline = Timeline::of(this)) timeline->run(std::move(action));
}

void Node::stopActions() {
    if (auto* timeline = Timeline::existing(this)) timeline->stopActions();
}

bool Node::hasActions() const {
    auto* timeline = Timeline::existing(this);
    return timeline && timeline->hasActions();
}

void Node::pauseTime() { scheduler::pause(this); }
void Node::resumeTime() { scheduler::resume(this); }

// ---- The walks through the tree. Hooks may change it anywhere, so each level goes by a copy of its list.

void Node::enterTree() {
    if (running_) return;
    Ref<Node> self(this);
    // Set before the hook: children added in entered() enter at once through addChild, and the
    // walk below then passes over them.
    running_ = true;
    if (auto* timeline = Timeline::existing(this)) timeline->wake();
    entered();
    // The hook may have taken the node out again; then its children must not enter.
    if (!running_ || children_.empty()) return;
    auto children = children_;
    for (auto& child : children) {
        if (running_ && child->parent_ == this) child->enterTree();
    }
}

void Node::showTree() {
    if (shown_) return;
    Ref<Node> self(this);
    shown_ = true;
    shown();
    if (!shown_ || children_.empty()) return;
    auto children = children_;
    for (auto& child : children) {
        if (shown_ && child->parent_ == this) child->showTree();
    }
}

void Node::leaveTree() {
    if (!running_) return;
    Ref<Node> self(this);
    // Both flags fall before left() runs, so a nested call returns at once.
    running_ = shown_ = false;
    left();
    if (children_.empty()) return;
    auto children = children_;
    for (auto& child : children) {
        // Stops when a hook has put this node back into a running tree, and skips children that
        // now belong elsewhere.
        if (!running_ && child->parent_ == this) child->leaveTree();
    }
}

void Node::closeTree() {
    if (isClosed()) return;
    Ref<Node> self(this);
    touch::forget(this);
    // Marked before the hook, so a closeTree from inside it does nothing. Closing is final, so
    // unlike the other walks this one has no flag to stop it halfway.
    markClosed();
    closed();
    if (children_.empty()) return;
    auto children = children_;
    for (auto& child : children) {
        if (child->parent_ == this) child->closeTree();
    }
}

// ---- Drawing

void Node::visit(Canvas& canvas, const Transform& parentTransform, float parentOpacity) {
    // Hides the whole subtree, and returns before pushClip so that pushes and pops stay paired.
    if (!visible_ || !enabled_ || opacity_ == 0) return;
    const Transform toWorld = parentTransform * local();
    // Opacity multiplies down the tree: 51 of 255 below a parent at 0.5 gives 0.1.
    const float opacity = parentOpacity * static_cast<float>(opacity_) / 255;
    if (clipping_) canvas.pushClip({0, 0, size_.width, size_.height}, toWorld);
    if (children_.empty()) {
        draw(canvas, toWorld, opacity);
    } else {
        Transform below = toWorld;
        if (!(childrenOffset_ == Vec2{})) {
            Vec2 origin = toWorld.apply(childrenOffset_);
            below.tx = origin.x, below.ty = origin.y;
        }
        auto show = [&](Node& child) {
            if (!clipping_ || !isFarFrom(child)) child.visit(canvas, below, opacity);
        };
        // This is the cached list itself, not a copy, so drawing code must not add, remove or
        // reorder children.
        auto& children = childrenInDrawingOrder();
        size_t i = 0;
        // Children with negative z lie behind the node's own picture, the rest in front of it.
        for (; i < children.size() && children[i]->z_ < 0; ++i) show(*children[i]);
        draw(canvas, toWorld, opacity);
        for (; i < children.size(); ++i) show(*children[i]);
    }
    if (clipping_) canvas.popClip();
}

// Whether a row of a list is out of sight, with room for what stands out beyond its edges.
bool Node::isFarFrom(const Node& row) const {
    // Without a size, or when turned, the row's extent isn't known from these fields, so it is
    // drawn.
    if (row.size_.width <= 0 || row.size_.height <= 0 || row.rotation_ != 0) return false;
    const Vec2 place = row.position_ + childrenOffset_;
    // Twice the scaled size on each side leaves room for an anchor at either edge. In a list 300
    // high, a row 50 high is skipped at y 410, since 410 - 100 is above 300, but drawn at 390.
    const float width = 2 * row.size_.width * std::abs(row.scale_.x),
                height = 2 * row.size_.height * std::abs(row.scale_.y);
    return place.x - width > size_.width || place.x + width < 0 || place.y - height > size_.height ||
           place.y + height < 0;
}

// A plain node has no picture of its own and serves to group its children.
void Node::draw(Canvas&, const Transform&, float) {}

}  // namespace engine
