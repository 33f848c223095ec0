/*
 * Opens a shared library and looks up its functions; the first failure logs the package to install
 * and clears the handle, after which every lookup gives null.
 */
#include "engine/base/Library.h"

#include <dlfcn.h>

#include "engine/base/Log.h"

namespace engine {

Library::Library(const char* file, const char* package)
    : package_(package), handle_(dlopen(file, RTLD_LAZY | RTLD_LOCAL)) {
    if (!handle_) fail();
}

void* Library::find(const char* function) {
    if (!handle_) return nullptr;
    void* found = dlsym(handle_, function);
    if (!found) fail();
    return found;
}

void Library::fail() {
    LOG_ERROR("%s; install the package %s", dlerror(), package_);
    handle_ = nullptr;
}

}  // namespace engine
