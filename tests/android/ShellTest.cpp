// What the Java tests can't do themselves: make a surface current, play a script, and ask for the services as
// the game does.
#include <memory>
#include <sstream>

#include "common/Window.h"
#include "headless/Script.h"
#include "Services.h"

// Kept between the Java calls: openSurface fills it and play dereferences it, so a surface has to
// be opened first.
static std::unique_ptr<Window> window;

extern "C" JNIEXPORT void JNICALL Java_ShellTest_openSurface(JNIEnv*, jclass, jint width, jint height) {
    window = nullptr;  // the old surface goes first
    // make_unique finishes before the assignment drops the old value, so without the reset above
    // both would exist for a moment.
    window = std::make_unique<Window>(Window::Kind::offscreen, width, height);
}

extern "C" JNIEXPORT jboolean JNICALL Java_ShellTest_play(JNIEnv* java, jclass, jint controlPort,
                                                          jstring script) {
    const bool ended = false;
    std::istringstream lines(toText(java, script));
    return Script(*window, controlPort, ended).run(lines, "script");
}

extern "C" JNIEXPORT jboolean JNICALL Java_ShellTest_callServices(JNIEnv* java, jclass, jstring writable,
                                                                  jstring text) {
    JavaVM* machine = nullptr;
    java->GetJavaVM(&machine);
    // Its address goes into the services, so it is static and outlives this call.
    static bool ended = false;
    std::string bytes = toText(java, text);
    GamePlatform services = javaServices(machine, toText(java, writable), &ended);
    services.login(nullptr);
    services.pay(nullptr, 7, bytes.c_str());
    services.commitGameData(nullptr, bytes.c_str(), 1, 2, "3", bytes.c_str(), 4);
    services.openKeyboard(nullptr, 1, 2, 3, 4, 5);
    services.closeKeyboard(nullptr);
    services.endApplication(nullptr);
    // True needs two successful key requests with the same 32 bytes, and ended set. The order of
    // the && keeps the buffers from being compared unless both requests succeeded.
    unsigned char key[32], again[32];
    return services.keyStoreKey(nullptr, key) && services.keyStoreKey(nullptr, again) &&
           std::equal(key, key + 32, again) && ended;
}
