/*
 * Turns an animation file into a Skeleton, or gives null when something in it is wrong.
 * Skeleton::load() reads and parses the file, SkeletonReader checks the values and fills the
 * skeleton, and the sprite lists are added after that. Bones are read first, then their parents,
 * then the movements, because keys and events refer to bones. A fault sets failed_, reading may go
 * on for a while, and the half filled skeleton is dropped at the end. Posing and playing rely on
 * what is enforced here, such as rising key frames and sorted events.
 */
#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/anim/Skeleton.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// Far above what any figure needs, far below what would hurt.
constexpr size_t largestFile = 4 << 20;
// findParents() may need as many passes as there are bones, so this keeps it to 500 * 500 =
// 250,000 looks.
constexpr size_t mostBones = 500;
constexpr double mostFrames = 100'000, highestRate = 240;

}  // namespace

// Reads an animation file. The first fault counts; what is read after it is thrown away.
class SkeletonReader {
  public:
    SkeletonReader(const std::string& file, Skeleton& skeleton) : file_(file), skeleton_(skeleton) {}

    bool read(const Value& content) {
        allow(content, {"name", "lists", "rate", "bones", "movements"});
        skeleton_.name_ = text(content["name"], content);
        skeleton_.rate_ = number(content["rate"], 24);
        // Figure::duration() divides by the rate, so 0 must not pass.
        if (!(skeleton_.rate_ > 0 && skeleton_.rate_ <= highestRate)) fail(content["rate"], "no such rate");
        // Asked before any bone is read, so that a list that is too long is turned away at once.
        if (content["bones"].size() > mostBones) fail(content["bones"], "too many bones");
        if (failed_) return false;
        for (const Value& bone : content["bones"]) readBone(bone);
        findParents(content["bones"]);
        for (const Value& movement : content["movements"]) {
            if (!failed_) readMovement(movement);
        }
        return !failed_;
    }

  private:
    void fail(const Value& where, const char* what) {
        if (!failed_) LOG_ERROR("%s:%d: %s", file_.c_str(), where.line(), what);
        failed_ = true;
    }

    // Any key outside the list is a fault; otherwise a misspelt one would quietly leave its
    // default in place.
    void allow(const Value& table, std::initializer_list<std::string_view> keys) {
        if (table.kind() != Value::Kind::table) return fail(table, "a table {} is expected");
        for (const Value& entry : table) {
            if (std::ranges::find(keys, entry.key()) == keys.end()) {
                fail(entry, ("unknown key " + entry.key()).c_str());
            }
        }
    }
    // Gives missing for a value that is not there, but one that is there must be a finite number.
    // The check looks at the narrowed result, so it also refuses what became infinite as a float.
    float number(const Value& value, float missing) {
        if (!value) return missing;
        auto result = static_cast<float>(value.number());
        if (value.kind() != Value::Kind::number || !std::isfinite(result))
            fail(value, "a number is expected");
        return result;
    }
    Vec2 pair(const Value& value, Vec2 missing) {
        if (value && value.size() != 2) fail(value, "a pair [x, y] is expected");
        return {number(value[0], missing.x), number(value[1], missing.y)};
    }
    // The holder only lends its line to the message when the value itself is not there.
    std::string text(const Value& value, const Value& holder) {
        if (value.kind() != Value::Kind::text || value.text().empty())
            fail(value ? value : holder, "a name is missing");
        return value.text();
    }
    // Takes a single name or a list of them; a value that is not there gives no names, which is no
    // fault.
    std::vector<BonePicture> pictureNames(const Value& value, const Value& bone) {
        std::vector<BonePicture> names;
        if (value.kind() == Value::Kind::list) {
            for (const Value& name : value) names.push_back({text(name, bone), nullptr});
        } else if (value) {
            names.push_back({text(value, bone), nullptr});
        }
        return names;
    }
    std::optional<size_t> boneNamed(const Value& where, const std::string& name) {
        auto found = std::ranges::find(skeleton_.bones_, name, &Bone::name);
        if (found != skeleton_.bones_.end()) return static_cast<size_t>(found - skeleton_.bones_.begin());
        fail(where, ("no bone " + name).c_str());
        return std::nullopt;
    }

    void readBone(const Value& value) {
        allow(value, {"name", "parent", "picture", "mirrored", "at", "anchor", "rotation", "scale", "opacity",
                      "additive"});
        Bone bone;
        bone.name = text(value["name"], value);
        if (std::ranges::find(skeleton_.bones_, bone.name, &Bone::name) != skeleton_.bones_.end()) {
            fail(value, "a second bone of this name");
        }
        bone.rest.offset = pair(value["at"], {});
        bone.rest.rotation = number(value["rotation"], 0);
        bone.rest.scale = pair(value["scale"], {1, 1});
        // The file counts opacity from 0 to 255, the skeleton from 0 to 1: 51 becomes 0.2.
        bone.rest.opacity = number(value["opacity"], 255) / 255;
        bone.anchor = pair(value["anchor"], {0.5f, 0.5f});
        bone.additive = value["additive"].boolean();
        bone.pictures = pictureNames(value["picture"], value);
        bone.mirrored = pictureNames(value["mirrored"], value);
        // Skeleton::picture() uses the same index for both lists, so a mirrored one must be as
        // long as the other.
        if (!bone.mirrored.empty() && bone.mirrored.size() != bone.pictures.size()) {
            fail(value["mirrored"], "as many pictures as in picture are expected");
        }
        skeleton_.bones_.push_back(std::move(bone));
    }

