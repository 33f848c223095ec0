/*
 * Turns picture names into shared pictures on textures, from sprite lists or single files. A file
 * is read, decoded, premultiplied and measured by decode, which may run on several threads;
 * loadPicture then gives the result a place on a texture, along with a way to decode it again
 * after a lost context. One process-wide cache holds pictures, lists and the background decoder.
 * It takes no lock of its own, so the public functions belong on one thread. A name that can't be
 * loaded ends in a placeholder, not in null.
 */
#include <atomic>
#include <cmath>
#include <deque>
#include <future>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>
#include <unordered_map>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/graphics/Context.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/Texture.h"

namespace engine {
namespace {

constexpr int largestOnPage = 512;
constexpr int largestSheetOnPage = 1024;  // sprites of many sheets stand beside each other

// Scales each colour by its alpha, rounded to the nearest: 200 at alpha 128 gives (25600 + 127) /
// 255 = 100. It must run just once on the same pixels, since a second pass would darken
// translucent texels again.
void premultiply(Pixels& pixels) {
    for (size_t i = 0; i < pixels.rgba.size(); i += 4) {
        uint8_t* texel = pixels.rgba.data() + i;
        if (texel[3] == 255) continue;
        for (int c = 0; c < 3; ++c) texel[c] = static_cast<uint8_t>((texel[c] * texel[3] + 127) / 255);
    }
}

// A frame with a cross on old paper: seen at once, and still pleasant to look at.
Pixels placeholder() {
    constexpr int side = 64;
    Pixels pixels{side, side, std::vector<uint8_t>(side * side * 4)};
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            int edge = std::min({x, y, side - 1 - x, side - 1 - y});
            bool line = edge < 3 || std::abs(x - y) < 2 || std::abs(x + y - side + 1) < 2;
            const uint8_t ink[] = {178, 58, 43, 255}, paper[] = {203, 180, 134, 255};
            std::copy_n(line ? ink : paper, 4, pixels.rgba.data() + (y * side + x) * 4);
        }
    }
    return pixels;
}

// The middle of a large picture without what is clear at its edges; nothing when the rest has holes.
Rect solidPart(const Pixels& pixels) {
    // The bounds are inclusive, so at least 201 texels must remain each way; a smaller picture
    // gets an empty rectangle.
    constexpr int smallest = 200;
    int left = 0, top = 0, right = pixels.width - 1, bottom = pixels.height - 1;
    auto isClear = [&](int x, int y) {
        return pixels.rgba[(static_cast<size_t>(y) * static_cast<size_t>(pixels.width) +
                            static_cast<size_t>(x)) *
                               4 +
                           3] < 255;
    };
    auto share = [&](bool upright, int at, int from, int to) {
        int clear = 0;
        for (int i = from; i <= to; ++i) clear += upright ? isClear(at, i) : isClear(i, at);
        return static_cast<float>(clear) / static_cast<float>(to - from + 1);
    };
    // The edge with most that is clear goes first, so that round corners cost little.
    while (right - left >= smallest && bottom - top >= smallest) {
        const float edges[] = {share(true, left, top, bottom), share(true, right, top, bottom),
                               share(false, top, left, right), share(false, bottom, left, right)};
        const auto worst = std::max_element(std::begin(edges), std::end(edges)) - edges;
        // Four opaque edges say nothing of the inside, so the rows are searched as well; one hole
        // gives up the whole rectangle.
        if (edges[worst] == 0) {
            for (int y = top; y <= bottom; ++y) {
                if (share(false, y, left, right) > 0) return {};
            }
            // Smooth edges mix in what lies beside them.
            return {static_cast<float>(left + 1), static_cast<float>(top + 1),
                    static_cast<float>(right - left - 1), static_cast<float>(bottom - top - 1)};
        }
        // Large pictures shrink in bigger steps, to save passes: at 1024 by 1024 the first step is
        // 1 + 2046 / 256 = 8 texels. Right and bottom, the odd indices, move backwards.
        const int step = 1 + (right - left + bottom - top) / 256;
        (worst == 0 ? left : worst == 1 ? right : worst == 2 ? top : bottom) += worst % 2 ? -step : step;
    }
    return {};
}

