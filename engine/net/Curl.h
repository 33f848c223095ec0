#pragma once
#include <curl/curl.h>

#include <string>

#include "engine/base/Library.h"

namespace engine {

struct Curl : Library {
    Curl();
    ENGINE_LIBRARY_FUNCTION(curl_, global_init);
    ENGINE_LIBRARY_FUNCTION(curl_, easy_init);
    ENGINE_LIBRARY_FUNCTION(curl_, easy_setopt);
    ENGINE_LIBRARY_FUNCTION(curl_, easy_perform);
    ENGINE_LIBRARY_FUNCTION(curl_, easy_getinfo);
    ENGINE_LIBRARY_FUNCTION(curl_, easy_strerror);
    ENGINE_LIBRARY_FUNCTION(curl_, easy_cleanup);
    ENGINE_LIBRARY_FUNCTION(curl_, multi_init);
    ENGINE_LIBRARY_FUNCTION(curl_, multi_add_handle);
    ENGINE_LIBRARY_FUNCTION(curl_, multi_remove_handle);
    ENGINE_LIBRARY_FUNCTION(curl_, multi_perform);
    ENGINE_LIBRARY_FUNCTION(curl_, multi_info_read);
    ENGINE_LIBRARY_FUNCTION(curl_, multi_poll);
    ENGINE_LIBRARY_FUNCTION(curl_, multi_wakeup);
    ENGINE_LIBRARY_FUNCTION(curl_, multi_cleanup);
    ENGINE_LIBRARY_FUNCTION(curl_, url);
    ENGINE_LIBRARY_FUNCTION(curl_, url_set);
    ENGINE_LIBRARY_FUNCTION(curl_, url_get);
    ENGINE_LIBRARY_FUNCTION(curl_, url_cleanup);
    ENGINE_LIBRARY_FUNCTION(curl_, free);
};

// Loaded and started by the first call, on whichever thread that is; it takes a while.
const Curl& curl();

// Where a transfer goes. Passwords and updates travel encrypted: only this machine's own servers, which no
// proxy can reach, may do without https.
void setAddress(CURL* handle, const std::string& url);

}  // namespace engine
