/*
 * Places a mark beside a list in proportion to how far the list is scrolled, at once and on each
 * scroll event.
 */
#include "core/widgets/ScrollMark.h"

using namespace engine;

void followScrolling(ScrollView* list, Widget* mark) {
    if (!list || !mark) return;
    list->onScroll(mark, [mark](ScrollView* view, ScrollEvent) { placeScrollMark(view, mark); });
    placeScrollMark(list, mark);
}

void placeScrollMark(const ScrollView* list, Widget* mark) {
    if (!list || !mark) return;
    const float hidden = list->innerSize().height - list->size().height;
    mark->setVisible(hidden > 0);
    if (hidden <= 0) return;
    const Rect area = list->bounds();
    const float room = area.height - mark->size().height;
    // With 600 hidden, y runs from -600 at the top to 0, so -150 gives 0.25.
    const float below = -list->innerPosition().y / hidden;  // 1 at the top
    mark->setPosition(mark->position().x, area.y + mark->size().height / 2 + room * below);
}
