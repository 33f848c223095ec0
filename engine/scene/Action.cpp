/*
 * Changes nodes over time through small actions that can be combined. An action is driven by
 * advance(), which takes the seconds passed and returns -1 while it runs, or the seconds left over
 * once it is done. Simple actions inherit it: start() reads the node's state, then apply() gets a
 * progress that ends at exactly 1. Groups replace advance() to share the time among their
 * children, while an easing bends the progress on its way to apply(). Running state is kept inside
 * each action, so clone() builds new ones from the parameters.
 */
#include "engine/scene/Action.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/base/Random.h"
#include "engine/graphics/ProgressTarget.h"

namespace engine {

namespace {

// Sums of frame times miss round figures by a little; that must not cost a whole frame.
constexpr float tolerance = 1e-4f;

struct Rgb {
    float r = 0, g = 0, b = 0;
    friend Rgb operator+(Rgb a, Rgb b) { return {a.r + b.r, a.g + b.g, a.b + b.b}; }
    friend Rgb operator-(Rgb a, Rgb b) { return {a.r - b.r, a.g - b.g, a.b - b.b}; }
    friend Rgb operator*(Rgb a, float factor) { return {a.r * factor, a.g * factor, a.b * factor}; }
    friend bool operator==(Rgb, Rgb) = default;
};

// What actions change, each with the way to read and to write it.
struct Position {
    using Value = Vec2;
    static Value get(const Node& node) { return node.position(); }
    static void set(Node& node, Value value) { node.setPosition(value); }
};
struct Scale {
    using Value = Vec2;
    static Value get(const Node& node) { return {node.scaleX(), node.scaleY()}; }
    static void set(Node& node, Value value) { node.setScale(value.x, value.y); }
};
struct Rotation {
    using Value = float;
    static Value get(const Node& node) { return node.rotation(); }
    static void set(Node& node, Value value) { node.setRotation(value); }
};
struct Opacity {
    using Value = float;
    static Value get(const Node& node) { return static_cast<float>(node.opacity()); }
    static void set(Node& node, Value value) { node.setOpacity(static_cast<int>(std::lround(value))); }
};
struct Tint {
    using Value = Rgb;
    static Value get(const Node& node) {
        Color tint = node.tint();
        return {float(tint.r), float(tint.g), float(tint.b)};
    }
    static void set(Node& node, Value value) {
        auto byte = [](float x) { return static_cast<uint8_t>(std::lround(std::clamp(x, 0.f, 255.f))); };
        node.setTint({byte(value.r), byte(value.g), byte(value.b), node.tint().a});
    }
};
// On a node without a percentage the action only takes up time: it reads 0 and writes nothing.
struct Percent {
    using Value = float;
    static Value get(const Node& node) {
        auto* target = dynamic_cast<const ProgressTarget*>(&node);
        return target ? target->percent() : 0;
    }
    static void set(Node& node, Value value) {
        if (auto* target = dynamic_cast<ProgressTarget*>(&node)) target->setPercent(value);
    }
};

template <class Property>
class To : public NodeAction {
  public:
    using Value = typename Property::Value;
    To(float seconds, Value target) : NodeAction(seconds), target_(target) {}
    void start(Node& node) override { from_ = Property::get(node); }
    void apply(Node& node, float progress) override {
        // At progress 1 this gives exactly the target, as the start value is multiplied by 0.
        Property::set(node, from_ * (1 - progress) + target_ * progress);
    }
    Ref<NodeAction> clone() const override { return make<To>(duration_, target_); }

  private:
    Value from_{}, target_;
};

// Begins at opacity 0 whatever the node had. prepare() sets that ahead of start(); a later step of
// a sequence gets no prepare(), so start() sets it again, before the base class reads where to
// begin.
class FadeIn : public To<Opacity> {
  public:
    explicit FadeIn(float seconds) : To(seconds, 255) {}
    void prepare(Node& node) override { node.setOpacity(0); }
    void start(Node& node) override {
        node.setOpacity(0);
        To::start(node);
    }
    // Without this override a clone would be a plain To, which begins at the current opacity.
    Ref<NodeAction> clone() const override { return make<FadeIn>(duration_); }
};

// Keeps an offset to a base. Whatever else moves the node moves the base, so that several add up, and one
// alone ends exactly where it should.
template <class Property>
class By : public NodeAction {
  public:
    using Value = typename Property::Value;
    By(float seconds, Value offset) : NodeAction(seconds), offset_(offset) {}
    void start(Node& node) override { base_ = last_ = Property::get(node); }
    void apply(Node& node, float progress) override { place(node, offset_ * progress); }
    Ref<NodeAction> clone() const override { return make<By>(duration_, offset_); }

