/*
 * Answers what a figure asks of its animation: the movement or bone of a name, the place and
 * opacity of the bones at a frame, and the picture to show there. For a pose, at() blends the keys
 * on both sides of the frame, transform() joins the result to the bone's rest state, and pose()
 * puts the parent's on top. Movements and bones that the file lacks are remembered, so that asking
 * again logs nothing new.
 */
#include "engine/anim/Skeleton.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Log.h"

namespace engine {
namespace {

float eased(Ease ease, float t) {
    switch (ease) {
        case Ease::line: return t;
        case Ease::in: return t * t;
        case Ease::out: return t * (2 - t);
        case Ease::both: return t * t * (3 - 2 * t);
        case Ease::hold: return 0;
    }
    return t;
}

// Keys must rise strictly in frame, or the division below could be by zero. Before the first key
// its values hold, after the last one those of the last, and without keys the neutral Key(). Keys
// at frames 10 and 20 with x 0 and 40 and Ease::in give t = 0.25 at frame 15, so x is 10.
Key at(const std::vector<Key>& keys, double frame) {
    auto next = std::ranges::find_if(keys, [&](const Key& key) { return key.frame > frame; });
    if (next == keys.begin()) return keys.empty() ? Key() : *next;
    const Key& from = *(next - 1);
    if (next == keys.end()) return from;
    float t = eased(from.ease, (static_cast<float>(frame) - from.frame) / (next->frame - from.frame));
    // The picture is not blended: it stays that of the earlier key until the next one is reached.
    Key result = from;
    result.offset = from.offset + (next->offset - from.offset) * t;
    result.rotation = std::lerp(from.rotation, next->rotation, t);
    result.scale = from.scale + (next->scale - from.scale) * t;
    result.opacity = std::lerp(from.opacity, next->opacity, t);
    return result;
}

Transform transform(const Key& rest, const Key& key) {
    Transform result{
        rest.scale.x * key.scale.x,  0, 0, rest.scale.y * key.scale.y, rest.offset.x + key.offset.x,
        rest.offset.y + key.offset.y};
    if (float degrees = rest.rotation + key.rotation; degrees != 0) {
        float angle = degrees * std::numbers::pi_v<float> / 180, sine = std::sin(angle),
              cosine = std::cos(angle);
        // b and c come before the cosine goes into a and d, since they need the plain scales: 2
        // and 3 at 90 degrees give b = -2 and c = 3.
        result.b = -sine * result.a;
        result.c = sine * result.d;
        result.a *= cosine;
        result.d *= cosine;
    }
    return result;
}

}  // namespace

Ref<Skeleton> Skeleton::unknown(std::string_view name) {
    auto skeleton = make<Skeleton>();
    skeleton->name_ = name;
    // Keeps movement() and bone() from logging, as animations::skeleton() has already told of the
    // missing animation.
    skeleton->unknown_ = true;
    return skeleton;
}

Skeleton::~Skeleton() {
    for (const std::string& list : lists_) pictures::removeList(list);
}

void Skeleton::addList(const std::string& file) {
    // Each list is added once, to match the one removeList() for it in the destructor.
    if (std::ranges::find(lists_, file) != lists_.end()) return;
    pictures::addList(file);
    lists_.push_back(file);
}

const Movement& Skeleton::movement(std::string_view name) {
    auto named = [&](const Movement& movement) { return movement.name == name; };
    if (auto found = std::ranges::find_if(movements_, named); found != movements_.end()) return *found;
    auto known = std::ranges::find_if(unknownMovements_, named);
    if (known != unknownMovements_.end()) return *known;
    // Figures keep a pointer to the movement. A deque leaves its elements in place when it grows
    // at the end, which a vector would not.
    Movement& movement = unknownMovements_.emplace_back();
    movement.name = name;
    movement.frames = rate_;
    movement.unknown = true;
    if (!unknown_) LOG_ERROR("Animation %s has no movement %s", name_.c_str(), movement.name.c_str());
    return movement;
}

const Movement& Skeleton::movement(int index) {
    bool exists = index >= 0 && static_cast<size_t>(index) < movements_.size();
    // An index out of range is asked for as a name, so 7 is logged and remembered as "7".
    return exists ? movements_[static_cast<size_t>(index)] : movement(std::to_string(index));
}

int Skeleton::bone(std::string_view name) {
    auto found = std::ranges::find(bones_, name, &Bone::name);
    if (found != bones_.end()) return static_cast<int>(found - bones_.begin());
    if (!unknown_ && std::ranges::find(unknownBones_, name) == unknownBones_.end()) {
        LOG_ERROR("Animation %s has no bone %s", name_.c_str(), unknownBones_.emplace_back(name).c_str());
    }
    return -1;
}

void Skeleton::pose(const Movement* movement, double frame, std::vector<BonePose>& result) const {
    static const std::vector<Key> atRest;
    result.resize(bones_.size());
    // A child multiplies by its parent's finished pose; in another order it could read what an
    // earlier call left in result.
    for (size_t i : parentsFirst_) {
        const Bone& bone = bones_[i];
        Key key = at(movement && !movement->unknown ? movement->keys[i] : atRest, frame);
        BonePose& pose = result[i];
        pose.toFigure = transform(bone.rest, key);
        pose.opacity = bone.rest.opacity * key.opacity;
        pose.picture = key.picture;
        if (bone.parent < 0) continue;
        const BonePose& parent = result[static_cast<size_t>(bone.parent)];
        pose.toFigure = parent.toFigure * pose.toFigure;
        pose.opacity *= parent.opacity;
    }
}

Picture* Skeleton::picture(size_t bone, int index, bool mirrored) {
    auto& choice = mirrored ? bones_[bone].mirrored : bones_[bone].pictures;
    // Besides -1 this catches a bone without pictures, for which the default index 0 finds
    // nothing.
    if (index < 0 || static_cast<size_t>(index) >= choice.size()) return nullptr;
    BonePicture& chosen = choice[static_cast<size_t>(index)];
    // The picture found is kept for all figures that share the skeleton.
    if (!chosen.picture) chosen.picture = picture(chosen.name);
    return chosen.picture;
}

Ref<Picture> Skeleton::picture(std::string_view name) const {
    // The first list that has the name wins, in the order they were added.
    for (const std::string& list : lists_) {
        if (auto found = pictures::fromList(list, name)) return found;
    }
    return pictures::get(name);
}

}  // namespace engine
