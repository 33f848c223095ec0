/*
 * Brings a folder of pictures up to date with its orders, and lays all still pictures out on one
 * sheet. A cache file holds the key and recipe behind each picture; comparing it with the present
 * orders tells which files to draw, which to remove and whether there is anything to do. Drawing
 * is spread over threads, equal pictures become hard links afterwards, and the cache is written
 * last, so that it only ever describes a finished run.
 */
#include "Pictures.h"

#include "Catalogue.h"
#include "drawing/Furniture.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <exception>
#include <fstream>
#include <map>
#include <mutex>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace {

using Recipes = std::map<std::string, std::string>;  // file to key and recipe

// An entry is two lines, the file and then its recipe, so neither may hold a line break. A cache
// that is not there gives an empty map, and with it every picture is due.
Recipes readCache(const std::filesystem::path& file) {
    Recipes recipes;
    std::ifstream in(file);
    for (std::string name, recipe; std::getline(in, name) && std::getline(in, recipe);)
        recipes[name] = recipe;
    return recipes;
}

void writeCache(const std::filesystem::path& file, const Recipes& recipes) {
    std::ofstream out(file);
    for (const auto& [name, recipe] : recipes) out << name << '\n' << recipe << '\n';
}

bool isAnimation(const PictureOrder& order) { return order.file.ends_with(".ExportJson"); }

// Errors name the line that asked for the picture.
template <class Work>
auto forOrder(const PictureOrder& order, Work work) {
    try {
        return work();
    } catch (const std::exception& error) {
        throw std::runtime_error(order.source + ": " + error.what());
    }
}

// Calls `work` with 0 to count - 1 on all cores; the first error stops it.
template <class Work>
void onAllCores(size_t count, Work work) {
    // The threads take their numbers from one shared counter, so a slow picture holds up only its
    // own thread. An exception that left a thread would end the program, so the first is kept and
    // thrown again in the caller.
    std::atomic<size_t> next = 0;
    std::exception_ptr error;
    std::mutex mutex;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back([&] {
            for (size_t k; (k = next++) < count;) try {
                    work(k);
                } catch (...) {
                    std::lock_guard lock(mutex);
                    if (!error) error = std::current_exception();
                    // The other threads finish the item in hand, then find no number below count.
                    next = count;
                }
        });
    // Destroying the jthreads joins them, which must happen before error is read without the lock.
    threads.clear();
    if (error) std::rethrow_exception(error);
}

// An animation also has numbered sheets: for "hero.ExportJson" these are hero0.plist and
// hero0.png, hero1.plist and so on. The first number without a .plist ends the search.
void removeMade(std::filesystem::path file) {
    std::filesystem::remove(file);
    if (file.extension() != ".ExportJson") return;
    const std::filesystem::path sheets = file.replace_extension();
    for (int i = 0; std::filesystem::remove(sheets.string() + std::to_string(i) + ".plist"); ++i)
        std::filesystem::remove(sheets.string() + std::to_string(i) + ".png");
}

}  // namespace

