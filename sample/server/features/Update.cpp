// The resource server: the version of the resources, their archive, and the notices before the login.
#include <minizip/zip.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>

#include "engine/files/Files.h"
#include "Feature.h"
#include "Web.h"

using server::Page;
using server::Query;

namespace {

struct Entry {
    std::string name, content;
};

std::string version = "1.0.9";
std::vector<Entry> entries;
std::string wholeArchive;  // served as it stands when there is one

// Builds the archive anew for each request, so entries added since the last one are in it. It goes
// through a temporary file because zipOpen writes to a path.
std::string packed() {
    char path[] = "/tmp/practice-update-XXXXXX";
    // mkstemp replaces the X characters in path and creates the file. Only the name is needed, so
    // the descriptor is closed at once.
    int file = mkstemp(path);
    if (file < 0) throw std::runtime_error("no temporary file");
    close(file);
    zipFile archive = zipOpen(path, APPEND_STATUS_CREATE);
    for (const Entry& entry : entries) {
        // Entries go in by the order in which they were added. A name that ends with a slash and
        // has no content makes a folder.
        zipOpenNewFileInZip(archive, entry.name.c_str(), nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                            Z_DEFAULT_COMPRESSION);
        zipWriteInFileInZip(archive, entry.content.data(), static_cast<unsigned>(entry.content.size()));
        zipCloseFileInZip(archive);
    }
    // Closing writes the directory at the end of the archive, without which it can't be opened, so
    // the file must be read after this and not before.
    zipClose(archive, nullptr);
    std::string bytes = engine::files::readFile(path).value_or("");
    unlink(path);
    return bytes;
}

// The function reads the variable at each request, so a new version given by the order below is
// served from the next request on.
const Page versionText{"/resource/Halvik/SERVERA/version", [](Query&) { return version; }};
// A ready archive hides the entries without removing them. An empty one counts as none.
const Page archivePage{"/resource/Halvik/SERVERA/package.zip",
                       [](Query&) { return wholeArchive.empty() ? packed() : wholeArchive; }};
// When the file can't be read, the page is empty.
const Page notices{"/resource/Halvik/SERVERA/table102.xml",
                   [](Query&) { return engine::files::read("xmls/tables/table187.xml").value_or(""); }};

const Order versionOrder{"version", "TEXT: what the resource server offers, as in 1.0.9#7",
                         [](std::istream& in) -> std::string {
                             version = server::rest(in);
                             return "ok";
                         }};
const Order archiveOrder{
    "archive",
    "clear | entry NAME [TEXT] | file PATH: empties the archive of resources, adds an entry (a "
    "folder ends with /), or takes a ready archive",
    [](std::istream& in) -> std::string {
        std::string what = server::word(in);
        if (what == "clear") {
            entries.clear();
            // Both must go: with a ready archive left behind, entries added afterwards would never
            // be served.
            wholeArchive.clear();
        } else if (what == "entry") {
            std::string name = server::word(in);
            // Names aren't compared, so adding the same name twice puts two entries into the
            // archive.
            entries.push_back({name, server::rest(in)});
        } else if (what == "file") {
            auto bytes = engine::files::readFile(server::rest(in));
            // Thrown before the assignment, so a wrong path leaves the former archive in service.
            if (!bytes) throw std::runtime_error("it can't be read");
            wholeArchive = *bytes;
        } else {
            throw std::runtime_error("what is " + what + "?");
        }
        return "ok";
    }};

}  // namespace
