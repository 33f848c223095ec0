/*
 * Downloads a resource archive on a worker thread and has it unpacked into a folder. The
 * constructor starts the worker, which downloads, unpacks, deletes the archive and publishes one
 * final result; meanwhile other threads can poll the atomics for progress. The destructor raises
 * the flag that the transfer and the unpacking look at, and waits for the worker to end.
 */
#include "login/ResourceUpdate.h"

#include <fcntl.h>
#include <unistd.h>

#include "engine/base/Log.h"
#include "engine/net/Curl.h"
#include "login/ResourceArchive.h"

using engine::curl;

namespace {

// Workers of all ResourceUpdate objects that have not finished yet.
std::atomic<int> working = 0;

// Owns one curl handle for one request. A copy would clean up the same handle twice, so there is
// none.
class Transfer {
  public:
    explicit Transfer(const std::string& url) : handle_(curl().easy_init()) {
        engine::setAddress(handle_, url);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_FAILONERROR, 1L);
        set(CURLOPT_CONNECTTIMEOUT, 10L);
    }
    ~Transfer() { curl().easy_cleanup(handle_); }
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    // libcurl expects numbers as long and callbacks as plain function pointers, hence the L on the
    // numbers and the + before the lambda in download().
    template <class Value>
    void set(CURLoption option, Value value) {
        curl().easy_setopt(handle_, option, value);
    }
    CURLcode perform() { return curl().easy_perform(handle_); }
    double announcedSize() const {
        // Stays at -1 when the server names no length, which is passed on as 0.
        curl_off_t size = -1;
        curl().easy_getinfo(handle_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
        return size > 0 ? static_cast<double>(size) : 0;
    }

  private:
    CURL* handle_;
};

size_t append(char* data, size_t size, size_t count, void* target) {
    // If the disk takes only a part, the smaller count makes curl stop with CURLE_WRITE_ERROR,
    // which download() turns into noRoom.
    ssize_t written = write(*static_cast<int*>(target), data, size * count);
    return written < 0 ? CURL_WRITEFUNC_ERROR : static_cast<size_t>(written);
}

}  // namespace

// Asks for the headers alone and blocks the calling thread for up to 3 seconds.
double ResourceUpdate::getFileSize(const std::string& url) {
    if (!curl().usable()) return 0;
    Transfer transfer(url);
    transfer.set(CURLOPT_NOBODY, 1L);
    transfer.set(CURLOPT_TIMEOUT, 3L);
    return transfer.perform() == CURLE_OK ? transfer.announcedSize() : 0;
}

bool ResourceUpdate::isAnyWorking() { return working > 0; }

ResourceUpdate::ResourceUpdate(std::string url, std::string folder, double size)
    : url_(std::move(url)),
      folder_(std::move(folder)),
      archive_(folder_ + "/mered-update-temp-package.zip"),
      size_(size) {
    // Counted before the thread starts, so the worker's own decrement can't come first.
    ++working;
    worker_ = std::thread([this] { downloadAndUncompress(); });
}

ResourceUpdate::~ResourceUpdate() {
    // Without the flag the join would wait for the whole download. With it, it waits until the
    // worker next looks.
    givenUp_ = true;
    worker_.join();
}

void ResourceUpdate::downloadAndUncompress() {
    Result result = download();
    if (result == Result::done) {
        LOG_INFO("start uncompressing");
        result = unpackResources(archive_, folder_, givenUp_);
        LOG_INFO("end uncompressing");
    }
    if (unlink(archive_.c_str()) != 0) {
        LOG_WARNING("can not remove downloaded zip file %s", archive_.c_str());
    }
    // Set after the archive is gone and before the count drops, so whoever sees the end finds both
    // settled.
    result_ = result;
    --working;
}

int ResourceUpdate::percent() const {
    // Read once, so that the tested value is also the divisor. 50 of 200 bytes give 25.
    const double total = total_;
    return total > 0 ? static_cast<int>(downloaded_ / total * 100) : 0;
}

void ResourceUpdate::onProgress(double downloaded, double total) {
    const int before = percent();
    total_ = total;
    downloaded_ = downloaded;
    if (percent() != before) LOG_DEBUG("downloading... %d%%", percent());
}

ResourceUpdate::Result ResourceUpdate::download() {
    if (!curl().usable()) return Result::noConnection;
    int file = open(archive_.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0) {
        LOG_ERROR("can not create file %s", archive_.c_str());
        return Result::noRoom;
    }
    Transfer transfer(url_);
    // A transfer that stands still is over; a slow one may take its time.
    transfer.set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    transfer.set(CURLOPT_LOW_SPEED_TIME, 15L);
    transfer.set(CURLOPT_WRITEFUNCTION, append);
    transfer.set(CURLOPT_WRITEDATA, &file);
    transfer.set(CURLOPT_NOPROGRESS, 0L);
    transfer.set(CURLOPT_XFERINFODATA, this);
    transfer.set(
        CURLOPT_XFERINFOFUNCTION,
        +[](void* self, curl_off_t total, curl_off_t downloaded, curl_off_t, curl_off_t) {
            auto update = static_cast<ResourceUpdate*>(self);
            update->onProgress(static_cast<double>(downloaded), static_cast<double>(total));
            // Ends a transfer that outgrows the announced size even when the server names no
            // length. Returning 1 makes curl abort.
            const bool isTooMuch = update->size_ > 0 && static_cast<double>(downloaded) > update->size_;
            return update->givenUp_ || isTooMuch ? 1 : 0;
        });
    CURLcode result = transfer.perform();
    off_t received = lseek(file, 0, SEEK_END);
    close(file);
    const bool isAnnounced = size_ <= 0 || static_cast<double>(received) == size_;
    // With 1000 bytes announced, 1200 are damaged even though the callback aborted the transfer.
    // 600 are damaged if curl reports success, but count as a lost connection if the line broke.
    if (!isAnnounced && (result == CURLE_OK || static_cast<double>(received) > size_)) {
        LOG_ERROR("the package has %lld bytes, not %.0f", static_cast<long long>(received), size_);
        return Result::damaged;
    }
    if (result == CURLE_OK) {
        LOG_INFO("succeed downloading package %s", url_.c_str());
        return Result::done;
    }
    LOG_ERROR("error when download package: %s", curl().easy_strerror(result));
    return result == CURLE_WRITE_ERROR ? Result::noRoom : Result::noConnection;
}
