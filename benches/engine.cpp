// The engine's drawing against the bare drawing library, and what a still screen costs.
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <string>
#include <vector>

#include "benches/Bench.h"
#include "engine/files/Files.h"
#include "engine/graphics/Gl.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"

using namespace engine;

namespace {

constexpr int spriteCount = 2000;
constexpr float spriteSize = 32;

// Places a sprite for one frame on a curve that stays on the 1280 by 720 screen: x runs from 40 to
// 1240 and y from 30 to 690, so a quad of 32 is never cut off. A step of one sprite is worth seven
// frames, so sprite 0 in frame 7 stands where sprite 1 stood in frame 0. Sprite 0 in frame 0 is at
// (1240, 360).
Vec2 place(int sprite, int frame) {
    float angle = static_cast<float>(sprite * 7 + frame) * 0.01f;
    return {640 + 600 * std::cos(angle * 1.3f), 360 + 330 * std::sin(angle)};
}

// The engine's picture and the bare texture both come from here, so the two sides blend the same
// pixels.
std::vector<uint32_t> square() { return std::vector<uint32_t>(32 * 32, 0xC04080C0u); }

// The same quads with nothing in between: one buffer, one texture, one call.
class BareQuads {
  public:
    // Needs a current GL context. All that stays the same between frames is made here, so draw()
    // is left with the corners, their upload and one call.
    BareQuads() {
        const char* vertex =
            "attribute vec2 place; attribute vec2 at; attribute vec4 tint; varying vec2 texel; varying vec4 "
            "color;"
            "void main() { gl_Position = vec4(place / vec2(640.0, 360.0) - 1.0, 0.0, 1.0); texel = at; color "
            "= tint; }";
        const char* fragment =
            "precision mediump float; varying vec2 texel; varying vec4 color; uniform sampler2D sheet;"
            "void main() { gl_FragColor = texture2D(sheet, texel) * color; }";
        program_ = glCreateProgram();
        // The spelled-out pair gives the list its type, and the braced entry after it is converted
        // to that. The GL constants arrive as int, hence the cast below.
        for (auto [kind, source] : {std::pair{GL_VERTEX_SHADER, vertex}, {GL_FRAGMENT_SHADER, fragment}}) {
            GLuint shader = glCreateShader(static_cast<GLenum>(kind));
            glShaderSource(shader, 1, &source, nullptr);
            glCompileShader(shader);
            glAttachShader(program_, shader);
        }
        // A bound location takes effect only when the program is linked, so this comes before
        // glLinkProgram. draw() then relies on 0, 1 and 2 without asking for them.
        for (GLuint i = 0; i < 3; ++i) {
            static constexpr const char* names[] = {"place", "at", "tint"};
            glBindAttribLocation(program_, i, names[i]);
        }
        glLinkProgram(program_);
        glGenTextures(1, &texture_);
        glBindTexture(GL_TEXTURE_2D, texture_);
        auto pixels = square();
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 32, 32, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        // The default filter for shrinking reads mipmaps. There are none here, and without this
        // line the texture would be incomplete and sample as black.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        std::vector<uint16_t> indices;
        for (int i = 0; i < spriteCount; ++i) {
            // Two triangles for each quad, sharing corners 1 and 2: quad 1 gives 4, 5, 6, 6, 5, 7.
            // The highest index for 2000 sprites is 7999. Sixteen bits are enough up to 16384
            // sprites.
            for (int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<uint16_t>(i * 4 + corner));
        }
        glGenBuffers(2, buffers_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 2), indices.data(),
                     GL_STATIC_DRAW);
        // Sized once, so that draw() allocates nothing. It writes through a plain pointer and
        // needs exactly four corners for each sprite.
        corners_.resize(spriteCount * 4);
    }

