#pragma once

/* What the shell around the library offers. Every function may be missing; all are called on the main
 * thread. Texts are UTF-8 and valid during the call only. */
#ifdef __cplusplus
extern "C" {
#endif

typedef struct GamePlatform {
    void* context;
    /* The login of the phone's channel; answered later by gameLoginResult. */
    void (*login)(void* context);
    void (*pay)(void* context, int kind, const char* order);
    void (*commitGameData)(void* context, const char* roleName, int roleId, int roleLevel,
                           const char* accountId, const char* zoneName, int zoneId);
    /* Fills the 32 bytes of a key that only this device's user can read; 0 when there is none. */
    int (*keyStoreKey)(void* context, unsigned char* key);
    /* The field being typed into, in pixels of the surface, y down. Kinds: 0 text, without corrections; 1 a
     * password, which no input method may learn; 2 a number. The return key says "go". */
    void (*openKeyboard)(void* context, int kind, int x, int y, int width, int height);
    void (*closeKeyboard)(void* context);
    /* Leave after this frame. */
    void (*endApplication)(void* context);
} GamePlatform;

#ifdef __cplusplus
}

#include <string>
#include <string_view>

namespace engine::platform {

void set(const GamePlatform& platform);
const GamePlatform& get();

// Values that the shell gives at the start (addresses of servers, for example); they are not stored.
void setOption(std::string_view name, std::string_view value);
std::string option(std::string_view name, std::string_view otherwise = "");

}  // namespace engine::platform
#endif