// What remains of a part without edges that nobody can see.
Rect drawnPart(const Pixels& pixels, const Rect& part) {
    constexpr uint8_t seen = 4;
    const int x = static_cast<int>(part.x), y = static_cast<int>(part.y);
    // The bounds start inside out, so that the first row with something visible sets all four, and
    // a part with nothing visible is known by right < left.
    int left = static_cast<int>(part.right()), right = x - 1, top = static_cast<int>(part.top()),
        bottom = y - 1;
    for (int row = y; row < static_cast<int>(part.top()); ++row) {
        const uint8_t* alpha =
            pixels.rgba.data() + (static_cast<size_t>(row) * static_cast<size_t>(pixels.width)) * 4 + 3;
        int first = x, last = static_cast<int>(part.right()) - 1;
        while (first <= last && alpha[first * 4] < seen) ++first;
        // Past this line the row holds at least one visible texel, so the search from the right
        // needs no bound.
        if (first > last) continue;
        while (alpha[last * 4] < seen) --last;
        left = std::min(left, first), right = std::max(right, last);
        top = std::min(top, row), bottom = row;
    }
    if (right < left) return {};
    // Smooth edges reach half a texel further.
    const Rect inside{static_cast<float>(left - x - 1), static_cast<float>(top - y - 1),
                      static_cast<float>(right - left + 3), static_cast<float>(bottom - top + 3)};
    // One texel was added on each side: visible columns 4 to 10 of a part become x 3 and width 9.
    // What then sticks out of the part is cut off.
    return inside.intersection({0, 0, part.width, part.height});
}

struct Decoded {
    std::string name;
    Pixels pixels;  // the placeholder when it is missing
    Rect solid, drawn;
    std::string error;  // what is wrong with the file
    bool missing = false;
};

// Callable on any thread.
Decoded decode(std::string_view name) {
    Decoded result{std::string(name), {}, {}, {}, "no such file"};
    auto data = files::read(name);
    result.missing = !data || !decodePicture(*data, result.pixels, result.error);
    if (data && result.missing) {
        // A bad update costs the player none of the pictures that the game came with.
        std::string same;
        // The second try writes its complaint into `same`, so that the one about the first file
        // stays in result.error for the log.
        data = files::readOriginal(name);
        result.missing = !data || !decodePicture(*data, result.pixels, same);
    }
    if (!result.missing) {
        premultiply(result.pixels);
        result.solid = solidPart(result.pixels);
    } else {
        result.pixels = placeholder();
    }
    result.drawn = drawnPart(result.pixels, {0, 0, static_cast<float>(result.pixels.width),
                                             static_cast<float>(result.pixels.height)});
    return result;
}

void logError(const Decoded& decoded) {
    if (decoded.error.empty()) return;
    LOG_ERROR("Picture %s can't be shown: %s", decoded.name.c_str(), decoded.error.c_str());
}

class LoadedPicture : public Picture {
  public:
    // One texel counts as one design unit here, and all of the picture counts as drawn until
    // loadPicture sets the measured bounds.
    LoadedPicture(Pixels premultiplied, int largest, std::function<Pixels()> again)
        : place_(std::move(premultiplied), Place::Border::repeated, largest, std::move(again)) {
        texture = place_.texture();
        pixels = place_.pixels();
        size = {pixels.width, pixels.height};
        drawn = {0, 0, pixels.width, pixels.height};
    }

  private:
    Place place_;
};

class PicturePart : public Picture {
  public:
    // Cuts a window out of another picture without copying pixels. What reaches beyond the whole
    // is clipped, so the size can be smaller than asked for.
    PicturePart(Ref<Picture> whole, const Rect& part, float pixelsPerUnit) : whole_(std::move(whole)) {
        texture = whole_->texture;
        missing = whole_->missing;
        Rect inside = part.intersection({0, 0, whole_->pixels.width, whole_->pixels.height});
        pixels = {whole_->pixels.x + inside.x, whole_->pixels.y + inside.y, inside.width, inside.height};
        size = {inside.width / pixelsPerUnit, inside.height / pixelsPerUnit};
        // From the whole's coordinates to the part's: a solid area from x 10, seen through a part
        // from x 8, starts at 2.
        solid = whole_->solid.intersection(inside);
        solid.x -= inside.x, solid.y -= inside.y;
        drawn = {0, 0, inside.width, inside.height};
    }

