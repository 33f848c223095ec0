/*
 * Loads libcurl once for the whole program and sets a transfer's address so that plain http works
 * towards this machine only.
 */
#include "engine/net/Curl.h"

#include "engine/base/Log.h"

namespace engine {
namespace {

bool isLoopback(const std::string& url) {
    std::string host;
    CURLU* parts = curl().url();
    char* text = nullptr;
    if (curl().url_set(parts, CURLUPART_URL, url.c_str(), 0) == CURLUE_OK &&
        curl().url_get(parts, CURLUPART_HOST, &text, 0) == CURLUE_OK) {
        host = text;
    }
    curl().free(text);
    curl().url_cleanup(parts);
    // A name that merely begins with 127. also holds letters and fails here; without this test it
    // would pass for a local address.
    const bool isNumber = host.find_first_not_of("0123456789.") == host.npos;
    return host == "localhost" || host == "[::1]" || (isNumber && host.starts_with("127."));
}

}  // namespace

Curl::Curl() : Library("libcurl.so.4", "libcurl4") {
    if (usable()) global_init(CURL_GLOBAL_DEFAULT);
}

const Curl& curl() {
    static const Curl instance;
    return instance;
}

void setAddress(CURL* handle, const std::string& url) {
    const bool isOwn = isLoopback(url);
    curl().easy_setopt(handle, CURLOPT_URL, url.c_str());
    // This setting does the refusing: a plain http address elsewhere is only logged below, and the
    // transfer then fails by its protocol.
    curl().easy_setopt(handle, CURLOPT_PROTOCOLS_STR, isOwn ? "http,https" : "https");
    // An empty proxy also overrides one named in the environment.
    if (isOwn) curl().easy_setopt(handle, CURLOPT_PROXY, "");
    if (isOwn || url.starts_with("https:")) return;
    // What follows the question mark may be secret.
    LOG_ERROR("%s is refused: only https:// keeps others from reading along",
              url.substr(0, url.find('?')).c_str());
}

}  // namespace engine
