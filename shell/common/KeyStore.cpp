#include "KeyStore.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdio>

namespace {

// Exactly one key, no more and no less.
bool readWhole(const std::string& path, unsigned char (&key)[32]) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    unsigned char more;
    const bool whole = read(file, key, sizeof key) == sizeof key && read(file, &more, 1) == 0;
    // Earlier versions let others read it.
    fchmod(file, 0600);
    close(file);
    return whole;
}

bool makeNew(const std::string& path, unsigned char (&key)[32]) {
    const int random = open("/dev/urandom", O_RDONLY | O_CLOEXEC);
    if (random < 0) return false;
    bool made = read(random, key, sizeof key) == sizeof key;
    close(random);
    // Beside its place first: a crash leaves no half key there.
    const std::string fresh = path + ".new";
    unlink(fresh.c_str());
    const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0) return false;
    made = made && write(file, key, sizeof key) == sizeof key && fsync(file) == 0;
    close(file);
    return made && std::rename(fresh.c_str(), path.c_str()) == 0;
}

}  // namespace

bool readKey(const std::string& folder, unsigned char (&key)[32]) {
    const std::string path = folder + "/device.key";
    if (readWhole(path, key)) return true;
    // Another user's key stays: without it all that was encrypted is lost.
    if (access(path.c_str(), F_OK) == 0 && access(path.c_str(), R_OK) != 0) return false;
    return makeNew(path, key);
}