  protected:
    // A node at 100 with an offset of 50 stands at 125 halfway. If something else then moves it to
    // 135, the base becomes 110 and the end 160.
    void place(Node& node, Value offset) {
        Value now = Property::get(node);
        if (!(now == last_)) base_ = base_ + (now - last_);
        Property::set(node, base_ + offset);
        // Read back, because the setter may have rounded or clamped: a tint of 260 becomes 255,
        // and comparing with 260 would look like a change from outside.
        last_ = Property::get(node);
    }

  private:
    Value base_{}, last_{}, offset_;
};

// Jumps to random places around the base, on each axis up to a reach that grows from 0 to the
// strength, or shrinks to 0 when fallsOff is set. With strength 8 the reach at progress 0.25 is 2,
// or 6 when falling off.
class Shake : public By<Position> {
  public:
    Shake(float seconds, float strength, bool fallsOff)
        : By(seconds, {}), strength_(strength), fallsOff_(fallsOff) {}
    void apply(Node& node, float progress) override {
        const float reach = strength_ * (fallsOff_ ? 1 - progress : progress);
        auto offset = [&] { return static_cast<float>(randomReal() * 2 - 1) * reach; };
        float x = offset(), y = offset();
        // The end has no offset: the node is back at its base, along with whatever else has moved
        // it.
        place(node, progress < 1 ? Vec2{x, y} : Vec2{});
    }
    void stop(Node& node) override {
        if (isStarted() && !isStopped()) place(node, {});
        By::stop(node);
    }
    Ref<NodeAction> clone() const override { return make<Shake>(duration_, strength_, fallsOff_); }

  private:
    float strength_;
    bool fallsOff_;
};

class Blink : public NodeAction {
  public:
    Blink(float seconds, int times) : NodeAction(seconds), times_(times) {}
    void start(Node& node) override { visible_ = node.isVisible(); }
    // Each round is hidden in its first half and shown in its second: with 2 rounds, progress 0.1
    // gives 0.2, hidden, and 0.3 gives 0.6, shown. The end restores the visibility found at the
    // start.
    void apply(Node& node, float progress) override {
        float round = progress * static_cast<float>(times_);
        node.setVisible(progress < 1 ? round - std::floor(round) >= 0.5f : visible_);
    }
    void stop(Node& node) override {
        if (isStarted() && !isStopped()) node.setVisible(visible_);
        NodeAction::stop(node);
    }
    Ref<NodeAction> clone() const override { return make<Blink>(duration_, times_); }

  private:
    int times_;
    bool visible_ = true;
};

// An empty function is allowed and makes a plain delay. With a duration the code runs on each
// advance(), the last time with progress 1; with duration 0 it runs just once, with 1.
class Custom : public NodeAction {
  public:
    Custom(float seconds, std::function<void(Node&, float)> code)
        : NodeAction(seconds), code_(std::move(code)) {}
    void apply(Node& node, float progress) override {
        if (code_) code_(node, progress);
    }
    Ref<NodeAction> clone() const override { return make<Custom>(duration_, code_); }

  private:
    std::function<void(Node&, float)> code_;
};

// What is made of other actions has its own idea of time. Under an easing it is driven by progress: it then
// runs at an uneven pace, never backwards.
class Group : public NodeAction {
  public:
    using NodeAction::NodeAction;
    void restart() override {
        NodeAction::restart();
        reached_ = 0;
    }
    // Turns progress into the seconds since the last call: with a duration of 2, going from 0.5 to
    // 0.75 advances by 0.5. When the curve falls back, the difference is negative and the children
    // wait until it passes the old mark.
    void apply(Node& node, float progress) override {
        float seconds = std::max(0.f, progress * duration_ - reached_);
        if (seconds == 0 && progress < 1) return;
        reached_ += seconds;
        // The pieces may add up to slightly less than the whole; the extra keeps the last child
        // from being left unfinished.
        advance(node, progress < 1 ? seconds : seconds + tolerance);
    }
    float advance(Node& node, float seconds) override = 0;

