/*
 * Packs many pictures, each with a border, onto a few shared textures, and gives those over a size
 * limit a texture of their own. A place takes room on the first page that has it or can grow for
 * it, and remembers page number and position until its destructor returns the room, at once or
 * when holding ends. Places are registered in one process-wide set, from which writeLost paints
 * them again after a lost context. No lock guards this state.
 */
#include <cstring>
#include <memory>
#include <unordered_set>

#include "engine/graphics/Shelves.h"
#include "engine/graphics/Texture.h"

namespace engine {
namespace {

// Pages begin low, so that the first frame comes soon, and grow to a square.
constexpr int pageWidth = 2048, firstHeight = 512;
constexpr int border = 1;
constexpr int whiteSide = 4;

struct Page {
    Ref<Texture> texture = make<Texture>(pageWidth, firstHeight);
    Shelves shelves{pageWidth, firstHeight};
    int places = 0;

    // The white spot is the first thing on every page.
    Page() {
        shelves.take(whiteSide, whiteSide);
        writeWhite();
    }
    void writeWhite() {
        Pixels white{whiteSide, whiteSide, std::vector<uint8_t>(whiteSide * whiteSide * 4, 255)};
        texture->write(0, 0, std::move(white));
    }
    // Grows the page until the rectangle fits, from 512 to 1024 to 2048 rows; at 2048 the answer
    // is empty and the caller tries another page.
    std::optional<Shelves::Place> take(int width, int height) {
        auto place = shelves.take(width, height);
        while (!place && texture->height() < pageWidth) {
            // The shelves get as many new rows as there are already, so the height is read before
            // the texture doubles it.
            shelves.addRoom(texture->height());
            texture->grow(texture->height() * 2);
            place = shelves.take(width, height);
        }
        places += place.has_value();
        return place;
    }
    void giveBack(Shelves::Place place, int width) {
        shelves.giveBack(place, width);
        --places;
    }
};

struct Held {
    int page;
    Shelves::Place place;
    int width;
};

// Kept for the life of the process: places are given back by statics too.
struct Pages {
    std::vector<std::unique_ptr<Page>> list;
    std::vector<Held> held;
    std::unordered_set<Place*> places;
    bool holding = false;
};
Pages& all() {
    static auto& pages = *new Pages;
    return pages;
}

void giveBack(const Held& held) {
    auto& page = all().list[static_cast<size_t>(held.page)];
    page->giveBack(held.place, held.width);
    // The slot stays as null, for places know their page by its number. Page 0 is spared because
    // white() counts on it.
    if (page->places == 0 && held.page > 0) page.reset();
}

// A repeated border keeps smoothing at the rim within the picture's own colours; a clear one is
// the zeros left by resize. With 10 repeated rows the result has 12: rows 0 and 1 come from source
// row 0, rows 10 and 11 from row 9.
Pixels withBorder(const Pixels& pixels, Place::Border kind) {
    Pixels result{pixels.width + 2 * border, pixels.height + 2 * border, {}};
    size_t stride = static_cast<size_t>(result.width) * 4, inner = static_cast<size_t>(pixels.width) * 4;
    result.rgba.resize(stride * static_cast<size_t>(result.height));
    for (int y = 0; y < result.height; ++y) {
        bool edge = y < border || y >= result.height - border;
        if (edge && kind == Place::Border::clear) continue;
        int from = std::clamp(y - border, 0, pixels.height - 1);
        const uint8_t* source = pixels.rgba.data() + inner * static_cast<size_t>(from);
        uint8_t* row = result.rgba.data() + stride * static_cast<size_t>(y);
        std::memcpy(row + border * 4, source, inner);
        if (kind == Place::Border::clear) continue;
        std::memcpy(row, source, 4);
        std::memcpy(row + border * 4 + inner, source + inner - 4, 4);
    }
    return result;
}

}  // namespace

Place::Place(Pixels premultiplied, Border kind, int largestOnPage, std::function<Pixels()> again)
    : again_(std::move(again)), border_(kind), width_(premultiplied.width), height_(premultiplied.height) {
    all().places.insert(this);
    if (std::max(width_, height_) > largestOnPage) {
        texture_ = make<Texture>(width_, height_);
        write(std::move(premultiplied));
        return;
    }
    auto& list = all().list;
    // An empty page must be able to hold the largest allowed picture with its border, or this loop
    // would never end.
    for (size_t i = 0;; ++i) {
        if (i == list.size()) list.emplace_back();
        if (!list[i]) list[i] = std::make_unique<Page>();
        auto place = list[i]->take(width_ + 2 * border, height_ + 2 * border);
        if (!place) continue;
        page_ = static_cast<int>(i);
        x_ = place->x + border;
        y_ = place->y + border;
        texture_ = list[i]->texture;
        break;
    }
    write(std::move(premultiplied));
}

Place::~Place() {
    all().places.erase(this);
    if (page_ < 0) return;
    // The room taken included the border: a picture 30 wide at x 11 gives back 32 from x 10.
    Held held{page_, {x_ - border, y_ - border}, width_ + 2 * border};
    if (all().holding) {
        all().held.push_back(held);
    } else {
        giveBack(held);
    }
}

Rect Place::pixels() const {
    return {static_cast<float>(x_), static_cast<float>(y_), static_cast<float>(width_),
            static_cast<float>(height_)};
}

void Place::write(Pixels premultiplied) {
    if (page_ < 0) {
        texture_->write(0, 0, std::move(premultiplied));
    } else {
        texture_->write(x_ - border, y_ - border, withBorder(premultiplied, border_));
    }
}

void Place::writeLost() {
    // Gathered before the pages are renewed, because places on one page share its texture and
    // would no longer find it lost.
    std::vector<Place*> lost;
    for (Place* place : all().places) {
        if (place->texture_->isLost()) lost.push_back(place);
    }
    for (const auto& page : all().list) {
        if (!page || !page->texture->isLost()) continue;
        page->texture->renew();
        page->writeWhite();
    }
    for (Place* place : lost) {
        if (place->page_ < 0) place->texture_->renew();
        Pixels pixels = place->again_();
        // An update may have changed the file meanwhile.
        if (pixels.width == place->width_ && pixels.height == place->height_) place->write(std::move(pixels));
    }
}

pages::White pages::white(const Texture* inUse) {
    auto& list = all().list;
    if (list.empty()) list.push_back(std::make_unique<Page>());
    Texture* texture = list[0]->texture.get();
    for (const auto& page : list) {
        if (page && page->texture == inUse) texture = page->texture.get();
    }
    // The middle of the spot, 2 texels from each side, so that smoothing mixes in white only.
    return {texture, {whiteSide / 2.f, whiteSide / 2.f}};
}

void pages::holdPlaces(bool hold) {
    all().holding = hold;
    if (hold) return;
    // Held places still count on their pages, so none of these pages can have been dropped
    // meanwhile.
    for (const Held& held : all().held) giveBack(held);
    all().held.clear();
}

int pages::count() {
    int pages = 0;
    for (const auto& page : all().list) pages += page != nullptr;
    return pages;
}

}  // namespace engine
