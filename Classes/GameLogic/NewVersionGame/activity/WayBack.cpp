/*
 * Keeps the covered state from call to call and reports the one call that finds the cover gone, so
 * it has to be asked regularly, or a short cover goes unnoticed.
 */
#include "activity/WayBack.h"

#include <algorithm>
#include <utility>

#include "core/Screen.h"

namespace {

bool isCovered(const Screen& screen) {
    const auto& screens = screen.parent()->childrenInDrawingOrder();
    const auto self = std::ranges::find(screens, &screen);
    return self != screens.end() && std::next(self) != screens.end() && (*std::next(self))->z() == screen.z();
}

}  // namespace

bool WayBack::isOver(const Screen& screen) {
    const bool covered = isCovered(screen);
    return std::exchange(covered_, covered) && !covered && !screen.isClosing();
}