  private:
    float reached_ = 0;
};

std::vector<Ref<NodeAction>> cloned(const std::vector<Ref<NodeAction>>& actions) {
    std::vector<Ref<NodeAction>> copies;
    for (auto& action : actions) copies.push_back(action->clone());
    return copies;
}

class Sequence : public Group {
  public:
    explicit Sequence(std::vector<Ref<NodeAction>> steps) : steps_(std::move(steps)) {
        for (auto& step : steps_) duration_ += step->duration();
    }
    void prepare(Node& node) override {
        // Only the first: preparing a later FadeIn would make the node transparent while the steps
        // before it run.
        if (!steps_.empty()) steps_.front()->prepare(node);
    }
    void restart() override {
        Group::restart();
        step_ = 0;
        for (auto& step : steps_) step->restart();
    }
    void stop(Node& node) override {
        Group::stop(node);
        if (step_ < steps_.size()) steps_[step_]->stop(node);
    }
    float advance(Node& node, float seconds) override {
        // With steps of 0.3 and 0.5 seconds, an advance of 0.4 ends the first, which returns 0.1,
        // and the second gets that 0.1 in the same call. Steps of no duration therefore run at
        // once, even when 0 is left.
        while (step_ < steps_.size()) {
            seconds = steps_[step_]->advance(node, seconds);
            // The step may have run code that stopped this sequence. Then no further step may
            // begin, here or, because of the -1, in an enclosing sequence.
            if (isStopped()) return -1;
            if (seconds < 0) return seconds;
            ++step_;
        }
        return seconds;
    }
    Ref<NodeAction> clone() const override { return make<Sequence>(cloned(steps_)); }

  private:
    std::vector<Ref<NodeAction>> steps_;
    size_t step_ = 0;
};

class Together : public Group {
  public:
    explicit Together(std::vector<Ref<NodeAction>> parts) : parts_(std::move(parts)), done_(parts_.size()) {
        for (auto& part : parts_) duration_ = std::max(duration_, part->duration());
    }
    void prepare(Node& node) override {
        for (auto& part : parts_) part->prepare(node);
    }
    void restart() override {
        Group::restart();
        done_.assign(parts_.size(), false);
        for (auto& part : parts_) part->restart();
    }
    void stop(Node& node) override {
        Group::stop(node);
        for (size_t i = 0; i < parts_.size(); ++i) {
            // A finished Blink would set its visibility again and undo what has changed it since.
            if (!done_[i]) parts_[i]->stop(node);
        }
    }
    // Each part gets the same seconds, and the one that runs longest decides what is left: parts
    // of 0.2 and 0.5 advanced by 0.6 leave 0.4 and 0.1, so 0.1 is returned. Without parts all the
    // time is left.
    float advance(Node& node, float seconds) override {
        float left = seconds;
        bool going = false;
        for (size_t i = 0; i < parts_.size(); ++i) {
            if (done_[i]) continue;
            float rest = parts_[i]->advance(node, seconds);
            if (isStopped()) return -1;
            done_[i] = rest >= 0;
            going |= rest < 0;
            left = std::min(left, rest);
        }
        return going ? -1 : left;
    }
    Ref<NodeAction> clone() const override { return make<Together>(cloned(parts_)); }

