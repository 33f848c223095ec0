/*
 * Unpacks a downloaded zip into a resource folder so that a bad archive is found out before an old
 * file is replaced. An Unpacking object serves one call: it checks all entries and adds up their
 * sizes, asks for room, writes the entries to a sibling folder and then renames them into the
 * target. A step that does not return done ends the sequence. The caller's flag is read between
 * entries, blocks and syncs, and stops the work with Result::working.
 */
#include "login/ResourceArchive.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <unzip.h>

#include <array>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace fs = std::filesystem;
using Result = ResourceUpdate::Result;

namespace {

constexpr size_t longestName = 512;
constexpr double keptFree = 32'000'000;  // bytes, for what the game saves and the device needs

// Joining an absolute name to a folder would replace the folder, and ".." would climb out of it.
// Whole parts are compared, so "a..b" passes, while "a/../b" is refused although it would end
// inside.
bool staysInside(std::string_view name) {
    if (name.empty() || name.front() == '/' || name.find('\\') != name.npos) return false;
    if (name.size() > 1 && name[1] == ':') return false;
    for (const fs::path& part : fs::path(name)) {
        if (part == "..") return false;
    }
    return true;
}

// Links and devices bring their kind in the upper half of the attributes.
bool isFileOrFolder(const unz_file_info64& info) {
    // For example 0x81A40000 gives 0x81A4, and the mask leaves 0x8000, a regular file. Archives
    // made without Unix attributes have 0 here, so that must pass too.
    auto kind = (info.external_fa >> 16) & S_IFMT;
    return kind == 0 || kind == S_IFREG || kind == S_IFDIR;
}

// A disk that fills up takes a part first.
bool writeAll(int file, const char* data, size_t left) {
    // Of 100 bytes with 60 taken, the loop goes on with the other 40. When the disk is full that
    // next call fails and leaves its reason in errno for notWritten().
    while (left > 0) {
        ssize_t count = ::write(file, data, left);
        if (count <= 0) return false;
        data += count;
        left -= static_cast<size_t>(count);
    }
    return true;
}

// Good for a single run(), as size_ only grows. It keeps a reference to the flag, which must
// outlive it.
class Unpacking {
  public:
    Unpacking(const std::string& archive, const std::string& folder, const std::atomic<bool>& givenUp)
        : archive_(archive),
          zip_(unzOpen64(archive.c_str())),
          target_(folder),
          beside_(folder + ".new"),
          givenUp_(givenUp) {}
    ~Unpacking() {
        if (zip_) unzClose(zip_);
        std::error_code ignored;
        // After a good run only emptied folders are left here, after a failed one everything
        // written so far. The error_code form matters, since an exception leaving a destructor
        // would end the program.
        fs::remove_all(beside_, ignored);
    }

    Result run() {
        if (!zip_) return damaged("can not open downloaded zip file", archive_);
        std::error_code ignored;
        // Files left by a run that was killed would make the exclusive open in write() fail, and a
        // good archive would count as damaged.
        fs::remove_all(beside_, ignored);
        // The sum in size_ is complete only after this pass, so hasRoom() can't come earlier.
        Result result = forEachEntry(&Unpacking::check);
        if (result == Result::done) result = hasRoom();
        if (result == Result::done) result = forEachEntry(&Unpacking::write);
        return result == Result::done ? moveIntoPlace() : result;
    }

  private:
    struct Entry {
        std::string name;
        unz_file_info64 info;
        bool isFolder() const { return name.ends_with('/'); }
    };

    static Result damaged(const char* what, const std::string& name) {
        LOG_ERROR("%s %s", what, name.c_str());
        return Result::damaged;
    }
    // Call it right after the failing call, because it reads errno. The value is copied first, as
    // logging may change it.
    static Result notWritten(const char* what, const fs::path& path) {
        const int error = errno;
        LOG_ERROR("%s %s: %s", what, path.c_str(), std::strerror(error));
        // An archive that brings a name twice, as two files or as a file and a folder.
        const bool standsInItsWay = error == EEXIST || error == ENOTDIR || error == EISDIR;
        return standsInItsWay ? Result::damaged : Result::noRoom;
    }

    Result forEachEntry(Result (Unpacking::*step)(const Entry&)) {
        int next = unzGoToFirstFile(zip_);
        for (; next == UNZ_OK; next = unzGoToNextFile(zip_)) {
            if (givenUp_) return Result::working;
            // One byte longer than the size passed on and filled with zeros, so a name that takes
            // all 512 bytes still ends with a zero.
            std::array<char, longestName + 1> name{};
            Entry entry;
            if (unzGetCurrentFileInfo64(zip_, &entry.info, name.data(), longestName, nullptr, 0, nullptr,
                                        0) != UNZ_OK) {
                return damaged("can not read file info", "");
            }
            entry.name = name.data();
            // Catches a name that was cut, 600 bytes announced against 512 kept, and one with a
            // zero byte inside. Otherwise the checks would judge another name than the archive
            // holds.
            if (entry.name.size() != entry.info.size_filename) return damaged("bad name", entry.name);
            Result result = (this->*step)(entry);
            if (result != Result::done) return result;
        }
        return next == UNZ_END_OF_LIST_OF_FILE ? Result::done : damaged("can not read next file", "");
    }

