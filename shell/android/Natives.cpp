// What Java calls. The names are fixed by the classes under java/.
#include "Services.h"

namespace {
// Set in JNI_OnLoad, which the machine runs while it loads the library, so it is there before
// start() hands it on.
JavaVM* machine = nullptr;
// The game's platform services set this through the pointer given to javaServices(), and Java asks
// for it with hasEnded().
bool ended = false;
}  // namespace

// Java finds these functions by their exported names, so C linkage has to keep C++ from altering
// them.
#define NATIVE(result, name) extern "C" JNIEXPORT result JNICALL name

NATIVE(jint, JNI_OnLoad)(JavaVM* loader, void*) {
    machine = loader;
    return JNI_VERSION_1_6;
}

NATIVE(void, Java_com_Vandro_game_GameLibrary_setOption)(JNIEnv* java, jclass, jstring name, jstring value) {
    gameSetOption(toText(java, name).c_str(), toText(java, value).c_str());
}

NATIVE(jboolean, Java_com_Vandro_game_GameLibrary_start)
(JNIEnv* java, jclass, jstring resources, jstring writable, jstring secrets, jint width, jint height) {
    // GameStart takes bare pointers, so both texts need names that outlast the call of
    // gameStart().
    std::string resourceFolder = toText(java, resources), writableFolder = toText(java, writable);
    // The library stays loaded between games; without this a second start would still report the
    // end of the first.
    ended = false;
    GameStart start{};
    start.resources = resourceFolder.c_str();
    start.writable = writableFolder.c_str();
    start.platform = javaServices(machine, toText(java, secrets), &ended);
    // The same scale as --log in Options.cpp, where 2 is "warning".
    start.logLevel = 2;
    start.sound = 1;
    // A jboolean has eight bits, so the int is compared first: 256 passed on as it is would arrive
    // as false.
    return gameStart(&start, width, height) != 0;
}

NATIVE(void, Java_com_Vandro_game_GameLibrary_close)(JNIEnv*, jclass) { gameEnd(); }
NATIVE(void, Java_com_Vandro_game_GameLibrary_surfaceCreated)(JNIEnv*, jclass) { gameSurfaceCreated(); }
NATIVE(void, Java_com_Vandro_game_GameLibrary_surfaceChanged)(JNIEnv*, jclass, jint width, jint height) {
    gameSurfaceChanged(width, height);
}
NATIVE(void, Java_com_Vandro_game_GameLibrary_surfaceLost)(JNIEnv*, jclass) { gameSurfaceLost(); }
NATIVE(jboolean, Java_com_Vandro_game_GameLibrary_frame)(JNIEnv*, jclass) { return gameFrame() != 0; }
NATIVE(void, Java_com_Vandro_game_GameLibrary_touch)
(JNIEnv*, jclass, jint finger, jint phase, jfloat x, jfloat y) { gameTouch(finger, phase, x, y); }
NATIVE(void, Java_com_Vandro_game_GameLibrary_key)(JNIEnv*, jclass, jint key) { gameKey(key); }
NATIVE(void, Java_com_Vandro_game_GameLibrary_text)(JNIEnv* java, jclass, jstring text) {
    gameText(toText(java, text).c_str());
}
NATIVE(void, Java_com_Vandro_game_GameLibrary_pause)(JNIEnv*, jclass) { gamePause(); }
NATIVE(void, Java_com_Vandro_game_GameLibrary_resume)(JNIEnv*, jclass) { gameResume(); }
NATIVE(jboolean, Java_com_Vandro_game_GameLibrary_hasEnded)(JNIEnv*, jclass) { return ended; }

NATIVE(void, Java_com_Vandro_jnishare_ShareApi_loginCalledBack)
(JNIEnv* java, jclass, jstring url, jint state, jint channel) {
    // The converted text is a temporary that lives until this call returns. The login's outcome
    // comes in here, since callStatic() drops what the Java method returns.
    gameLoginResult(toText(java, url).c_str(), state, channel);
}

NATIVE(void, Java_com_Vandro_jnishare_ShareApi_payCalledBack)(JNIEnv*, jclass, jint result) {
    gamePayResult(result);
}

NATIVE(void, Java_com_support_JniShare_JniShare_sharePushInfor)
(JNIEnv* java, jclass, jstring userId, jstring channelId, jint osType) {
    gamePushIdentifiers(toText(java, userId).c_str(), toText(java, channelId).c_str(), osType);
}