  private:
    std::vector<Ref<NodeAction>> parts_;
    std::vector<bool> done_;
};

class Repeat : public Group {
  public:
    static constexpr int forever = -1;
    Repeat(int times, Ref<NodeAction> round)
        : Group(times == forever ? std::numeric_limits<float>::infinity()
                                 : static_cast<float>(times) * round->duration()),
          times_(times),
          round_(std::move(round)) {}
    void prepare(Node& node) override { round_->prepare(node); }
    void restart() override {
        Group::restart();
        done_ = 0;
        round_->restart();
    }
    void stop(Node& node) override {
        Group::stop(node);
        round_->stop(node);
    }
    // With a round of 0.3, an advance of 0.7 completes two rounds and spends the last 0.1 on the
    // third. With 0 times all the seconds come back unused.
    float advance(Node& node, float seconds) override {
        while (times_ == forever || done_ < times_) {
            float left = round_->advance(node, seconds);
            if (isStopped()) return -1;
            if (left < 0) return left;
            if (times_ != forever && ++done_ == times_) return left;
            round_->restart();
            // A round that took no time would repeat without end inside this loop, so the next one
            // waits for another call. A leftover within the tolerance is dropped.
            if (left <= tolerance || seconds - left <= tolerance) return -1;
            seconds = left;
        }
        return seconds;
    }
    Ref<NodeAction> clone() const override { return make<Repeat>(times_, round_->clone()); }

  private:
    int times_, done_ = 0;
    Ref<NodeAction> round_;
};

// Keeps the time itself and hands the inner action only progress, never seconds. A curve is a
// plain function pointer, so the rate or period travels beside it as the parameter.
class Eased : public NodeAction {
  public:
    using Curve = float (*)(float progress, float parameter);
    Eased(Ref<NodeAction> inner, Curve curve, float parameter = 0)
        : NodeAction(inner->duration()), inner_(std::move(inner)), curve_(curve), parameter_(parameter) {}
    void prepare(Node& node) override { inner_->prepare(node); }
    void start(Node& node) override { inner_->start(node); }
    void restart() override {
        NodeAction::restart();
        inner_->restart();
    }
    void stop(Node& node) override {
        NodeAction::stop(node);
        inner_->stop(node);
    }
    void apply(Node& node, float progress) override {
        // Curves may miss 1 at their end by rounding or, like the elastic one, by up to a
        // thousandth; the last step is therefore set to 1.
        inner_->apply(node, progress < 1 ? curve_(progress, parameter_) : 1);
    }
    Ref<NodeAction> clone() const override { return make<Eased>(inner_->clone(), curve_, parameter_); }

