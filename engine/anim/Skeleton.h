#pragma once
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/graphics/Picture.h"

namespace engine {

enum class Ease : uint8_t { line, in, out, both, hold };

// What moves a bone away from its rest state, and until the next key how.
struct Key {
    float frame = 0;
    Vec2 offset;
    float rotation = 0;
    Vec2 scale{1, 1};
    float opacity = 1;
    int picture = 0;  // -1 shows none
    Ease ease = Ease::line;
};

struct FrameEvent {
    double frame;
    size_t bone;
    std::string name;
};

struct Movement {
    std::string name;
    double frames = 0;
    bool loop = false;
    bool unknown = false;                // played, but not in the file: draws nothing
    std::vector<std::vector<Key>> keys;  // for each bone; none where it rests
    std::vector<FrameEvent> events;      // in the order of time
};

struct BonePicture {
    std::string name;
    Ref<Picture> picture;  // looked up when it is first drawn
};

struct Bone {
    std::string name;
    int parent = -1;
    Key rest;
    Vec2 anchor{0.5f, 0.5f};
    bool additive = false;
    std::vector<BonePicture> pictures;
    std::vector<BonePicture> mirrored;  // as many, or none
};

struct BonePose {
    Transform toFigure;
    float opacity = 1;
    int picture = 0;
};

// What an animation file holds; all figures of one name share it.
class Skeleton : public Object {
  public:
    // Null, with one line in the log, when the file is missing or wrong.
    static Ref<Skeleton> load(const std::string& file);
    // Stands in for an animation that no file holds.
    static Ref<Skeleton> unknown(std::string_view name);

    const std::string& name() const { return name_; }
    const std::vector<Bone>& bones() const { return bones_; }
    const std::vector<Movement>& movements() const { return movements_; }
    const std::vector<std::string>& lists() const { return lists_; }
    double rate() const { return rate_; }

    void addList(const std::string& file);

    // One that the file lacks is logged once and lasts a second.
    const Movement& movement(std::string_view name);
    const Movement& movement(int index);
    // -1, logged once, when there is none.
    int bone(std::string_view name);

    // For every bone, in the order of the file. Without a movement: the rest state.
    void pose(const Movement* movement, double frame, std::vector<BonePose>& result) const;
    Picture* picture(size_t bone, int index, bool mirrored);
    // From the file's own sprite lists, else by resource name.
    Ref<Picture> picture(std::string_view name) const;

  protected:
    ~Skeleton() override;

  private:
    friend class SkeletonReader;

    std::string name_;
    bool unknown_ = false;
    double rate_ = 24;
    std::vector<Bone> bones_;
    std::vector<size_t> parentsFirst_;  // the order in which poses are worked out
    std::vector<Movement> movements_;
    std::vector<std::string> lists_;
    std::deque<Movement> unknownMovements_;
    std::vector<std::string> unknownBones_;
};

namespace animations {

// Of a registered file, or else a stand-in.
Ref<Skeleton> skeleton(std::string_view name);

}  // namespace animations

}  // namespace engine
