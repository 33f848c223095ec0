#include "drawing/Font.h"
#include "Pictures.h"

#include <cstdio>
#include <cstring>
#include <exception>
#include <fstream>
#include <functional>
#include <iterator>

namespace {

constexpr const char* usage =
    "packer SOURCES PACK --font FILE [--cache FILE] [--code FILE]\n"
    "    makes the resource pack in the folder PACK from the texts in the folder SOURCES;\n"
    "    pictures are drawn anew when their recipe or the file given by --code has changed\n"
    "packer SOURCES --font FILE --sheet FILE.png\n"
    "    draws all pictures on one sheet\n";

std::string fingerprint(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    const std::string bytes((std::istreambuf_iterator<char>(in)), {});
    return std::to_string(std::hash<std::string>()(bytes));
}

void copyIfNewer(const std::filesystem::path& from, const std::filesystem::path& to) {
    std::filesystem::create_directories(to.parent_path());
    std::filesystem::copy_file(from, to, std::filesystem::copy_options::update_existing);
}

}  // namespace

int main(int count, char** values) {
    std::filesystem::path sources, pack, font, sheet, code, cache;
    for (int i = 1; i < count; ++i) {
        const std::string word = values[i];
        std::filesystem::path* option = word == "--font"    ? &font
                                        : word == "--sheet" ? &sheet
                                        : word == "--code"  ? &code
                                        : word == "--cache" ? &cache
                                                            : nullptr;
        if (option && i + 1 < count)
            *option = values[++i];
        else
            (sources.empty() ? sources : pack) = word;
    }
    if (sources.empty() || font.empty() || (pack.empty() && sheet.empty())) {
        std::fputs(usage, stderr);
        return 2;
    }
    try {
        loadFont(font.c_str());
        const auto pictures = readPictureLists(sources / "pictures");
        if (!sheet.empty()) makeContactSheet(pictures, sheet);
        if (pack.empty()) return 0;
        copyIfNewer(font, pack / "fonts/game.ttc");
        makePictures(pictures, pack, cache.empty() ? pack / "pictures.cache" : cache,
                     code.empty() ? "" : fingerprint(code));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "packer: %s\n", error.what());
        return 1;
    }
    return 0;
}