  private:
    Ref<NodeAction> inner_;
    Curve curve_;
    float parameter_;
};

constexpr float pi = std::numbers::pi_v<float>;

Ref<NodeAction> eased(Ref<NodeAction> action, Eased::Curve curve, float parameter = 0) {
    if (!std::isfinite(action->duration())) return action;  // no end, so no pace
    return make<Eased>(std::move(action), curve, parameter);
}

// Null actions are dropped here, so a list may contain them. repeat() and the easings have no such
// filter and need an action.
std::vector<Ref<NodeAction>> present(std::vector<Ref<NodeAction>> actions) {
    std::erase_if(actions, [](auto& action) { return !action; });
    return actions;
}

}  // namespace

// start() is put off until the first call, so that it sees the node as it is when its turn comes.
// With duration 0 the test below fails at once: nothing is divided, and all the seconds are
// returned.
float NodeAction::advance(Node& node, float seconds) {
    if (!started_) {
        started_ = true;
        start(node);
    }
    elapsed_ += seconds;
    if (elapsed_ < duration_ - tolerance) {
        apply(node, elapsed_ / duration_);
        return -1;
    }
    apply(node, 1);
    return std::max(0.f, elapsed_ - duration_);
}

// started_ is cleared as well, so the next advance() calls start() again and a repeated moveBy()
// goes on from where the last round ended.
void NodeAction::restart() {
    elapsed_ = 0;
    started_ = stopped_ = false;
}

Ref<NodeAction> moveTo(float seconds, Vec2 position) { return make<To<Position>>(seconds, position); }
Ref<NodeAction> moveBy(float seconds, Vec2 offset) { return make<By<Position>>(seconds, offset); }
Ref<NodeAction> scaleTo(float seconds, float factor) { return scaleTo(seconds, factor, factor); }
Ref<NodeAction> scaleTo(float seconds, float x, float y) { return make<To<Scale>>(seconds, Vec2{x, y}); }
Ref<NodeAction> rotateTo(float seconds, float degrees) { return make<To<Rotation>>(seconds, degrees); }
Ref<NodeAction> rotateBy(float seconds, float degrees) { return make<By<Rotation>>(seconds, degrees); }
Ref<NodeAction> fadeTo(float seconds, int opacity) {
    return make<To<Opacity>>(seconds, static_cast<float>(opacity));
}
Ref<NodeAction> fadeIn(float seconds) { return make<FadeIn>(seconds); }
Ref<NodeAction> fadeOut(float seconds) { return fadeTo(seconds, 0); }
Ref<NodeAction> tintTo(float seconds, Color color) {
    return make<To<Tint>>(seconds, Rgb{float(color.r), float(color.g), float(color.b)});
}
Ref<NodeAction> tintBy(float seconds, int red, int green, int blue) {
    return make<By<Tint>>(seconds, Rgb{float(red), float(green), float(blue)});
}
Ref<NodeAction> blink(float seconds, int times) { return make<Blink>(seconds, times); }
Ref<NodeAction> shake(float seconds, float strength) { return make<Shake>(seconds, strength, false); }
Ref<NodeAction> fallOffShake(float seconds, float strength) { return make<Shake>(seconds, strength, true); }
Ref<NodeAction> progressTo(float seconds, float percent) { return make<To<Percent>>(seconds, percent); }

Ref<NodeAction> custom(float seconds, std::function<void(Node&, float progress)> code) {
    return make<Custom>(seconds, std::move(code));
}
Ref<NodeAction> delay(float seconds) { return custom(seconds, nullptr); }
Ref<NodeAction> call(std::function<void(Node*)> code) {
    return custom(0, [code = std::move(code)](Node& node, float) { code(&node); });
}
Ref<NodeAction> call(Handler<> handler) {
    return custom(0, [handler = std::move(handler)](Node&, float) { handler(); });
}
Ref<NodeAction> show() {
    return custom(0, [](Node& node, float) { node.setVisible(true); });
}
Ref<NodeAction> hide() {
    return custom(0, [](Node& node, float) { node.setVisible(false); });
}
Ref<NodeAction> place(Vec2 position) {
    return custom(0, [position](Node& node, float) { node.setPosition(position); });
}
Ref<NodeAction> removeSelf() {
    return custom(0, [](Node& node, float) { node.removeFromParent(); });
}

Ref<NodeAction> sequence(std::vector<Ref<NodeAction>> steps) {
    return make<Sequence>(present(std::move(steps)));
}
Ref<NodeAction> together(std::vector<Ref<NodeAction>> parts) {
    return make<Together>(present(std::move(parts)));
}
Ref<NodeAction> repeat(int times, Ref<NodeAction> action) {
    // A negative count becomes 0, since -1 would mean forever.
    return make<Repeat>(std::max(times, 0), std::move(action));
}
Ref<NodeAction> repeatForever(Ref<NodeAction> action) {
    return make<Repeat>(Repeat::forever, std::move(action));
}

Ref<NodeAction> easeSineIn(Ref<NodeAction> action) {
    return eased(std::move(action), [](float p, float) { return 1 - std::cos(p * pi / 2); });
}
Ref<NodeAction> easeSineOut(Ref<NodeAction> action) {
    return eased(std::move(action), [](float p, float) { return std::sin(p * pi / 2); });
}
Ref<NodeAction> easeInOut(Ref<NodeAction> action, float rate) {
    return eased(
        std::move(action),
        [](float p, float power) {
            // With rate 2, progress 0.25 gives 0.125 and 0.75 gives 0.875; rate 1 changes nothing.
            return p < 0.5f ? std::pow(p * 2, power) / 2 : 1 - std::pow(2 - p * 2, power) / 2;
        },
        rate);
}
Ref<NodeAction> easeElasticOut(Ref<NodeAction> action, float period) {
    return eased(
        std::move(action),
        [](float p, float length) {
            // Starts at 0, as the sine there is -1, and swings past the target: with a period of
            // 0.3, progress 0.15 gives about 1.35. The period is a divisor and must not be 0.
            return std::pow(2.f, -10 * p) * std::sin((p - length / 4) * 2 * pi / length) + 1;
        },
        period);
}

}  // namespace engine