  private:
    Ref<Picture> whole_;  // keeps the place on the texture
};

Ref<Picture> loadPicture(Decoded decoded, int largest) {
    logError(decoded);
    // Keeps the name and not the pixels: a lost context costs another decode, but the pixels
    // needn't stay in memory for it.
    auto again = [name = decoded.name] {
        Decoded same = decode(name);
        logError(same);
        return std::move(same.pixels);
    };
    auto picture = make<LoadedPicture>(std::move(decoded.pixels), largest, again);
    picture->missing = decoded.missing;
    picture->solid = decoded.solid;
    picture->drawn = decoded.drawn;
    return picture;
}

struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
};
template <class T>
using ByName = std::unordered_map<std::string, T, Hash, std::equal_to<>>;

struct Entry {
    Rect pixels, drawn;
    float pixelsPerUnit;
    Ref<Picture> picture;  // once somebody asked for it
};
struct List {
    std::string file;
    int registrations = 0;
    Ref<Picture> sheet;
    ByName<Entry> sprites;

    // Parts are made at the first request and then shared. A list that failed to load has no
    // sprites, so a null sheet isn't reached.
    Ref<Picture> get(std::string_view name) {
        auto found = sprites.find(name);
        if (found == sprites.end()) return nullptr;
        Entry& sprite = found->second;
        if (!sprite.picture) {
            sprite.picture = make<PicturePart>(sheet, sprite.pixels, sprite.pixelsPerUnit);
            sprite.picture->drawn = sprite.drawn;
        }
        return sprite.picture;
    }
};

// Pictures that are decoded before anybody asks for them.
class Preparation {
  public:
    ~Preparation() { stop(); }
    // Queues a name for the one worker, unless its result is waiting already. The future stays in
    // waiting_ while the task goes to the queue, so take can wait for a task that isn't done.
    void add(std::string_view name) {
        if (waiting_.contains(name)) return;
        std::packaged_task<Decoded()> task([name = std::string(name)] { return decode(name); });
        waiting_.emplace(name, task.get_future());
        std::lock_guard lock(mutex_);
        tasks_.push_back(std::move(task));
        // A worker that set isIdle_ under the lock only has to return. Replacing it joins it, and
        // that can't get stuck on the mutex held here.
        if (!worker_.joinable() || isIdle_) {
            worker_ = std::jthread([this](const std::stop_token& stop) { work(stop); });
            isIdle_ = false;
        }
    }
    // Waits if the worker isn't done yet, also for names queued before this one. A result is
    // handed out once and then gone from here.
    std::optional<Decoded> take(std::string_view name) {
        auto found = waiting_.find(name);
        if (found == waiting_.end()) return {};
        Decoded decoded = found->second.get();
        waiting_.erase(found);
        return decoded;
    }
    bool has(std::string_view name) const { return waiting_.contains(name); }
    void stop() {
        worker_ = {};  // asks it to stop and waits
        // Needs no lock, as the worker has been joined. Both containers must be emptied together:
        // the future of a dropped task would throw in take.
        tasks_.clear();
        waiting_.clear();
    }

  private:
    void work(const std::stop_token& stop) {
        while (!stop.stop_requested()) {
            std::packaged_task<Decoded()> task;
            {
                std::lock_guard lock(mutex_);
                // Deciding to leave and saying so happen under one lock, or add could queue a task
                // that nobody runs.
                isIdle_ = tasks_.empty();
                if (isIdle_) return;
                task = std::move(tasks_.front());
                tasks_.pop_front();
            }
            task();
        }
    }

    ByName<std::future<Decoded>> waiting_;  // main thread only
    // Guards tasks_ and isIdle_.
    std::mutex mutex_;
    std::deque<std::packaged_task<Decoded()>> tasks_;
    bool isIdle_ = false;
    std::jthread worker_;
};

// Kept for the life of the process: there may be no surface any more when statics die.
struct Cache {
    ByName<Ref<Picture>> files;
    std::vector<List> lists;  // the newest last; it wins
    Preparation preparation;
    long decodedPixels = 0,
         keptPixels = 0;  // since the start, and since the last time unused ones were forgotten