    Result check(const Entry& entry) {
        if (!staysInside(entry.name)) return damaged("a name that leaves the folder:", entry.name);
        if (!isFileOrFolder(entry.info)) return damaged("no file and no folder:", entry.name);
        // What stands there from an earlier update must be of the same kind.
        std::error_code ignored;
        // A path where nothing stands yet fits. An entry "img" is refused where a folder img
        // stands, because a rename can't put a file over a folder.
        fs::file_status old = fs::status(target_ / entry.name, ignored);
        bool fits = !fs::exists(old) || fs::is_directory(old) == entry.isFolder();
        size_ += static_cast<double>(entry.info.uncompressed_size);
        return fits ? Result::done : damaged("can not replace", entry.name);
    }

    // Asked before the first byte is written, so that an absurd archive does not fill the device first.
    Result hasRoom() const {
        std::error_code error;
        const fs::space_info room = fs::space(target_.parent_path(), error);
        // When the free space can't be found out the work goes on, and a real shortage shows up
        // while writing. Files of 50,000,000 bytes in total need 82,000,000 available.
        if (error || size_ + keptFree <= static_cast<double>(room.available)) return Result::done;
        LOG_ERROR("the package needs %.0f bytes, more than can be spared", size_);
        return Result::noRoom;
    }

    Result write(const Entry& entry) {
        fs::path path = beside_ / entry.name;
        std::error_code error;
        // An archive need not list a folder before its files, or at all, so the parent is made for
        // each file. One that exists already is no error.
        fs::create_directories(entry.isFolder() ? path : path.parent_path(), error);
        if (error) {
            errno = error.value();
            return notWritten("can not create directory", path);
        }
        if (entry.isFolder()) return Result::done;
        if (unzOpenCurrentFile(zip_) != UNZ_OK) return damaged("can not open file", entry.name);
        // O_EXCL lets a name that comes a second time fail with EEXIST instead of overwriting the
        // first file.
        int file = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
        Result result =
            file < 0 ? notWritten("can not open destination file", path) : copy(entry, file, path);
        if (file >= 0) close(file);
        // Tells whether the content has its checksum.
        if (unzCloseCurrentFile(zip_) != UNZ_OK && result == Result::done) {
            return damaged("wrong content in", entry.name);
        }
        return result;
    }

    Result copy(const Entry& entry, int file, const fs::path& path) {
        std::array<char, 65536> block;
        ZPOS64_T written = 0;
        while (true) {
            if (givenUp_) return Result::working;
            int count = unzReadCurrentFile(zip_, block.data(), block.size());
            if (count < 0) {
                LOG_ERROR("can not read zip file %s, error code is %d", entry.name.c_str(), count);
                return Result::damaged;
            }
            if (count == 0) break;
            if (!writeAll(file, block.data(), static_cast<size_t>(count)))
                return notWritten("can not write", path);
            written += static_cast<ZPOS64_T>(count);
            // Stops an entry that unpacks to more than hasRoom() has counted, at most one block
            // too late. The comparison below then refuses it.
            if (written > entry.info.uncompressed_size) break;
        }
        if (written != entry.info.uncompressed_size) return damaged("wrong size of", entry.name);
        return Result::done;
    }

    // The contents are synced while the old files still stand, and only then renamed over them.
    // The folders come last, since they are what records the renames.
    Result moveIntoPlace() {
        std::vector<fs::path> files, folders = {target_};
        std::error_code error;
        // First whatever may still fail.
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(beside_, error)) {
            if (!entry.is_directory()) {
                files.push_back(entry.path());
                continue;
            }
            // The iterator gives a folder before what is in it, so parents exist before their
            // children are made.
            folders.push_back(inTarget(entry.path()));
            if (!engine::files::createFolder(folders.back())) return Result::noRoom;
        }
        if (Result result = sync(files); result != Result::done) return result;
        for (const fs::path& file : files) {
            fs::rename(file, inTarget(file), error);
            if (error) return damaged("can not replace", inTarget(file));
        }
        return sync(folders);
    }

    // With the target "/d/res", "/d/res.new/a/b.png" becomes "/d/res/a/b.png".
    fs::path inTarget(const fs::path& path) const { return target_ / path.lexically_relative(beside_); }

    // Until the device keeps them, also without power. Waiting for several at a time takes hardly longer than
    // for one.
    Result sync(const std::vector<fs::path>& paths) const {
        std::atomic<size_t> next = 0;
        std::atomic<bool> failed = false;
        auto work = [&] {
            // The shared counter hands each index to one thread only. With 3 paths, a thread that
            // draws 3 or more ends at once.
            for (size_t i = next++; i < paths.size() && !givenUp_ && !failed; i = next++) {
                int file = open(paths[i].c_str(), O_RDONLY | O_CLOEXEC);
                // Some file systems know no sync of folders.
                if (file < 0 || (fsync(file) != 0 && errno != EINVAL)) {
                    failed = true;
                    notWritten("can not write", paths[i]);
                }
                if (file >= 0) close(file);
            }
        };
        std::array<std::thread, 8> waiting;
        for (std::thread& thread : waiting) thread = std::thread(work);
        // All must be joined before the return, as they work on this method's local variables.
        for (std::thread& thread : waiting) thread.join();
        if (failed) return Result::noRoom;
        return givenUp_ ? Result::working : Result::done;
    }

    std::string archive_;
    unzFile zip_;
    fs::path target_, beside_;
    const std::atomic<bool>& givenUp_;
    double size_ = 0;  // of all files; whole numbers might wrap to a small one
};

}  // namespace

Result unpackResources(const std::string& archive, const std::string& folder,
                       const std::atomic<bool>& givenUp) {
    return Unpacking(archive, folder, givenUp).run();
}
