#include "engine/net/Curl.h"

namespace engine {

Curl::Curl() : Library("libcurl.so.4", "libcurl4") {
    if (usable()) global_init(CURL_GLOBAL_DEFAULT);
}

const Curl& curl() {
    static const Curl instance;
    return instance;
}

}  // namespace engine
