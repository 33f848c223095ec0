/*
 * Checks how screens enter and leave the player's registry, and what hangs on that: the town's
 * touch, the loaded flag, the place of a popup's design area and the tips. A small popup with a
 * fixed name is put on the scene, closed or removed, and the registry is asked through the player.
 * Time passes only through run(), so the checks between two runs see an animation half done.
 */
#include "core/GameApi.h"
#include "core/Screen.h"
#include "core_stage.h"
#include "main/FinalMainLayer.h"
#include "main/StatusBar.h"

using namespace engine;

namespace {

// All of these share one name and so compete for one entry in the registry. The layout is loaded
// before popUp, which needs something to show.
class Popup : public Screen {
  public:
    explicit Popup(Covers covers) : Screen("TestPopup", covers) {
        load("ui/NewVersionLogin/NewKickoffErrorLayer.json");
        popUp();
    }
};

class Registry : public CoreStage {
  protected:
    Popup* open(Screen::Covers covers = Screen::Covers::nothing) {
        auto popup = make<Popup>(covers);
        scene->addChild(popup);
        // The scene holds the popup; the plain pointer is good only until it is removed or has
        // closed.
        return popup;
    }
    GamePlayer* player = GamePlayer::GetPlayer();
};

}  // namespace

TEST_F(Registry, PopupsTakeTheTownsTouchAndGiveItBack) {
    auto main = FinalMainLayer::create();
    scene->addChild(main);
    // First the town's own buttons, then the status bar.
    auto touchable = [&] {
        return std::pair(main->GetMainUILayer()->isTouchOn(),
                         main->statusBar()->getStatusBarLayer()->isTouchOn());
    };
    EXPECT_EQ(touchable(), std::pair(true, true));
    // A popup that covers the town takes the touch from the buttons and leaves the bar alone.
    Popup* first = open(Screen::Covers::town);
    EXPECT_EQ(touchable(), std::pair(false, true));
    // This entry blocks both, and goes on doing so after the popup has left. Touch returns only
    // with the last entry.
    player->RegisterGameLayer("Another", scene, false, false);
    EXPECT_EQ(touchable(), std::pair(false, false));
    first->removeFromParent();
    EXPECT_EQ(touchable(), std::pair(false, false));
    player->RemoveRegisterLayer("Another");
    EXPECT_EQ(touchable(), std::pair(true, true));
}

TEST_F(Registry, AScreenEndsOnlyItsOwnEntry) {
    Popup* first = open();
    Popup* second = open();
    player->setLayerLoaded("TestPopup", true);
    // The entry belongs to the second popup by now. The first one's leaving must touch neither it
    // nor its loaded flag.
    first->removeFromParent();
    EXPECT_EQ(findScreen<Popup>("TestPopup"), second);
    EXPECT_TRUE(player->isFinishLoading("TestPopup"));

    second->close();
    // A second close during the shrinking must change nothing. The entry is still there after 0.1
    // seconds and gone after 0.3.
    second->close();
    run(0.1);
    EXPECT_EQ(findScreen<Popup>("TestPopup"), second) << "it is still shrinking";
    run(0.2);
    EXPECT_FALSE(isOpen("TestPopup"));
    EXPECT_FALSE(player->isFinishLoading("TestPopup"));
}

TEST_F(Registry, PopupsOfAPausedGameAreOpenAndClosedAtOnce) {
    // No frame runs in a pause, so an animation would never end: the popup has its full size at
    // once and leaves without shrinking.
    director::pause();
    Popup* popup = open();
    EXPECT_EQ(popup->root()->scaleX(), 1);
    popup->close();
    EXPECT_FALSE(isOpen("TestPopup"));
}

TEST_F(Registry, DesignAreaStandsInTheMiddle) {
    Popup* popup = open();
    // The area of 1280 x 720 is scaled to fit and the rest is split in two. 960 x 720 becomes 1280
    // x 960 in design units, which leaves 240 in height and 120 on either side; 1600 x 720 leaves
    // 320 in width, 160 a side.
    struct {
        int width, height;
        float x, y;
    } cases[] = {{2560, 1440, 0, 0}, {1280, 960, 0, 120}, {960, 720, 0, 120}, {1600, 720, 160, 0}};
    for (auto [width, height, x, y] : cases) {
        SCOPED_TRACE(width);
        Application::surfaceChanged(width, height);
        EXPECT_EQ(popup->ui()->position(), (Vec2{x, y}));
        EXPECT_EQ(player->horizontalMargin(), x);
        EXPECT_EQ(player->verticalMargin(), y);
        // The bands beside it let no touch through.
        run(0.5);
        Size window = director::windowSize();
        for (Vec2 corner : {Vec2{1, 1}, Vec2{window.width - 1, window.height - 1}}) {
            EXPECT_TRUE(touch::receiverAt(corner));
        }
    }
}

// ---- Tips

TEST_F(Registry, TipsRiseOneSlotEachAndVanish) {
    for (int i = 0; i < 10; ++i) GameApi::SendError("line " + itostr(i));
    run(0.6);
    // Searches the whole tree anew at each call, since tips come and go; the pointers are good
    // only until the next run().
    auto lines = [this] {
        std::vector<Node*> found;
        std::function<void(Node*)> search = [&](Node* node) {
            if (node->name() == "ImageView_bg") found.push_back(node);
            for (auto& child : node->children()) search(child);
        };
        search(scene);
        return found;
    };
    ASSERT_EQ(lines().size(), 10u);
    for (size_t i = 1; i < 10; ++i) {
        // Each older line stands 46 above the next one.
        EXPECT_NEAR(lines()[i - 1]->worldBounds().y - lines()[i]->worldBounds().y, 46, 0.1);
    }
    EXPECT_FALSE(touch::receiverAt({640, 420}));
    run(2.3);
    EXPECT_EQ(lines().size(), 0u);

    std::string longest;
    for (int i = 0; i < 70; ++i) longest += "糧";
    GameApi::SendError(longest);
    ASSERT_EQ(lines().size(), 1u);
    EXPECT_LE(lines()[0]->size().width, 1280);

    // On the scene that is coming, not on the one that goes.
    director::replaceScene(Scene::create(), 1);
    GameApi::SendError("new");
    run(1.5);
    EXPECT_EQ(text(director::runningScene(), "Label_TipContent"), "new");
}
