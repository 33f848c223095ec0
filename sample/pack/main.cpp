/*
 * Builds a resource pack from a folder of sources, as a command line tool. The order of the steps
 * matters: tables are written first because the picture lists are read with them, and the font is
 * loaded before pictures are drawn. Sounds are made on a thread of their own while the pictures
 * are drawn, and the two meet again before the exit code is chosen. An exception from a step ends
 * as one line on stderr and exit code 1; missing arguments give 2.
 */
#include "drawing/Font.h"
#include "Pictures.h"
#include "Sounds.h"
#include "Tables.h"

#include <cstdio>
#include <cstring>
#include <exception>
#include <fstream>
#include <functional>
#include <future>
#include <iterator>

namespace {

constexpr const char* usage =
    "packer SOURCES PACK --font FILE [--cache FILE] [--code FILE]\n"
    "    makes the resource pack in the folder PACK from the texts in the folder SOURCES;\n"
    "    pictures are drawn anew when their recipe or the file given by --code has changed\n"
    "    --sheet FILE.png [--only TEXT] also draws all pictures, or those with TEXT in their names, on one "
    "sheet\n";

std::string fingerprint(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    const std::string bytes((std::istreambuf_iterator<char>(in)), {});
    return std::to_string(std::hash<std::string>()(bytes));
}

void copyIfNewer(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::filesystem::create_directories(to.parent_path());
    // update_existing replaces a file only when the source is newer, and a file that isn't there
    // yet is copied anyway. A failure throws, which ends the run in main.
    std::filesystem::copy_file(from, to, std::filesystem::copy_options::update_existing);
}

}  // namespace

int main(int count, char** values) {
    std::filesystem::path sources, pack, font, sheet, code, cache, only;
    for (int i = 1; i < count; ++i) {
        const std::string word = values[i];
        std::filesystem::path* option = word == "--font"    ? &font
                                        : word == "--sheet" ? &sheet
                                        : word == "--code"  ? &code
                                        : word == "--cache" ? &cache
                                        : word == "--only"  ? &only
                                                            : nullptr;
        if (option && i + 1 < count)
            *option = values[++i];
        else
            (sources.empty() ? sources : pack) = word;
    }
    if (sources.empty() || font.empty() || pack.empty()) {
        std::fputs(usage, stderr);
        return 2;
    }
    try {
        const std::filesystem::path tables = pack / "xmls/tables";
        // Faulty tables leave the last good ones in place; all else is made from those.
        const bool tablesAreGood = writeTables(sources / "tables", sources / "commands.txt", tables);
        loadFont(font.c_str());
        copyIfNewer(font, pack / "fonts/game.ttc");
        copyIfNewer(sources / "textConfig.plist", pack / "textConfig.plist");
        auto [pictures, faults] = readPictureLists(sources / "pictures", tables);
        for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
        // sources and pack live outside the try block, and the future waits for its thread when
        // destroyed, so the captured references stay valid even if makePictures throws.
        auto sounds =
            std::async(std::launch::async, [&] { makeSounds(sources / "sounds", pack, values[0]); });
        makePictures(pictures, AnimationSources(sources / "animations"), pack,
                     cache.empty() ? pack / "pictures.cache" : cache, code.empty() ? "" : fingerprint(code));
        // This also throws again, on the main thread, what makeSounds threw on its own.
        sounds.get();
        if (sheet.empty()) return tablesAreGood && faults.empty() ? 0 : 1;
        // An empty --only is found in every name, so nothing is dropped. Coming after
        // makePictures, this narrows the sheet and not the pack.
        std::erase_if(pictures,
                      [&](const PictureOrder& order) { return order.file.find(only) == std::string::npos; });
        makeContactSheet(pictures, sheet);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "packer: %s\n", error.what());
        return 1;
    }
    return 0;
}
