/*
 * Keeps a daily screen fresh by comparing, each frame, its covered state with the last frame's and
 * the clock with a deadline. Either change leads to ask(), which renews the deadline before it
 * sends. The constructor only sets that deadline and starts the updates; it sends nothing.
 */
#include "activity/DailyScreen.h"

#include <algorithm>
#include <utility>

#include "core/GameApi.h"
#include "core/GamePlayer.h"
#include "core/NewDateAndTimeUtil.h"

namespace {

long endOfToday() {
    constexpr long shortly = 3;  // the server's clock may be a little behind
    return NewDateAndTimeUtil::parseTime("24:00:00") + shortly;
}

}  // namespace

DailyScreen::DailyScreen(std::string registeredName, const char* request, Covers covers)
    : Screen(std::move(registeredName), covers), request_(request), tomorrow_(endOfToday()) {
    startUpdate();
}

void DailyScreen::ask() {
    tomorrow_ = endOfToday();
    GameApi::SendMsg(request_);
}

bool DailyScreen::isCovered() const {
    const auto& screens = parent()->childrenInDrawingOrder();
    const auto self = std::ranges::find(screens, this);
    // Only a next neighbour of equal z counts as a cover.
    return self != screens.end() && std::next(self) != screens.end() && (*std::next(self))->z() == z();
}

void DailyScreen::update(float) {
    const bool covered = isCovered();
    // The exchange stores the new state even while closing, so isBack holds for one frame.
    const bool isBack = std::exchange(covered_, covered) && !covered;
    if (!isClosing() && (isBack || GamePlayer::GameTime() >= tomorrow_)) ask();
}
