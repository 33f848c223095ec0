#pragma once
#include <jni.h>

#include <string>

#include "core/start/Game.h"

// Java texts are UTF-16; the game's are UTF-8.
std::string toText(JNIEnv* java, jstring text);
jstring toJava(JNIEnv* java, const char* text);

// The platform services as static methods of com.Vandro.jnishare.ShareApi, and of the game's own class. The
// key of everything secret lies in the folder `secrets`.
GamePlatform javaServices(JavaVM* machine, std::string secrets, bool* ended);
