#include "core/widgets/ScrollMark.h"

using namespace engine;

void followScrolling(ScrollView* list, Widget* mark) {
    if (!list || !mark) return;
    const auto place = [mark](ScrollView* view, ScrollEvent) {
        const float hidden = view->innerSize().height - view->size().height;
        mark->setVisible(hidden > 0);
        if (hidden <= 0) return;
        const Rect area = view->bounds();
        const float room = area.height - mark->size().height;
        const float below = -view->innerPosition().y / hidden;  // 1 at the top
        mark->setPosition(mark->position().x, area.y + mark->size().height / 2 + room * below);
    };
    list->onScroll(mark, place);
    place(list, ScrollEvent::scrolling);
}
