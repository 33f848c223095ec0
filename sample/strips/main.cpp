// Draws skeletal animations of the pack as strips, a line for each movement, to look at them.
#include <cstdio>
#include <deque>
#include <filesystem>
#include <map>
#include <memory>

#include "drawing/Furniture.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Json.h"
#include "engine/files/Files.h"

namespace {

// With ten poses the picture is 130 + 10 * 190 = 2030 wide, and each movement adds 200 to its
// height.
constexpr int poses = 10;
constexpr double cellWidth = 190, cellHeight = 200, label = 130;

// Maps a sprite name to its rectangle on a loaded picture. The constructor fills both tables;
// draw() and scale() only read them. The places point into this object's own sheets_, so a copied
// table would still point into the original's pictures.
class Sprites {
  public:
    Sprites(const std::filesystem::path& folder, const engine::Skeleton& skeleton) {
        for (const std::string& list : skeleton.lists()) {
            // Only the file name of the list is used, so a list that names another folder is still
            // looked for in `folder`.
            const auto file = folder / std::filesystem::path(list).filename();
            const engine::Value values = engine::parseJson(engine::files::readFile(file).value_or(""), list);
            sheets_.push_back(Canvas::load(folder / values["picture"].text()));
            for (const engine::Value& entry : values["sprites"])
                places_[entry.key()] = {&sheets_.back(), entry[0].number(), entry[1].number(),
                                        entry[2].number(), entry[3].number()};
        }
    }

    void draw(Canvas& c, const std::string& name, const engine::Bone& bone) const {
        const auto found = places_.find(name);
        if (found == places_.end()) return;
        const Place& p = found->second;
        // The origin is the bone's anchor, whose y counts from the bottom while the canvas counts
        // down. A 100 by 40 sprite anchored at .5, .25 starts at -50, -30: 30 above the origin and
        // 10 below it.
        const double x = -bone.anchor.x * p.width, y = -(1 - bone.anchor.y) * p.height;
        const auto clip = c.clipped(rect(x, y, p.width, p.height));
        // The whole sheet is shifted until the sprite's corner lies at x, y; the clip above hides
        // its neighbours on the sheet.
        c.draw(*p.sheet, x - p.x, y - p.y);
    }

    // Large scenes are shown smaller.
    double scale() const {
        double reach = 0;
        for (const auto& [name, place] : places_) reach = std::max(reach, place.width);
        // The widest sprite decides: up to 300 all stays at full size, beyond it everything
        // shrinks to 190 / 1100, about 0.17.
        return reach > 300 ? cellWidth / 1100 : 1;
    }

  private:
    struct Place {
        const Canvas* sheet;
        double x, y, width, height;
    };
    // A deque, because push_back leaves the addresses of earlier elements alone and places_ keeps
    // such addresses; a growing vector would move the pictures.
    std::deque<Canvas> sheets_;
    std::map<std::string, Place> places_;
};

void drawPose(Canvas& c, const engine::Skeleton& skeleton, const Sprites& sprites,
              const engine::Movement& movement, double frame) {
    std::vector<engine::BonePose> pose;
    skeleton.pose(&movement, frame, pose);
    for (size_t i = 0; i < pose.size(); ++i) {
        const engine::Bone& bone = skeleton.bones()[i];
        const int picture = pose[i].picture;
        // A negative index, one past the bone's pictures, or no opacity means that the bone shows
        // nothing in this pose.
        if (picture < 0 || picture >= int(bone.pictures.size()) || pose[i].opacity <= 0) continue;
        const engine::Transform& t = pose[i].toFigure;
        const auto fading = c.faded(pose[i].opacity);
        // The skeleton's y points up and the canvas's down, so the terms that mix or move y change
        // sign: ty = 50 becomes 50 upwards, at -50.
        const auto place = c.through(t.a, -t.b, -t.c, t.d, t.tx, -t.ty);
        sprites.draw(c, bone.pictures[size_t(picture)].name, bone);
    }
}

}  // namespace

int main(int count, char** values) {
    if (count < 5) {
        std::fputs("strips PACK FONT OUT.png ANIMATION.ExportJson… (below PACK)\n", stderr);
        return 2;
    }
    const std::filesystem::path pack = values[1];
    engine::files::setSearchPaths({pack.string() + "/"});
    loadFont(values[2]);

    struct Strip {
        engine::Ref<engine::Skeleton> skeleton;
        std::unique_ptr<Sprites> sprites;
        const engine::Movement* movement;
    };
    std::vector<Strip> strips;
    for (int i = 4; i < count; ++i) {
        auto skeleton = engine::Skeleton::load(values[i]);
        if (!skeleton) return 1;
        for (const engine::Movement& movement : skeleton->movements())
            strips.push_back({skeleton,
                              std::make_unique<Sprites>((pack / values[i]).parent_path(), *skeleton),
                              &movement});
    }

    Canvas c(label + poses * cellWidth, double(strips.size()) * cellHeight);
    sheet(c, 0, 0, c.width(), c.height(), 0);
    for (size_t row = 0; row < strips.size(); ++row) {
        const Strip& strip = strips[row];
        const double top = double(row) * cellHeight, scale = strip.sprites->scale();
        write(c, strip.skeleton->name(), 8, top + 90, 15, colours::softInk);
        write(c, strip.movement->name, 8, top + 112, 15, colours::ink);
        for (int i = 0; i < poses; ++i) {
            const auto cell = c.clipped(rect(label + i * cellWidth, top, cellWidth, cellHeight));
            // The figure stands in the middle of the cell, 40 above its bottom, or 100 when
            // shrunk: in the first cell at x = 225 and y = 160 or 100.
            const auto place =
                c.at(label + (i + .5) * cellWidth, top + cellHeight - 40 - (scale < 1 ? 60 : 0), scale);
            c.stroke(path("M-6 0h12"), 1, colours::softInk, .5);
            // Dividing by poses - 1 makes the last pose the end of the movement: 45 frames are
            // shown at 0, 5, 10 and so on up to 45.
            drawPose(c, *strip.skeleton, *strip.sprites, *strip.movement,
                     strip.movement->frames * i / (poses - 1));
        }
    }
    savePng(c.pixels(), values[3]);
}