    // A parent may stand behind its children, since the order is that of drawing.
    void findParents(const Value& values) {
        auto& bones = skeleton_.bones_;
        for (size_t i = 0; i < bones.size() && !failed_; ++i) {
            // values[i] belongs to bones[i], because readBone() adds exactly one bone for each
            // value.
            const Value& parent = values[i]["parent"];
            if (!parent) continue;
            if (auto index = boneNamed(parent, parent.text())) bones[i].parent = static_cast<int>(*index);
        }
        auto& order = skeleton_.parentsFirst_;
        // Each pass places the bones whose parent is already placed. With hand (parent arm), arm
        // (parent body) and body in the file, the first pass places only body, the second arm and
        // the third hand, so the order becomes 2, 1, 0.
        std::vector<bool> placed(bones.size());
        for (size_t before = 0; order.size() < bones.size() && !failed_; before = order.size()) {
            for (size_t i = 0; i < bones.size(); ++i) {
                if (placed[i] || (bones[i].parent >= 0 && !placed[static_cast<size_t>(bones[i].parent)]))
                    continue;
                placed[i] = true;
                order.push_back(i);
            }
            // A pass that places nothing has met a ring, or a bone that is its own parent; without
            // this the loop would never end.
            if (order.size() == before) fail(values, "bones that are each other's parents");
        }
    }

    void readMovement(const Value& value) {
        allow(value, {"name", "frames", "loop", "keys", "events"});
        Movement movement;
        movement.name = text(value["name"], value);
        // A missing count becomes 0 and is refused below. The least length of 1 frame also means
        // that each round of a loop uses up time, so that Figure::advance() comes to an end.
        movement.frames = number(value["frames"], 0);
        if (!(movement.frames >= 1 && movement.frames <= mostFrames))
            fail(value, "a movement lasts 1 to 100000 frames");
        movement.loop = value["loop"].boolean();
        // Every bone gets a list, empty when it has no keys, because pose() looks up keys by the
        // bone's index.
        movement.keys.resize(skeleton_.bones_.size());
        for (const Value& keys : value["keys"]) {
            auto bone = boneNamed(keys, keys.key());
            // boneNamed() has already reported the fault.
            if (!bone) return;
            for (const Value& key : keys) readKey(key, skeleton_.bones_[*bone], movement.keys[*bone]);
        }
        for (const Value& event : value["events"]) {
            double frame = number(event[0], -1);
            if (!(frame >= 0 && frame <= movement.frames)) fail(event, "an event outside its movement");
            auto bone = boneNamed(event, event[1].text());
            if (!bone) return;
            movement.events.push_back({frame, *bone, text(event[2], event)});
        }
        // Figure::changeTo() does a binary search on the events, so they must be sorted. The sort
        // is stable, so that events on the same frame are told in the order of the file.
        std::ranges::stable_sort(movement.events, {}, &FrameEvent::frame);
        skeleton_.movements_.push_back(std::move(movement));
    }

    void readKey(const Value& value, const Bone& bone, std::vector<Key>& keys) {
        Key key;
        key.frame = number(value[0], -1);
        // Equal frames are refused as well, since at() divides by the distance between two keys. A
        // missing frame becomes -1 and fails here too.
        if (key.frame < 0 || (!keys.empty() && key.frame <= keys.back().frame)) {
            fail(value, "keys stand in the order of their frames");
        }
        key.offset = {number(value[1], 0), number(value[2], 0)};
        key.rotation = number(value[3], 0);
        key.scale = {number(value[4], 1), number(value[5], 1)};
        key.opacity = number(value[6], 255) / 255;
        key.picture = value[7].integer();
        // Index 0 passes even for a bone without pictures, since it is the default of a key; such
        // a bone can still carry others and simply draws nothing itself.
        if (key.picture < -1 ||
            (key.picture > 0 && static_cast<size_t>(key.picture) >= bone.pictures.size())) {
            fail(value, "the bone has fewer pictures");
        }
        if (value[8]) key.ease = ease(value[8]);
        keys.push_back(key);
    }

    Ease ease(const Value& value) {
        // Must stay in the order of Ease, since the place in this list becomes the value: "out" is
        // found at 2, which is Ease::out.
        constexpr std::string_view names[] = {"line", "in", "out", "both", "hold"};
        auto found = std::ranges::find(names, value.text());
        if (found == std::end(names)) fail(value, "an ease is line, in, out, both or hold");
        return static_cast<Ease>(found - names);
    }

    // Only a reference, so the path must outlive the reader.
    const std::string& file_;
    Skeleton& skeleton_;
    bool failed_ = false;
};

Ref<Skeleton> Skeleton::load(const std::string& file) {
    auto content = files::read(file);
    if (!content || content->size() > largestFile) {
        LOG_ERROR("Animation file %s is %s", file.c_str(), content ? "too large" : "missing");
        return nullptr;
    }
    Value value = parseJson(*content, file);
    auto skeleton = make<Skeleton>();
    if (!value || !SkeletonReader(file, *skeleton).read(value)) return nullptr;
    // Lists are named relative to the animation file: "anim/hero.json" gives "anim/". Without a
    // slash rfind() returns npos, npos + 1 wraps to 0, and the folder is empty.
    std::string folder = file.substr(0, file.rfind('/') + 1);
    // Done only once the whole file has been accepted, so that a refused one adds no lists.
    for (const Value& list : value["lists"]) skeleton->addList(folder + list.text());
    return skeleton;
}

}  // namespace engine