void makePictures(const std::vector<PictureOrder>& orders, const AnimationSources& animations,
                  const std::filesystem::path& pack, const std::filesystem::path& cache,
                  const std::string& key) {
    const Recipes before = readCache(cache);
    Recipes now;
    std::vector<const PictureOrder*> due;
    for (const PictureOrder& order : orders) {
        // A new key makes everything due, a new animation key only the animations.
        const std::string& recipe = now[order.file] =
            key + ' ' + (isAnimation(order) ? animations.key() + ' ' : "") + order.recipe;
        const auto known = before.find(order.file);
        if (known == before.end() || known->second != recipe || !std::filesystem::exists(pack / order.file))
            due.push_back(&order);
    }
    for (const auto& [file, recipe] : before)
        if (!now.contains(file)) removeMade(pack / file);
    // With nothing due, every present file was in the cache, so equal counts mean equal sets. If
    // the cache held more, files were removed and it has to be written anew.
    if (due.empty() && before.size() == now.size()) return;

    // A run that is cut short must not pass for a finished one.
    std::filesystem::remove(cache);
    // Equal pictures are drawn and kept once: the others are further names of the same file.
    std::map<std::string, const PictureOrder*> firsts;
    std::vector<std::pair<const PictureOrder*, const PictureOrder*>> copies;
    std::erase_if(due, [&](const PictureOrder* order) {
        std::filesystem::remove(pack / order->file);  // what is written next must not show under another name
        if (isAnimation(*order)) return false;
        // The extension belongs to the comparison because a .jpg and a .png of one recipe differ
        // in content. Only due pictures are compared; one that equals an unchanged picture is
        // still drawn.
        const auto kind = std::filesystem::path(order->file).extension().string();
        const auto [first, isNew] = firsts.emplace(kind + order->recipe, order);
        if (!isNew) copies.emplace_back(first->second, order);
        return !isNew;
    });
    onAllCores(due.size(), [&](size_t i) {
        const PictureOrder& order = *due[i];
        const std::filesystem::path file = pack / order.file;
        if (isAnimation(order)) {
            forOrder(order, [&] { animations.make(order, pack); });
            return;
        }
        const Canvas::Pixels pixels = forOrder(order, [&] { return drawRecipe(order.recipe); }).pixels();
        if (file.extension() == ".jpg")
            saveJpeg(pixels, file);
        else
            savePng(pixels, file);
    });
    // Links need an existing file to point to, so they wait until all drawing is done.
    for (const auto& [first, copy] : copies) {
        std::filesystem::create_directories((pack / copy->file).parent_path());
        std::filesystem::create_hard_link(pack / first->file, pack / copy->file);
    }
    writeCache(cache, now);
    std::printf("%zu of %zu pictures drawn\n", due.size(), orders.size());
}

void makeContactSheet(std::vector<PictureOrder> orders, const std::filesystem::path& file) {
    constexpr double gap = 14, label = 14, largest = 320;
    std::erase_if(orders, isAnimation);
    // Each thread fills only the slot of its own number, which needs no lock and keeps the order
    // of the list.
    std::vector<std::optional<Canvas>> pictures(orders.size());
    onAllCores(orders.size(), [&](size_t i) {
        pictures[i].emplace(forOrder(orders[i], [&] { return drawRecipe(orders[i].recipe); }));
    });

    double area = 0;
    for (const auto& picture : pictures)
        area += (std::min(picture->width(), largest) + gap) *
                (std::min(picture->height(), largest) + gap + label);
    // Estimates a page 1.9 times as wide as high: an area of 1,900,000 gives a width of 1900 and a
    // height near 1000. Gaps at the row ends make the real page somewhat higher.
    const double width = std::max(1000., std::sqrt(area * 1.9));

    struct Place {
        double x, y, scale;
    };
    std::vector<Place> places;
    double x = gap, y = gap, tallest = 0;
    for (const auto& picture : pictures) {
        // Pictures are shrunk but never enlarged: 640 by 320 gets the scale 0.5 and takes 320 by
        // 160, plus 14 for the label. Narrow ones still take 40, to leave room for a name.
        const double scale = std::min({1., largest / picture->width(), largest / picture->height()});
        const double w = std::max(picture->width() * scale, 40.), h = picture->height() * scale + label;
        if (x + w > width - gap) x = gap, y += tallest + gap, tallest = 0;
        places.push_back({x, y, scale});
        x += w + gap;
        tallest = std::max(tallest, h);
    }
    Canvas page(width, y + tallest + gap);
    sheet(page, 0, 0, page.width(), page.height(), 0);
    for (size_t i = 0; i < orders.size(); ++i) {
        const auto [px, py, scale] = places[i];
        page.draw(*pictures[i], px, py, scale);
        const std::string name = std::filesystem::path(orders[i].file).stem().string();
        // A name may reach into the gap but stops 2 short of the next picture. One that is twice
        // as wide as this room is written at 4.5 instead of 9.
        const double room = std::max(pictures[i]->width() * scale, 40.) + gap - 2;
        write(page, name, px, py + pictures[i]->height() * scale + 10,
              std::min(9., 9 * room / textWidth(name, 9)), colours::softInk);
    }
    savePng(page.pixels(), file);
}
