/*
 * Encrypts texts for storage with AES-256-GCM and reads them back. The key is the SHA-256 digest
 * of what the key source returns, fetched when first needed and then kept. A stored value is the
 * prefix and the Base64 form of nonce, encrypted text and tag, so decryption needs nothing else
 * but the key. The source has to be set first: without a key, encryption gives an empty string.
 */
#include "engine/settings/Secrets.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>

#include "engine/base/Log.h"

namespace engine {
namespace {

// The length GCM takes by default, which is why neither direction sets one.
constexpr size_t nonceLength = 12;
constexpr size_t tagLength = 16;
constexpr std::string_view prefix = "v1:";

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

struct KeyStore {
    std::function<std::string()> source;
    std::string key;  // 32 bytes, or none yet
};

KeyStore& keyStore() {
    static KeyStore instance;
    return instance;
}

// A failure is not kept: the key stays empty, and the next call asks the source again.
const std::string& key() {
    KeyStore& store = keyStore();
    if (!store.key.empty()) return store.key;
    std::string given = store.source ? store.source() : "";
    if (given.empty()) {
        LOG_WARNING("no key store: secrets are not remembered");
        return store.key;
    }
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    // The digest has the 32 bytes AES-256 needs, whatever the length of the given text.
    if (EVP_Digest(given.data(), given.size(), digest, &length, EVP_sha256(), nullptr) == 1) {
        store.key.assign(reinterpret_cast<char*>(digest), length);
    }
    return store.key;
}

unsigned char* bytes(std::string& text, size_t at = 0) {
    return reinterpret_cast<unsigned char*>(text.data() + at);
}

const unsigned char* bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

std::string toBase64(std::string_view text) {
    // EVP_EncodeBlock adds a zero byte, hence the 1: 29 bytes become 40 characters in 41 places,
    // and the resize cuts the zero off.
    std::string encoded((text.size() + 2) / 3 * 4 + 1, '\0');
    int length = EVP_EncodeBlock(bytes(encoded), bytes(text), static_cast<int>(text.size()));
    encoded.resize(static_cast<size_t>(length));
    return encoded;
}

std::optional<std::string> fromBase64(std::string_view text) {
    std::string decoded(text.size() / 4 * 3 + 3, '\0');
    int length = EVP_DecodeBlock(bytes(decoded), bytes(text), static_cast<int>(text.size()));
    if (length < 0) return {};
    // The decoder counts padding as zero bytes: 40 characters with one padding sign give 30 bytes,
    // of which 29 are real.
    size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    if (static_cast<size_t>(length) < padding) return {};
    decoded.resize(static_cast<size_t>(length) - padding);
    return decoded;
}

}  // namespace

// Drops the key in use as well; what was encrypted under a different key no longer decrypts.
void setSecretKeySource(std::function<std::string()> source) { keyStore() = {std::move(source), ""}; }

std::string encryptSecret(std::string_view secret) {
    if (secret.empty() || key().empty()) return "";
    // Nonce, encrypted text, tag.
    std::string sealed(nonceLength + secret.size() + tagLength, '\0');
    unsigned char* text = bytes(sealed, nonceLength);
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int length = 0;
    // The nonce is drawn anew for each call, as GCM must not meet one twice under the same key.
    // The tag can be fetched only after the final step. GCM does not pad, so the encrypted text is
    // as long as the secret.
    bool done =
        context && RAND_bytes(bytes(sealed), nonceLength) == 1 &&
        EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytes(key()), bytes(sealed)) == 1 &&
        EVP_EncryptUpdate(context.get(), text, &length, bytes(secret), static_cast<int>(secret.size())) ==
            1 &&
        EVP_EncryptFinal_ex(context.get(), text + length, &length) == 1 &&
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, tagLength, text + secret.size()) == 1;
    if (!done) {
        LOG_ERROR("a secret can't be encrypted");
        return "";
    }
    return std::string(prefix) + toBase64(sealed);
}

bool isEncrypted(std::string_view stored) { return stored.starts_with(prefix); }

// Empty stands for an empty secret; none means no prefix, no key, damaged Base64, too few bytes or
// a tag that does not match.
std::optional<std::string> decryptSecret(std::string_view stored) {
    if (stored.empty()) return "";
    if (!stored.starts_with(prefix) || key().empty()) return {};
    std::optional<std::string> sealed = fromBase64(stored.substr(prefix.size()));
    // With fewer than 28 bytes the subtraction below would wrap around.
    if (!sealed || sealed->size() < nonceLength + tagLength) return {};
    std::string secret(sealed->size() - nonceLength - tagLength, '\0');
    unsigned char* text = bytes(*sealed, nonceLength);
    Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    int length = 0;
    // The text is written before the final step compares the tag, so it may be handed out only
    // when that step succeeds.
    bool done =
        context &&
        EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytes(key()), bytes(*sealed)) == 1 &&
        EVP_DecryptUpdate(context.get(), bytes(secret), &length, text, static_cast<int>(secret.size())) ==
            1 &&
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, tagLength, text + secret.size()) == 1 &&
        EVP_DecryptFinal_ex(context.get(), bytes(secret) + length, &length) == 1;
    if (!done) return {};
    return secret;
}

}  // namespace engine