    void draw(int frame) {
        Corner* corner = corners_.data();
        for (int i = 0; i < spriteCount; ++i) {
            Vec2 at = place(i, frame);
            for (int c = 0; c < 4; ++c) {
                // The low bit of c is the column and the high bit the row, so the corners come as
                // (0,0), (1,0), (0,1), (1,1), the order the indices expect. Around a centre of
                // (100, 100), corner 3 lands on (116, 116) with texture place (1, 1).
                auto x = static_cast<float>(c & 1), y = static_cast<float>(c >> 1);
                *corner++ = {at.x + (x - 0.5f) * spriteSize, at.y + (y - 0.5f) * spriteSize, x, y,
                             0xFFFFFFFFu};
            }
        }
        glViewport(0, 0, 1280, 720);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        // The engine draws in the same context, so program, texture, blending and buffers are set
        // again in each frame and not taken over from the constructor.
        glUseProgram(program_);
        glBindTexture(GL_TEXTURE_2D, texture_);
        glEnable(GL_BLEND);
        // This blending takes colours as already multiplied by their alpha.
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glBindBuffer(GL_ARRAY_BUFFER, buffers_[0]);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[1]);
        // A whole new store for each frame lets the driver hand out fresh memory, where writing
        // into the old one might have to wait for the last draw.
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners_.size() * sizeof(Corner)),
                     corners_.data(), GL_STREAM_DRAW);
        // While an array buffer is bound, the pointer argument is read as a byte offset into it.
        // The offsets 0, 8 and 16 follow the layout of Corner and must change with it.
        auto offset = [](size_t bytes) { return reinterpret_cast<const void*>(bytes); };
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), offset(0));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), offset(8));
        // GL_TRUE scales the bytes to the range 0 to 1, so the tint of 255 in each channel leaves
        // the texture's colour as it is.
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner), offset(16));
        for (GLuint i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        glDrawElements(GL_TRIANGLES, spriteCount * 6, GL_UNSIGNED_SHORT, nullptr);
        // GL only queues its commands. Waiting here puts the drawing itself into the measured
        // time, as the engine's side does too.
        glFinish();
    }

  private:
    // One vertex as it goes to GL: four floats and four colour bytes, 20 bytes with no gaps.
    struct Corner {
        float x, y, u, v;
        uint32_t tint;
    };
    GLuint program_ = 0, texture_ = 0, buffers_[2] = {};
    std::vector<Corner> corners_;
};

// Draws the same 2000 moving quads through a scene and through BareQuads, and prints how the times
// compare. The references in the vector let the sprites be moved without a search through the
// scene.
void sprites() {
    auto scene = Scene::create();
    auto pixels = square();
    auto picture = pictures::fromPixels(32, 32, pixels.data());
    std::vector<Ref<Sprite>> all;
    for (int i = 0; i < spriteCount; ++i) {
        all.push_back(Sprite::create(picture));
        scene->addChild(all.back());
    }
    director::replaceScene(scene);
    director::step(0);
    BareQuads bare;
    // Each side counts its own frames, so both go through the same positions in whatever order the
    // two are called.
    int frame = 0, bareFrame = 0;
    double ratio = timeRatio(
        [&] {
            // Four frames in each call on both sides, so that the ratio compares equal work.
            for (int round = 0; round < 4; ++round, ++frame) {
                for (int i = 0; i < spriteCount; ++i)
                    all[static_cast<size_t>(i)]->setPosition(place(i, frame));
                director::draw();
                glFinish();
            }
        },
        [&] {
            for (int round = 0; round < 4; ++round) bare.draw(bareFrame++);
        });
    std::printf("sprites.ratio %.3f\n", ratio);
}

// A list row of 40 widgets with characters of its own, so that each row's first load finds none of them
// drawn.
std::string row(int number) {
    std::string widgets;
    for (int i = 0; i < 8; ++i) {
        // Encodes one character as three UTF-8 bytes. Rows lie 64 codes apart and widgets 8, of
        // which 5 are used, so no two meet. Row 1, widget 2, character 3 is 0x4E53, written as E4
        // B9 93. Row 31 ends at 0x55FC, still within three bytes.
        auto character = [&](int which) {
            int code = 0x4E00 + number * 64 + i * 8 + which;
            return std::string{static_cast<char>(0xE0 | code >> 12),
                               static_cast<char>(0x80 | (code >> 6 & 0x3F)),
                               static_cast<char>(0x80 | (code & 0x3F))};
        };
        std::string x = std::to_string(20 + i * 130), n = std::to_string(i + 1);
        // One cell is a panel, an image and three labels, so eight cells make the 40 widgets. The
        // cells are 120 wide and start 130 apart, the last ending at 1050 of 1100. The eight
        // picture names differ within a row but repeat in each row, so only the text is new.
        widgets +=
            (i ? "," : "") + std::string(R"(["Panel_Cell)") + n + R"(", "panel", )" + x +
            R"(, 0, {"size": [120, 96]}, [["ImageView_Item", "image", 40, 48, "ui/NewVersionUI/Item/item_)" +
            std::to_string(i % 5 + 1) + "_" + std::to_string(i % 4 + 1) +
            R"(.png"], ["Label_Name", "text", 60, 60, ")" + character(0) + character(1) + character(2) +
            R"("], ["Label_Kind", "note", 60, 30, ")" + character(3) + character(4) +
            R"("], ["Label_Count", "amount", 80, 4, "12"]])";
        widgets += "]";
    }
    return R"({"size": [1100, 96], "widgets": [)" + widgets + "]}";
}

