/*
 * Turns short animation texts into sprite sheets, sprite lists and a data file. The constructor
 * reads a whole folder into memory and folds names and contents into one key. make then expands
 * one text with the words of its order, draws the sprites through drawRecipe, packs each sheet
 * into rows and writes everything side by side. It leaves the stored texts as they are, so one
 * object can serve many orders.
 */
#include "Animations.h"

#include "Catalogue.h"
#include "Words.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <functional>
#include <iterator>
#include <sstream>

namespace {

struct Sprite {
    std::string name;
    Canvas picture;
    int x = 0, y = 0;
};

// Tallest first, in rows.
Canvas arrange(std::vector<Sprite>& sprites) {
    constexpr int gap = 2;
    double area = 0, widest = 0;
    // Pointers, so that sorting leaves the sprites in the order of the text while their x and y
    // are still filled in.
    std::vector<Sprite*> order;
    for (Sprite& sprite : sprites) {
        area += (sprite.picture.width() + gap) * (sprite.picture.height() + gap);
        widest = std::max(widest, sprite.picture.width());
        order.push_back(&sprite);
    }
    std::stable_sort(order.begin(), order.end(),
                     [](Sprite* a, Sprite* b) { return a->picture.height() > b->picture.height(); });
    // Four sprites of 30 by 30 count 32 * 32 each, 4096 together; the root of 4096 * 1.2 is 70,
    // plus the gap 72. Two fit in a row, and the sheet becomes 72 by 62. The widest sprite sets
    // the lower limit.
    const int width = int(std::max(widest, std::sqrt(area * 1.2))) + gap;
    int x = 0, y = 0, row = 0;
    for (Sprite* sprite : order) {
        if (x > 0 && x + sprite->picture.width() > width) x = 0, y += row + gap, row = 0;
        sprite->x = x, sprite->y = y;
        x += int(sprite->picture.width()) + gap;
        row = std::max(row, int(sprite->picture.height()));
    }
    Canvas sheet(width, y + row);
    for (const Sprite& sprite : sprites) sheet.draw(sprite.picture, sprite.x, sprite.y);
    return sheet;
}

void writeSheet(std::vector<Sprite>& sprites, const std::filesystem::path& list) {
    const auto picture = std::filesystem::path(list).replace_extension(".png");
    // Has to come before the list is written, because arrange sets the positions that the list
    // contains.
    savePng(arrange(sprites).pixels(), picture);
    std::ofstream out(list);
    out << "{\"picture\": \"" << picture.filename().string() << "\", \"sprites\": {";
    const char* comma = "";
    for (const Sprite& sprite : sprites) {
        out << comma << "\n  \"" << sprite.name << "\": [" << sprite.x << ", " << sprite.y << ", "
            << sprite.picture.width() << ", " << sprite.picture.height() << "]";
        comma = ",";
    }
    out << "\n}}\n";
}

}  // namespace

AnimationSources::AnimationSources(const std::filesystem::path& folder) {
    size_t hash = 0;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        std::ifstream in(entry.path());
        std::string& text = texts_[entry.path().stem().string()];
        text.assign(std::istreambuf_iterator<char>(in), {});
        // The folder is walked in no particular order; xor gives the same key whatever the order.
        hash ^= std::hash<std::string>()(entry.path().stem().string() + text);
    }
    key_ = std::to_string(hash);
}

void AnimationSources::make(const PictureOrder& order, const std::filesystem::path& pack) const {
    const std::filesystem::path file = pack / order.file;
    const std::string name = file.stem().string();
    Words words(order.recipe);
    // Value 0 is the name of the text itself, the order's further words follow from 1. Included
    // texts see the same values.
    std::vector<std::string> values{words.word("animation text")};
    while (!words.empty()) values.push_back(words.word("word"));

    std::vector<std::vector<Sprite>> sheets(1);
    std::string data;
    std::function<void(const std::string&)> read = [&](const std::string& source) {
        const auto text = texts_.find(source);
        if (text == texts_.end()) throw std::runtime_error("no animation text " + source);
        std::istringstream in(text->second);
        for (std::string line; std::getline(in, line);) {
            for (size_t at = 0; (at = line.find('$', at)) != std::string::npos;) {
                // A single character is the index, so $12 is value 1 followed by a 2. An index
                // without a value leaves nothing behind.
                const size_t index = size_t(line[at + 1] - '0');
                const std::string value = index < values.size() ? values[index] : "";
                line.replace(at, 2, value);
                // Steps over what was put in, so a $ inside a value is not expanded again.
                at += value.size();
            }
            Words parts(line);
            if (parts.empty() || line.front() == '#') continue;
            const std::string first = parts.word("word");
            if (first == "sprite") {
                const std::string sprite = parts.word("sprite");
                sheets.back().push_back({sprite, drawRecipe(parts.rest())});
            } else if (first == "sheet") {
                sheets.emplace_back();
            } else if (first == "include") {
                // Read on the spot: included sprites join the current sheet, and included data
                // lands where the include stands.
                read(parts.word("animation text"));
            } else {
                // Copied as it is into the braces of the data file, so these lines must continue
                // its JSON.
                data += line + '\n';
            }
        }
    };
    read(values.front());

    std::filesystem::create_directories(file.parent_path());
    std::string lists;
    for (size_t i = 0; i < sheets.size(); ++i) {
        // An order for walk.json gives walk0.plist with walk0.png, then walk1.plist and so on.
        const std::string list = name + std::to_string(i) + ".plist";
        writeSheet(sheets[i], file.parent_path() / list);
        lists += (i ? ", \"" : "\"") + list + '"';
    }
    std::ofstream out(file);
    out << "{\"name\": \"" << name << "\", \"lists\": [" << lists << "], \"rate\": 24,\n" << data << "}\n";
}
