#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Passwords and the like are stored only encrypted, with a key that lives in the platform's key store.
namespace engine {

// Where the key comes from: any text, the same on every run. Asked once, when it is first needed.
void setSecretKeySource(std::function<std::string()> source);

// A printable text for the settings, different each time; "" for "" and when there is no key.
std::string encryptSecret(std::string_view secret);

// Whether the text comes from encryptSecret, on whatever device.
bool isEncrypted(std::string_view stored);
// Nothing when the text was not encrypted with this device's key, or was changed since.
std::optional<std::string> decryptSecret(std::string_view stored);

}  // namespace engine
