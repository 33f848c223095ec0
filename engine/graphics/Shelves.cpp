/*
 * Shares out a rectangle in rows, each with a list of free spans from left to right. The rows lie
 * end to end in order of y without gaps; take splits an empty row, giveBack joins empty neighbours
 * again, and addRoom extends the end. There is always at least one row.
 */
#include "engine/graphics/Shelves.h"

#include <algorithm>

namespace engine {

Shelves::Shelves(int width, int height) : width_(width), shelves_{{0, height, {{0, width}}}} {}

// Works because giveBack merges touching spans: a row with nothing in it has exactly one span of
// full width.
bool Shelves::isEmpty(const Shelf& shelf) const {
    return shelf.free.size() == 1 && shelf.free[0].width == width_;
}

void Shelves::addRoom(int height) {
    if (isEmpty(shelves_.back())) {
        shelves_.back().height += height;
    } else {
        shelves_.push_back({shelves_.back().y + shelves_.back().height, height, {{0, width_}}});
    }
}

std::optional<Shelves::Place> Shelves::take(int width, int height) {
    // Rows of few different heights can be used again more often.
    int step = height <= 64 ? 4 : height <= 256 ? 16 : 32;
    // Rounds up to a multiple of the step: 30 becomes 32, 100 becomes 112, 300 becomes 320.
    int rounded = (height + step - 1) / step * step;

    auto room = [&](const Shelf& shelf) {
        return std::find_if(shelf.free.begin(), shelf.free.end(),
                            [&](const Span& span) { return span.width >= width; });
    };
    // The lowest row in use that is not much too high, else a new one, else whatever has room.
    Shelf *best = nullptr, *empty = nullptr, *any = nullptr;
    for (Shelf& shelf : shelves_) {
        if (shelf.height < height || room(shelf) == shelf.free.end()) continue;
        if (isEmpty(shelf)) {
            if (!empty || shelf.height < empty->height) empty = &shelf;
        } else if (shelf.height <= rounded + rounded / 4) {
            if (!best || shelf.height < best->height) best = &shelf;
        } else if (!any || shelf.height < any->height) {
            any = &shelf;
        }
    }
    if (!best && empty) {
        best = empty;
        // The remainder becomes an empty row of its own below the cut. An empty row lower than the
        // rounded height has no remainder and is used as it is.
        if (int rest = empty->height - rounded; rest > 0) {
            empty->height = rounded;
            auto index = empty - shelves_.data();
            shelves_.insert(shelves_.begin() + index + 1, {empty->y + rounded, rest, {{0, width_}}});
            // The insertion may have moved the rows in memory, so the pointer is taken anew by
            // index.
            best = &shelves_[static_cast<size_t>(index)];
        }
    }
    if (!best) best = any;
    // No row has been changed at this point, so the request can be repeated after addRoom.
    if (!best) return std::nullopt;

    auto span = best->free.begin() + (room(*best) - best->free.cbegin());
    Place place{span->x, best->y};
    span->x += width;
    span->width -= width;
    if (span->width == 0) best->free.erase(span);
    return place;
}

// Expects a place that came from take, with the same width: the row is looked up by its exact y
// and is taken to exist.
void Shelves::giveBack(Place place, int width) {
    auto shelf =
        std::find_if(shelves_.begin(), shelves_.end(), [&](const Shelf& s) { return s.y == place.y; });
    auto& free = shelf->free;
    auto next = std::find_if(free.begin(), free.end(), [&](const Span& span) { return span.x > place.x; });
    next = free.insert(next, {place.x, width});
    if (auto after = next + 1; after != free.end() && next->x + next->width == after->x) {
        next->width += after->width;
        free.erase(after);
    }
    if (next != free.begin() && (next - 1)->x + (next - 1)->width == next->x) {
        (next - 1)->width += next->width;
        free.erase(next);
    }
    if (!isEmpty(*shelf)) return;
    auto join = [&](auto upper) {
        if (!isEmpty(*upper) || !isEmpty(*(upper + 1))) return;
        upper->height += (upper + 1)->height;
        shelves_.erase(upper + 1);
    };
    // The row below is joined first: that erases only what follows shelf, which stays valid for
    // the join with the row above.
    if (shelf + 1 != shelves_.end()) join(shelf);
    if (shelf != shelves_.begin()) join(shelf - 1);
}

}  // namespace engine