    Decoded decodeNow(std::string_view name) {
        if (auto ready = preparation.take(name)) return std::move(*ready);
        Decoded decoded = decode(name);
        count(decoded);
        return decoded;
    }
    void keep(const Picture& picture) {
        keptPixels += static_cast<long>(picture.pixels.width * picture.pixels.height);
    }
    void count(const Decoded& decoded) {
        decodedPixels += static_cast<long>(decoded.pixels.width) * decoded.pixels.height;
    }

    auto list(std::string_view file) {
        return std::find_if(lists.begin(), lists.end(), [&](const List& list) { return list.file == file; });
    }
};
Cache& cache() {
    static auto& cache = *new Cache;
    return cache;
}

bool isSprite(std::string_view name) {
    const auto& lists = cache().lists;
    return std::any_of(lists.begin(), lists.end(),
                       [&](const List& list) { return list.sprites.contains(name); });
}

List readList(const std::string& file) {
    List list;
    list.file = file;
    auto text = files::read(file);
    if (!text) {
        LOG_ERROR("Sprite list %s is missing", file.c_str());
        return list;
    }
    Value content = parseJson(*text, file);
    if (!content) return list;
    std::string sheet = content["picture"].text();
    // The picture's name is relative to the list: walk.png named in ui/walk.json becomes
    // ui/walk.png.
    if (auto folder = file.rfind('/'); folder != std::string::npos)
        sheet = file.substr(0, folder + 1) + sheet;
    Decoded decoded = decode(sheet);
    const Rect whole{0, 0, static_cast<float>(decoded.pixels.width),
                     static_cast<float>(decoded.pixels.height)};
    for (const Value& entry : content["sprites"]) {
        if (decoded.missing) break;
        auto number = [&](size_t i) { return static_cast<float>(entry[i].number()); };
        const Rect part{number(0), number(1), number(2), number(3)};
        float pixelsPerUnit = entry.size() > 4 ? number(4) : 1;
        // Touching the edge is allowed: on a sheet 256 wide, x 200 with width 56 passes and 57
        // doesn't.
        bool inside = part.x >= 0 && part.y >= 0 && part.width > 0 && part.height > 0 &&
                      part.right() <= whole.width && part.top() <= whole.height;
        if (!inside || !(pixelsPerUnit > 0)) {
            LOG_ERROR("%s:%d: sprite %s lies outside its sheet", file.c_str(), entry.line(),
                      entry.key().c_str());
            continue;
        }
        // Has to read the pixels before loadPicture takes them away. Of two entries with the same
        // key the first stays.
        list.sprites.emplace(entry.key(),
                             Entry{part, drawnPart(decoded.pixels, part), pixelsPerUnit, nullptr});
    }
    list.sheet = loadPicture(std::move(decoded), largestSheetOnPage);
    return list;
}

}  // namespace

// Searches the lists from the newest, then the files. A placeholder is kept like any other
// picture, so a missing file isn't read or logged again until it is forgotten.
Ref<Picture> pictures::get(std::string_view name) {
    auto& lists = cache().lists;
    for (auto list = lists.rbegin(); list != lists.rend(); ++list) {
        if (auto sprite = list->get(name)) return sprite;
    }
    auto& files = cache().files;
    auto found = files.find(name);
    if (found == files.end()) {
        found = files.emplace(name, loadPicture(cache().decodeNow(name), largestOnPage)).first;
        cache().keep(*found->second);
    }
    return found->second;
}