// Compares showing a row that was just shown with showing one for the first time. Nothing is
// printed if the temporary folder can't be made.
void rows() {
    std::string folder = (std::filesystem::temp_directory_path() / "bench-XXXXXX").string();
    // mkdtemp replaces the six X in the string itself, so afterwards folder holds the real name.
    if (!mkdtemp(folder.data())) return;
    constexpr int count = 31;
    for (int i = 0; i <= count; ++i) files::writeFile(folder + "/row" + std::to_string(i) + ".json", row(i));
    files::addSearchPath(folder);
    auto scene = Scene::create();
    director::replaceScene(scene);
    director::step(0);
    // What a player waits for: the row built and on the screen.
    auto show = [&](int number) {
        auto row = layouts::load("row" + std::to_string(number) + ".json");
        scene->addChild(row);
        director::draw();
        // Taken out again, so that each draw has one row to show and the scene doesn't grow from
        // call to call.
        row->removeFromParent();
    };
    show(count);  // what all rows share is there before the first one
    // Row 0 is shown before the timing, so the first repeat has a row that was already drawn.
    int again = 0, first = 0;
    show(0);
    // The second load uses up a new row with each call and leaves it for the first load to repeat.
    // Rows 1 to 30 are fresh; row 31 was spent on warming up.
    double ratio = timeRatio([&] { show(again); }, [&] { show(++first), again = first; });
    std::printf("row.ratio %.3f\n", ratio);
    std::filesystem::remove_all(folder);
}

void drawTwice() {
    for (int i = 0; i < 2; ++i) {
        director::step(1 / 30.f);
        director::draw();
    }
}

// Fills the screen with 250 labels and 250 images, 25 to a line, and looks for work in frames
// where nothing changes. The labels all differ in text, while the images share one file.
void stillScreen() {
    auto scene = Scene::create();
    for (int i = 0; i < 250; ++i) {
        auto x = static_cast<float>(i % 25 * 50 + 30), y = static_cast<float>(i / 25 * 70 + 40);
        auto label = Label::create("第" + std::to_string(i) + "名", 20);
        label->setPosition(x, y);
        scene->addChild(label);
        auto image = ImageView::create("kit/dot.png");
        image->setPosition(x, y + 30);
        scene->addChild(image);
    }
    director::replaceScene(scene);
    // Four frames go by uncounted, so that the work of showing the scene for the first time stays
    // out of the result.
    drawTwice();
    drawTwice();
    long most = 0, uploads = 0;
    for (int i = 0; i < 60; ++i) {
        long before = allocations();
        director::step(1 / 30.f);
        director::draw();
        // The worst of the 60 frames is kept, since an average would hide an allocation that
        // happens only now and then.
        most = std::max(most, allocations() - before);
        uploads = std::max<long>(uploads, director::canvas()->uploads());
    }
    std::printf("still.allocations %ld\nstill.uploads %ld\n", most, uploads);
}

// One of 30 picture files.
std::string picture(int number) {
    // Numbers 0 to 19 are item pictures, four to a group, and 20 to 29 are the cells 1 to 10. So 7
    // gives item_2_4 and 20 gives cell1.
    if (number >= 20) return "kit/cell" + std::to_string(number - 19) + ".png";
    return "ui/NewVersionUI/Item/item_" + std::to_string(number / 4 + 1) + "_" +
           std::to_string(number % 4 + 1) + ".png";
}

// 300 widgets with text, and 30 pictures from 30 files.
void galleryScreen() {
    auto scene = Scene::create();
    for (int i = 0; i < 300; ++i) {
        auto x = static_cast<float>(i % 20 * 63 + 40), y = static_cast<float>(i / 20 * 46 + 30);
        // Pictures change from one widget to the next and a label follows each, so drawing
        // strictly in order would switch between pictures and text all the time. The printed
        // number of draw calls shows how far the engine joins them.
        auto image = ImageView::create(picture(i % 30));
        image->setPosition(x, y);
        image->setScale(0.4f);
        scene->addChild(image);
        // Two text sizes in turn, so the glyphs don't all come from one size.
        auto label = Label::create("將" + std::to_string(i), i % 2 ? 20 : 24);
        label->setPosition(x, y);
        scene->addChild(label);
    }
    director::replaceScene(scene);
    drawTwice();
    std::printf("gallery.draws %d\n", director::canvas()->drawCalls());
}

}  // namespace

void benchEngine() {
    // The surface comes first, because the groups below make GL calls, and it goes last: the
    // director is reset while the surface still exists.
    OffscreenSurface surface(1280, 720);
    files::setSearchPaths({PACK_DIR "/", SOURCE_DIR "/"});
    director::setFrameSize(1280, 720);
    // The design has the size of the frame, so scene units are pixels and match those of
    // BareQuads.
    director::setDesignResolution(1280, 720, director::Policy::fixedWidth);
    sprites();
    rows();
    stillScreen();
    galleryScreen();
    director::reset();
}
