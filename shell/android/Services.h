#pragma once
#include <jni.h>

#include <string>

#include "core/start/Game.h"

// Java texts are UTF-16; the game's are UTF-8.
std::string toText(JNIEnv* java, jstring text);
jstring toJava(JNIEnv* java, const char* text);

// The platform services as static methods of com.Vandro.jnishare.ShareApi.
GamePlatform javaServices(JavaVM* machine, std::string writable, bool* ended);
