// What the Java test can't do itself: make a surface current, and ask for the services as the game does.
#include <memory>

#include "common/Window.h"
#include "Services.h"

extern "C" JNIEXPORT void JNICALL Java_ShellTest_openSurface(JNIEnv*, jclass, jint width, jint height) {
    static std::unique_ptr<Window> window;
    window = nullptr;  // the old surface goes first
    window = std::make_unique<Window>(Window::Kind::offscreen, width, height);
}

extern "C" JNIEXPORT jboolean JNICALL Java_ShellTest_callServices(JNIEnv* java, jclass, jstring writable,
                                                                  jstring text) {
    JavaVM* machine = nullptr;
    java->GetJavaVM(&machine);
    static bool ended = false;
    std::string bytes = toText(java, text);
    GamePlatform services = javaServices(machine, toText(java, writable), &ended);
    services.login(nullptr);
    services.pay(nullptr, 7, bytes.c_str());
    services.commitGameData(nullptr, bytes.c_str(), 1, 2, "3", bytes.c_str(), 4);
    services.endApplication(nullptr);
    unsigned char key[32], again[32];
    return services.keyStoreKey(nullptr, key) && services.keyStoreKey(nullptr, again) &&
           std::equal(key, key + 32, again) && ended;
}