void pictures::load(const std::vector<std::string_view>& names) {
    // Whoever opens one screen after the other keeps the last ones at hand, not all.
    constexpr long mostKept = 12'000'000;
    // Comes first, since the pictures loaded below are held by the cache alone and would be
    // forgotten at once. Twelve pictures of 1024 by 1024, 12,582,912 pixels, pass the limit;
    // eleven don't.
    if (cache().keptPixels > mostKept) forget();
    std::vector<std::string_view> fresh;
    for (std::string_view name : names) {
        bool known = cache().files.contains(name) || isSprite(name) ||
                     std::find(fresh.begin(), fresh.end(), name) != fresh.end();
        if (known) continue;
        if (cache().preparation.has(name)) {
            get(name);
        } else {
            fresh.push_back(name);
        }
    }
    std::vector<Decoded> decoded(fresh.size());
    std::atomic<size_t> next = 0;
    auto work = [&] {
        // Each index goes to one thread, and `decoded` has its full length already, so the threads
        // write to different elements without a lock.
        for (size_t i; (i = next++) < fresh.size();) decoded[i] = decode(fresh[i]);
    };
    {
        std::vector<std::jthread> helpers;
        // The calling thread is one of the workers, hence the loop from 1. Where the number of
        // processors is unknown and given as 0, it does everything.
        const size_t workers = std::min<size_t>(fresh.size(), std::thread::hardware_concurrency());
        for (size_t i = 1; i < workers; ++i) helpers.emplace_back(work);
        work();
    }
    // The helpers are joined by now. Taking room on pages and filling the cache use no locks, so
    // this happens on the calling thread alone.
    for (size_t i = 0; i < fresh.size(); ++i) {
        cache().count(decoded[i]);
        auto entry = cache().files.emplace(fresh[i], loadPicture(std::move(decoded[i]), largestOnPage)).first;
        cache().keep(*entry->second);
    }
}

void pictures::prepare(const std::vector<std::string_view>& names) {
    for (std::string_view name : names) {
        if (!cache().files.contains(name) && !isSprite(name)) cache().preparation.add(name);
    }
}

void pictures::stopPreparing() { cache().preparation.stop(); }
long pictures::decodedPixels() { return cache().decodedPixels; }

bool pictures::exists(std::string_view name) { return isSprite(name) || files::exists(name); }

Ref<Picture> pictures::part(const Ref<Picture>& whole, Rect pixels) {
    // With 200 texels shown 100 units wide this is 2, and a part of 50 texels becomes 25 units
    // wide.
    float pixelsPerUnit = whole->size.width > 0 ? whole->pixels.width / whole->size.width : 1;
    return make<PicturePart>(whole, pixels, pixelsPerUnit);
}

Ref<Picture> pictures::fromPixels(int width, int height, const void* rgba) {
    // A copy kept for a lost context, as there is no file to read again. The function below shares
    // it, so copying the function doesn't copy the pixels.
    auto pixels = std::make_shared<Pixels>();
    bool usable = width > 0 && height > 0 && rgba;
    if (usable) {
        auto* bytes = static_cast<const uint8_t*>(rgba);
        size_t size = static_cast<size_t>(width) * static_cast<size_t>(height) * 4;
        *pixels = {width, height, {bytes, bytes + size}};
        premultiply(*pixels);
    } else {
        LOG_ERROR("A picture of %d x %d pixels can't be made", width, height);
        *pixels = placeholder();
    }
    auto picture = make<LoadedPicture>(*pixels, largestOnPage, [pixels] { return *pixels; });
    picture->missing = !usable;
    picture->solid = solidPart(*pixels);
    return picture;
}

bool pictures::addList(std::string_view listFile) {
    auto list = cache().list(listFile);
    if (list == cache().lists.end()) {
        cache().lists.push_back(readList(std::string(listFile)));
        // push_back may move the lists, so the iterator is fetched anew.
        list = cache().lists.end() - 1;
    }
    // Counted even when the list is missing or empty, so each addList needs its removeList
    // whatever the answer was.
    ++list->registrations;
    return !list->sprites.empty();
}

void pictures::removeList(std::string_view listFile) {
    auto list = cache().list(listFile);
    // Sprites in use outlive the list, because each part holds the sheet itself.
    if (list != cache().lists.end() && --list->registrations == 0) cache().lists.erase(list);
}

Ref<Picture> pictures::fromList(std::string_view listFile, std::string_view name) {
    auto list = cache().list(listFile);
    return list == cache().lists.end() ? nullptr : list->get(name);
}

void pictures::forget() {
    cache().keptPixels = 0;
    // One reference is the cache's own. A picture whose parts are in use has more and stays.
    std::erase_if(cache().files, [](const auto& entry) { return entry.second->references() == 1; });
}

void pictures::contextLost() {
    // Raised before writeLost asks which textures are lost, since what was made under an older
    // number counts as gone.
    ++context::generation;
    Place::writeLost();
}

}  // namespace engine
