/*
 * Drives lists and pages with a made-up finger and a clock that moves only when a test steps the
 * director. drag() presses and moves, the test looks and then lifts the finger itself, and
 * settle() lets rolling and springing come to rest. Positions are those of the inner area's lower
 * left corner within the view: a list 1000 high in a view of 300 is at its top with y = -700 and
 * at its bottom with 0.
 */
#include <cmath>

#include "engine/ui/Button.h"
#include "engine/ui/PageView.h"
#include "engine/ui/Panel.h"
#include "engine/ui/ScrollView.h"
#include "scene_stage.h"

using namespace engine;

namespace {

constexpr float frame = 1 / 30.f;

class Scrolling : public Stage {
  protected:
    // A list 200 x 300 at (100, 100) with ten rows of 100, each a button.
    Ref<ScrollView> list(int rows = 10) {
        auto view = ScrollView::create({200, 300});
        view->setPosition(100, 100);
        for (int i = 0; i < rows; ++i) {
            auto row = make<Button>();
            row->setFixedSize({200, 100});
            row->setTag(i);
            row->onTouch(scene.get(), [this](Widget*, TouchEvent event) { heard.push_back(event); });
            view->addChild(row);
        }
        view->layOut();
        scene->addChild(view);
        return view;
    }
    // In steps of one frame each.
    void drag(Vec2 from, Vec2 to, int steps = 5) {
        // The finger is still down on return, so a test can check the state in mid-drag; it has to
        // call touch::ended with finger 1 afterwards.
        touch::began(1, from);
        director::step(frame);
        for (int i = 1; i <= steps; ++i) {
            touch::moved(1, from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
            director::step(frame);
        }
    }
    void settle() {
        // 300 frames of 1/30 are ten seconds.
        for (int i = 0; i < 300; ++i) director::step(frame);
    }
    using Heard = std::vector<TouchEvent>;
    // Events of all rows in one list, without telling which row heard them.
    Heard heard;
};

}  // namespace

TEST_F(Scrolling, TheInnerAreaHangsFromTheTop) {
    auto view = list();
    EXPECT_EQ(view->innerSize(), (Size{200, 1000}));
    EXPECT_EQ(view->innerPosition(), (Vec2{0, -700}));
    EXPECT_EQ(view->childWithTag(0)->worldBounds(), (Rect{100, 300, 200, 100}));

    view->setInnerPosition({0, -500});  // 200 from the top
    // The distance from the top is kept, not the position: 300 - 1400 + 200 = -900.
    view->setInnerSize({200, 1400});
    EXPECT_EQ(view->innerPosition(), (Vec2{0, -900}));
    view->setInnerSize({50, 50});  // never smaller than the view
    EXPECT_EQ(view->innerSize(), (Size{200, 300}));
    EXPECT_EQ(view->innerPosition(), Vec2{});
    view->setSize({100, 200});
    EXPECT_EQ(view->innerSize(), (Size{100, 200}));
}

TEST_F(Scrolling, ADragIsJudgedOnceAtTheThreshold) {
    // A way of 60 along the list is enough to scroll, one of 5 decides nothing yet, and one of 60
    // across leaves the touch with the row for good. Two rows fill only 200 of the 300, so there
    // is nothing to scroll.
    struct {
        const char* what;
        ScrollDirection direction;
        int rows;
        Vec2 to;
        bool scrolls, undecided = false;
    } cases[] = {
        {"along the list", ScrollDirection::vertical, 10, {200, 260}, true},
        {"a trembling finger", ScrollDirection::vertical, 10, {200, 205}, false, true},
        {"across the list", ScrollDirection::vertical, 10, {260, 205}, false},
        {"locked", ScrollDirection::none, 10, {200, 260}, false},
        {"nothing to scroll", ScrollDirection::vertical, 2, {200, 260}, false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.what);
        auto view = list(c.rows);
        view->setDirection(c.direction);
        Vec2 before = view->innerPosition();
        heard.clear();
        drag({200, 200}, c.to);
        bool moved = !(view->innerPosition() == before);
        EXPECT_EQ(moved, c.scrolls);
        // A list that starts to scroll takes the touch from the row, which hears that as a cancel.
        EXPECT_EQ(heard.back(), c.scrolls ? TouchEvent::cancelled : TouchEvent::moved);
        // The decision stands, wherever the finger goes; a trembling one hasn't decided yet.
        touch::moved(1, {200, 350});
        EXPECT_EQ(heard.back(), c.scrolls || c.undecided ? TouchEvent::cancelled : TouchEvent::moved);
        touch::ended(1, {200, 350});
        view->removeFromParent();
    }
}

TEST_F(Scrolling, RollsOutAndSpringsBackFromBeyondTheEnds) {
    auto view = list();
    std::vector<ScrollEvent> events;
    bool stale = false;
    Vec2 last = view->innerPosition();
    view->onScroll(scene.get(), [&](ScrollView* sender, ScrollEvent event) {
        if (event == ScrollEvent::scrolling) {
            // Each scrolling event has to come with a new position; a single repeated one leaves
            // `stale` set to the end.
            stale = stale || sender->innerPosition() == last;
            last = sender->innerPosition();
        } else {
            events.push_back(event);
        }
    });
    drag({200, 150}, {200, 350});
    float atRelease = view->innerPosition().y;
    // The list has gone 12 less than the finger: 200 of way bring it from -700 to -512.
    EXPECT_NEAR(atRelease, -700 + 200 - 12, 1);
    touch::ended(1, {200, 350});
    settle();
    EXPECT_GT(view->innerPosition().y, atRelease + 50) << "rolls on";
    EXPECT_FALSE(view->isScrolling());
    EXPECT_FALSE(stale);

    view->scrollToTop();
    events.clear();
    drag({200, 350}, {200, 250});
    EXPECT_LT(view->innerPosition().y, -700);
    touch::ended(1, {200, 250});
    settle();
    EXPECT_EQ(view->innerPosition().y, -700);
    EXPECT_EQ(events, std::vector{ScrollEvent::bounceTop});

    // After clip() the view has the given z and no longer bounces, so the drag that went past -700
    // before now stops there.
    clip(view, 3);
    EXPECT_EQ(view->z(), 3);
    drag({200, 350}, {200, 250});
    EXPECT_EQ(view->innerPosition().y, -700) << "no bouncing";
    touch::ended(1, {200, 250});
}

TEST_F(Scrolling, ScrollsByCodeInTime) {
    auto view = list();
    // Halfway down is -350. With `false` the pace is even, so 15 frames, half of the one second,
    // cover half of those 350: -700 + 175 = -525.
    view->scrollToPercent(50, 1, false);
    for (int i = 0; i < 15; ++i) director::step(frame);
    EXPECT_NEAR(view->innerPosition().y, -525, 1);
    settle();
    EXPECT_EQ(view->innerPosition().y, -350);
    // Neither a negative percent nor NaN may move the list past its top; both count as 0.
    for (float percent : {-5.f, NAN}) {
        view->scrollToPercent(percent);
        EXPECT_EQ(view->innerPosition().y, -700);
    }
    view->scrollToBottom(0.0005f);
    director::step(frame);
    EXPECT_EQ(view->innerPosition().y, 0);
}

TEST_F(Scrolling, AHandlerMayEmptyOrRemoveTheList) {
    auto view = list();
    view->onScroll(scene.get(), [&](ScrollView* sender, ScrollEvent) {
        sender->removeAllChildren();
        sender->setInnerSize({});
        sender->removeFromParent();
    });
    ScrollView* raw = view;
    // From here only the scene owns the list, so the handler removes the last owner while the list
    // is still calling it. `raw` must not be used after settle().
    view = nullptr;
    raw->scrollToBottom(0.1f);
    settle();
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(Scrolling, LaysOutRowsGridsAndSkipsWhatIsHidden) {
    auto view = ScrollView::create({300, 100});
    for (int i = 0; i < 7; ++i) {
        auto cell = Panel::create({90, i == 0 ? 60.f : 50.f});
        cell->setAnchor({0.5f, 0.5f});
        view->addChild(cell);
    }
    view->children()[1]->setEnabled(false);
    // The disabled cell takes no place, which leaves six in two rows. Each row is as high as its
    // highest cell: 60 + 5 + 50 = 115. Cells hang from the top of their row, so the first has its
    // center at 115 - 30 = 85 and its neighbor, 50 high, at 115 - 25 = 90.
    view->layOut(3, {10, 5});
    EXPECT_EQ(view->innerSize(), (Size{300, 115}));
    EXPECT_EQ(view->children()[0]->position(), (Vec2{45, 85}));
    EXPECT_EQ(view->children()[2]->position(), (Vec2{145, 90}));
    EXPECT_EQ(view->children()[4]->position(), (Vec2{45, 25}));
    view->setDirection(ScrollDirection::horizontal);
    view->layOut();
    // One row of six without gaps: 6 x 90 = 540.
    EXPECT_EQ(view->innerSize(), (Size{540, 100}));
    EXPECT_EQ(view->children()[2]->position(), (Vec2{135, 75}));
}

TEST_F(Scrolling, PagesReportTheirTurnOnArrivalOnce) {
    auto view = PageView::create({200, 200});
    std::vector<int> turns;
    view->onPage(scene.get(), [&](PageView*, int page) { turns.push_back(page); });
    scene->addChild(view);
    view->scrollToPage(0);  // none is there
    for (int i = 0; i < 3; ++i) view->addChild(Panel::create({200, 200}));
    // Pages run from 0 to 2, so -1 and 3 are passed over. page() gives the new number at once,
    // while the handler hears of it only in a later step.
    for (int page : {-1, 3, 2}) view->scrollToPage(page, 0);
    EXPECT_TRUE(turns.empty()) << "not inside the call";
    EXPECT_EQ(view->page(), 2);
    settle();
    EXPECT_EQ(turns, std::vector{2});
    EXPECT_EQ(view->innerPosition().x, -400);

    drag({20, 100}, {150, 100});  // a flick to the right: the page before
    touch::ended(1, {150, 100});
    settle();
    EXPECT_EQ(turns, (std::vector{2, 1}));
    // 30 in 30 frames is 1 per frame, against 26 per frame in the flick before.
    drag({100, 100}, {130, 100}, 30);  // a short, slow one: stays
    touch::ended(1, {130, 100});
    settle();
    EXPECT_EQ(turns, (std::vector{2, 1}));
    EXPECT_EQ(view->innerPosition().x, -200);
}

TEST_F(Scrolling, OfListsInPagesTheOneWhoseWayItIsTakesTheDrag) {
    auto pages = PageView::create({300, 400});
    scene->addChild(pages);
    auto rows = list();
    rows->moveTo(pages);
    pages->addChild(Panel::create({300, 400}));
    rows->setPosition(0, 0);

    drag({100, 100}, {100, 200});
    EXPECT_GT(rows->innerPosition().y, -700);
    EXPECT_EQ(pages->innerPosition().x, 0);
    touch::ended(1, {100, 200});
    settle();
    // Read only after settling, because the list may roll on once the finger is lifted.
    float y = rows->innerPosition().y;
    drag({180, 100}, {20, 100});
    EXPECT_LT(pages->innerPosition().x, -100);
    touch::ended(1, {20, 100});
    settle();
    EXPECT_EQ(pages->page(), 1);
    EXPECT_EQ(rows->innerPosition().y, y);
}
