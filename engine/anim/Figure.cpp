/*
 * Moves a figure through the frames of a movement, tells handlers what it passes, and draws the
 * bones as they stand. update() just adds to the frame until the next mark, which is the next
 * event or the movement's end; from there advance() goes from mark to mark and passMark() tells of
 * each. Speed, pause and finish take effect through setPace(). Plays and jumps go through
 * changeTo(), which counts up changes_ so that an advance() under way stops.
 */
#include "engine/anim/Figure.h"

#include <algorithm>

#include "engine/anim/Skeleton.h"
#include "engine/graphics/Canvas.h"

namespace engine {
namespace {

// Time steps add up to a frame only nearly; what is missing by less than this is reached.
constexpr double almost = 1e-4;
// Bounds how many rounds one step can run through: at a rate of 24, speed 500 moves 2400 frames a
// second, while speed() still gives 500.
constexpr float highestSpeed = 100;

}  // namespace

Figure::Figure(std::string_view name) : skeleton_(animations::skeleton(name)) { startUpdate(); }

Figure::~Figure() = default;

void Figure::play(std::string_view movement, Loop loop) { play(skeleton_->movement(movement), loop); }
void Figure::play(int index, Loop loop) { play(skeleton_->movement(index), loop); }

void Figure::play(const Movement& movement, Loop loop) {
    movement_ = &movement;
    looping_ = loop == Loop::forever || (loop == Loop::asFile && movement.loop);
    finished_ = false;
    setPace();
    changeTo(0);
    // Comes last, since the handler may itself play or jump, and nothing here may overwrite that.
    movementHandler_(this, MovementEvent::started, movement.name);
}

void Figure::jumpTo(int frame) {
    if (movement_) changeTo(std::clamp(static_cast<double>(frame), 0.0, movement_->frames));
}

void Figure::changeTo(double frame) {
    ++changes_;
    frame_ = frame;
    // Takes the first event at or after the frame, which needs events sorted: with events at 5, 10
    // and 10, a jump to 10 leaves the last two to be told.
    auto next = std::ranges::lower_bound(movement_->events, frame, {}, &FrameEvent::frame);
    nextEvent_ = static_cast<size_t>(next - movement_->events.begin());
    findNextMark();
}

void Figure::setSpeed(float factor) {
    speed_ = factor;
    setPace();
}

void Figure::pause() {
    paused_ = true;
    setPace();
}

void Figure::resume() {
    paused_ = false;
    setPace();
}

void Figure::setPace() {
    bool moves = !paused_ && !finished_ && speed_ > 0;
    pace_ = moves ? std::min(speed_, highestSpeed) * skeleton_->rate() : 0;
}

void Figure::findNextMark() {
    const auto& events = movement_->events;
    nextMark_ = nextEvent_ < events.size() ? events[nextEvent_].frame : movement_->frames;
}

void Figure::update(float seconds) {
    double reached = frame_ + seconds * pace_;
    if (reached + almost < nextMark_) {
        frame_ = reached;
        return;
    }
    // A handler may drop the last other reference to the figure; this one keeps its members valid
    // until advance() is done.
    Ref<Figure> alive(this);
    advance(seconds);
}

void Figure::advance(double seconds) {
    const unsigned changes = changes_;
    // A handler may play, jump, pause, slow down or remove the figure.
    while (pace_ > 0 && changes == changes_ && !isClosed()) {
        double reached = frame_ + seconds * pace_;
        if (reached + almost < nextMark_) {
            frame_ = reached;
            return;
        }
        // The time left after the mark, worked out before a handler can change the pace: at 24
        // frames a second, a step of 0.5 from frame 10 reaches 22, and a mark at 16 leaves 6 / 24
        // = 0.25 seconds. A mark reached only by the tolerance would leave a negative time, hence
        // the max.
        seconds = std::max(0.0, (reached - nextMark_) / pace_);
        frame_ = nextMark_;
        passMark();
    }
}

void Figure::passMark() {
    const Movement& movement = *movement_;
    if (nextEvent_ < movement.events.size()) {
        // Moves on before the handler runs, so that events sharing a frame are told one by one and
        // a jump by the handler stands.
        const FrameEvent& event = movement.events[nextEvent_++];
        findNextMark();
        frameHandler_(this, skeleton_->bones()[event.bone].name, event.name);
    } else if (looping_) {
        // Not through changeTo(), which would count as a change and lose the rest of the step.
        frame_ = 0;
        nextEvent_ = 0;
        findNextMark();
        movementHandler_(this, MovementEvent::loopCompleted, movement.name);
    } else {
        finished_ = true;
        setPace();
        movementHandler_(this, MovementEvent::completed, movement.name);
    }
}

void Figure::setBonePicture(std::string_view bone, std::string_view picture) {
    int index = skeleton_->bone(bone);
    if (index < 0) return;
    // Leaves at most one entry for a bone; a null picture in it hides the bone.
    std::erase_if(replacements_, [&](const Replacement& old) { return old.bone == index; });
    replacements_.push_back({index, picture.empty() ? nullptr : skeleton_->picture(picture)});
}

void Figure::draw(Canvas& canvas, const Transform& toWorld, float opacity) {
    if (movement_ && movement_->unknown) return;
    static std::vector<BonePose> pose;  // worked out by one figure after the other
    skeleton_->pose(movement_, frame_, pose);
    // True when the determinant is negative, that is, when the figure is seen as in a mirror.
    const bool mirrored = toWorld.a * toWorld.d < toWorld.b * toWorld.c;
    for (size_t i = 0; i < pose.size(); ++i) {
        const Bone& bone = skeleton_->bones()[i];
        const bool upright = mirrored && !bone.mirrored.empty();
        Picture* picture = skeleton_->picture(i, pose[i].picture, upright);
        auto replaced = std::ranges::find(replacements_, static_cast<int>(i), &Replacement::bone);
        // A key with picture -1 hides the replacement as well.
        if (replaced != replacements_.end() && pose[i].picture >= 0) picture = replaced->picture;
        Paint paint{.tint = tint(), .opacity = opacity * pose[i].opacity, .additive = bone.additive};
        if (!picture || paint.opacity <= 0) continue;
        Rect area{-bone.anchor.x * picture->size.width, -bone.anchor.y * picture->size.height,
                  picture->size.width, picture->size.height};
        Transform place = toWorld * pose[i].toFigure;
        // With a width of 40 and an anchor of 0.25, area.x is -10 and the shift is 20, so -10 goes
        // to 30 and 30 to -10.
        if (upright) {
            // Turned back over its own middle, so that it covers the same place.
            place = place * Transform{-1, 0, 0, 1, 2 * area.x + area.width, 0};
        }
        canvas.picture(*picture, area, place, paint);
    }
}

const std::string& Figure::animation() const { return skeleton_->name(); }

const std::string& Figure::movement() const {
    static const std::string none;
    return movement_ ? movement_->name : none;
}

std::vector<std::string> Figure::movements() const {
    std::vector<std::string> names;
    for (const Movement& movement : skeleton_->movements()) names.push_back(movement.name);
    return names;
}

float Figure::duration() const {
    return movement_ ? static_cast<float>(movement_->frames / skeleton_->rate()) : 0;
}

}  // namespace engine
