/*
 * Builds one screen from a layout file, sets its widgets to different states, lets half a second
 * pass and saves the picture. The test loads the layout, fill changes it through the widgets'
 * names, and only then does it join the scene to be stepped and drawn. The picture is mainly for
 * the eye; what the test itself checks is that the frame could be read and written and that the
 * list clips its rows.
 */
#include <algorithm>

#include "engine/anim/Figure.h"
#include "engine/files/Files.h"
#include "engine/graphics/Offscreen.h"
#include "engine/graphics/Pixels.h"
#include "engine/graphics/Progress.h"
#include "engine/scene/Action.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "scene_stage.h"

using namespace engine;

namespace {

// Every kind of widget on one screen, drawn with the sample pack's pictures: look at gallery.png in the
// build folder.
class Gallery : public Stage {
  protected:
    Gallery() {
        // The search paths come before anything is loaded, and layouts kept from earlier are
        // dropped, so that names are looked up in these folders. Frame and design size are equal,
        // which makes one layout unit one pixel of the saved picture.
        files::setSearchPaths(
            {PACK_DIR "/", SOURCE_DIR "/sample/layouts/", SOURCE_DIR "/tests/engine/gallery/"});
        layouts::forget();
        director::setFrameSize(1280, 720);
        director::setDesignResolution(1280, 720, director::Policy::fixedWidth);
    }

    ~Gallery() override {
        animations::remove("soldier.json");
        scene->removeAllChildren();
        animations::forget();
    }

    void fill(Widget* root) {
        root->find<Button>("Button_Main2")->setLook(Button::Look::pressed);
        root->find<Button>("Button_Main3")->setBright(false);
        root->find<Button>("Button_Plain2")->setLook(Button::Look::pressed);
        root->find<Button>("Button_Plain3")->setBright(false);
        root->find<Widget>("ImageView_Cell5")->setBright(false);
        // Searched for inside the cell, because rows of the list use the name ImageView_Item too.
        root->find("ImageView_Cell5")->find<ImageView>("ImageView_Item")->setGrey(true);

        auto cooling = Progress::create("ui/NewVersionUI/general/ruseSkillIcon/new_zhandou_cd_bg.png",
                                        Progress::Kind::counterClockwise);
        cooling->setPercent(35);
        cooling->setOpacity(170);
        cooling->setPosition(33, 33);
        cooling->setScale(0.83f);
        root->find("Image_Skill")->addChild(cooling);

        // The three cover the same 204 in the same second, so wherever they stand when the picture
        // is taken, only the easing makes the difference.
        Ref<NodeAction> runs[] = {moveBy(1, {204, 0}), easeSineIn(moveBy(1, {204, 0})),
                                  easeSineOut(moveBy(1, {204, 0}))};
        for (int i = 0; i < 3; ++i)
            root->find("Panel_Run" + std::to_string(i + 1))->find("Runner")->run(runs[i]);
        fillList(root->find<ScrollView>("ScrollView_List"));
        march(root->find("Panel_Figures"));
    }

    static void fillList(ScrollView* list) {
        struct {
            const char *name, *job;
            int quality;
        } people[] = {{"劉備", "盾兵", 5}, {"關羽", "刀兵", 6}, {"張飛", "盾兵", 4}, {"趙雲", "弩兵", 3},
                      {"馬超", "刀兵", 5}, {"黃忠", "弩兵", 2}, {"曹操", "謀士", 6}};
        for (size_t i = 0; i < std::size(people); ++i) {
            // The layout has to bring at least seven rows: nothing here adds one or checks the
            // count.
            Node* row = list->children()[i];
            setText(row, "Label_Name", people[i].name);
            setText(row, "Label_Job", people[i].job);
            setPicture(row, "ImageView_Cell", "kit/cell" + std::to_string(people[i].quality) + ".png");
            setPicture(row, "ImageView_Item", "gallery/piece" + std::to_string(i + 1) + ".png");
        }
        // Laid out first, then scrolled by 40 from where that left the list. The clipping check in
        // the test needs something scrolled out.
        list->layOut();
        list->setInnerPosition(list->innerPosition() + Vec2{0, 40});
    }

    static void march(Node* place) {
        animations::add("soldier.json");
        // Two armies that face each other across the river.
        for (int i = 0; i < 12; ++i) {
            bool ours = i < 6;
            auto soldier = Figure::create("soldier");
            soldier->setBonePicture("mate",
                                    "ui/NewVersionUI/Common/job_" + std::to_string(i % 5 + 1) + ".png");
            soldier->setBonePicture("body", "gallery/piece" + std::to_string(i + 1) + ".png");
            // Columns at 64, 204 and 344 from the army's own edge, so the right one stands at
            // 1216, 1076 and 936. The negative scale below turns it to face left.
            float fromEdge = 64 + 140 * static_cast<float>(i % 3);
            soldier->setPosition(ours ? fromEdge : 1280 - fromEdge, i / 3 % 2 ? 12 : 94);
            soldier->setScale(ours ? 0.76f : -0.76f, 0.76f);
            soldier->play("march");
            // Starts at 0, 5, 10 … 25 within each army, so that its soldiers don't march in step.
            soldier->jumpTo(i * 5 % 30);
            place->addChild(soldier);
        }
    }

    // As a member it is there before the constructor's body runs and outlives the destructor's, so
    // the scene is emptied while the surface still exists.
    OffscreenSurface surface{1280, 720};
};

}  // namespace

TEST_F(Gallery, ShowsEveryKindOfWidget) {
    ASSERT_TRUE(surface.isReady());
    Ref<Widget> root = layouts::load("gallery.json");
    ASSERT_TRUE(root);
    fill(root);
    scene->addChild(root);
    for (int i = 0; i < 15; ++i) director::step(1 / 30.f);
    director::draw();
    Pixels picture = readFrame();
    EXPECT_TRUE(writePng(PACK_DIR "/../gallery.png", picture));

    // Clipping: what scrolled out of the list doesn't show above it.
    ASSERT_EQ(picture.width, 1280);
    // Counts the different red values in row y of the picture, from x 820 to 1179. Sorting first
    // is needed, as unique only drops equal neighbours.
    auto colors = [&](int y) {
        std::vector<int> seen;
        for (int x = 820; x < 1180; ++x)
            seen.push_back(picture.rgba[static_cast<size_t>((y * 1280 + x) * 4)]);
        std::sort(seen.begin(), seen.end());
        return static_cast<int>(std::unique(seen.begin(), seen.end()) - seen.begin());
    };
    // Row 95 lies above the list and row 140 in it. Rows that weren't clipped would bring their
    // colours up to 95.
    EXPECT_LT(colors(95), colors(140));
}
