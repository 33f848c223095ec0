/*
 * Places its children one view width apart and lets a drag end on a whole page. released() chooses
 * the page, scrollToPage() starts the glide and arrived() tells the handler, if `report_` says
 * that there is a turn to tell.
 */
#include "engine/ui/PageView.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float turningSpeed = 300;  // a flick of this speed turns the page, however short
constexpr float nextFrame = 1e-4f;

}  // namespace

PageView::PageView() { setDirection(ScrollDirection::horizontal); }

Ref<PageView> PageView::create(Size size) {
    auto view = make<PageView>();
    view->setSize(size);
    return view;
}

void PageView::addChild(Ref<Node> page, int z) {
    ScrollView::addChild(std::move(page), z);
    placePages();
}

void PageView::setSize(Size size) {
    ScrollView::setSize(size);
    placePages();
}

void PageView::placePages() {
    float width = Node::size().width;
    setInnerSize({width * static_cast<float>(pageCount()), 0});
    float x = 0;
    for (auto& page : children()) {
        Size size = page->size();
        Vec2 anchor = page->anchor();
        page->setPosition(x + anchor.x * size.width, anchor.y * size.height);
        x += width;
    }
}

int PageView::page() const { return std::clamp(page_, 0, std::max(pageCount() - 1, 0)); }

void PageView::scrollToPage(int page, float seconds) {
    if (page < 0 || page >= pageCount()) return;
    placePages();
    page_ = page;
    report_ = true;
    // A time of 0 would place the page at once, without arrived(); the tiny minimum leaves the end
    // to an update.
    scrollTo({-Node::size().width * static_cast<float>(page), 0}, std::max(seconds, nextFrame));
}

void PageView::released(Vec2 speed) {
    float width = Node::size().width;
    if (pageCount() == 0 || width <= 0) return;
    int nearest = static_cast<int>(std::lround(-innerPosition().x / width));
    if (nearest == page() && std::abs(speed.x) > turningSpeed) nearest += speed.x < 0 ? 1 : -1;
    nearest = std::clamp(nearest, 0, pageCount() - 1);
    // scrollToPage() sets `report_` in any case, so the answer is worked out before and written
    // back after. A turn that the finger interrupted is still told.
    bool news = report_ || nearest != page();
    scrollToPage(nearest);
    report_ = news;
}

void PageView::arrived() {
    // Cleared before the handler runs, so that a turn started there is told too.
    if (!std::exchange(report_, false)) return;
    turned_(this, page());
}

Ref<Widget> PageView::emptyClone() const { return make<PageView>(); }

}  // namespace engine
