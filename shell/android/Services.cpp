/*
 * Carries the game's platform calls over to static Java methods, and converts texts in both
 * directions. javaServices() stores the machine, the key folder and the end flag in file-wide
 * variables and hands out plain functions, which find their state there; it has to run before any
 * of them is called. Calls to Java go through callStatic(), which looks up class and method by
 * name each time. Texts made for such a call are local references that the calling function
 * deletes afterwards.
 */
#include "Services.h"

#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "common/KeyStore.h"

namespace {

JavaVM* machine = nullptr;
std::string keyFolder;
bool* endedFlag = nullptr;

constexpr const char *shareApi = "com/Vandro/jnishare/ShareApi", *library = "com/Vandro/game/GameLibrary";

// Nothing when the shell was built without the method: a normal case, and no exception may stay behind.
template <class... Arguments>
void callStatic(const char* className, const char* method, const char* signature, Arguments... arguments) {
    JNIEnv* java = nullptr;
    // A JNIEnv belongs to one thread, so it is fetched for each call. On a thread that isn't
    // attached to the machine GetEnv fails and the call is dropped.
    if (!machine || machine->GetEnv(reinterpret_cast<void**>(&java), JNI_VERSION_1_6) != JNI_OK) return;
    jclass type = java->FindClass(className);
    // A failed FindClass leaves an exception pending, with which no further lookup may be made;
    // hence the test of `type`.
    jmethodID id = type ? java->GetStaticMethodID(type, method, signature) : nullptr;
    if (!id) std::fprintf(stderr, "jni:此函数不存在 %s.%s\n", className, method);
    if (id) {
        // The letter behind the bracket is the return type: "()V" takes the void call, "()I" the
        // int call. Other return types have no branch here.
        if (std::strchr(signature, ')')[1] == 'V') {
            java->CallStaticVoidMethod(type, id, arguments...);
        } else {
            java->CallStaticIntMethod(type, id, arguments...);
        }
    }
    // This covers failed lookups as well as what the Java method threw; a pending exception would
    // spoil the next JNI call.
    if (java->ExceptionCheck()) {
        java->ExceptionDescribe();
        java->ExceptionClear();
    }
    if (type) java->DeleteLocalRef(type);
}

JNIEnv* current() {
    JNIEnv* java = nullptr;
    if (machine) machine->GetEnv(reinterpret_cast<void**>(&java), JNI_VERSION_1_6);
    return java;
}

void gotoLoginSdkJni(void*) { callStatic(shareApi, "login", "()I"); }

void gotoPayJni(void*, int kind, const char* order) {
    JNIEnv* java = current();
    if (!java) return;
    jstring text = toJava(java, order);
    // The arguments end up in a C argument list, which converts nothing to fit the signature, so
    // the types must match it exactly.
    callStatic(shareApi, "pay", "(ILjava/lang/String;)I", static_cast<jint>(kind), text);
    java->DeleteLocalRef(text);
}

void gotoCommitGameDataJni(void*, const char* roleName, int roleId, int roleLevel, const char* accountId,
                           const char* zoneName, int zoneId) {
    JNIEnv* java = current();
    if (!java) return;
    jstring role = toJava(java, roleName), account = toJava(java, accountId), zone = toJava(java, zoneName);
    callStatic(shareApi, "commitGameData", "(Ljava/lang/String;IILjava/lang/String;Ljava/lang/String;I)V",
               role, static_cast<jint>(roleId), static_cast<jint>(roleLevel), account, zone,
               static_cast<jint>(zoneId));
    for (jstring text : {role, account, zone}) java->DeleteLocalRef(text);
}

int keyStoreKey(void*, unsigned char* key) {
    // The buffer behind `key` must hold 32 bytes; the cast only gives the pointer the array type
    // that readKey() wants.
    return readKey(keyFolder, *reinterpret_cast<unsigned char(*)[32]>(key));
}

void openKeyboard(void*, int kind, int x, int y, int width, int height) {
    callStatic(library, "openKeyboard", "(IIIII)V", jint{kind}, jint{x}, jint{y}, jint{width}, jint{height});
}
void closeKeyboard(void*) { callStatic(library, "closeKeyboard", "()V"); }

}  // namespace

std::string toText(JNIEnv* java, jstring text) {
    if (!text) return "";
    // These units need not end with a zero, so the length is asked for separately.
    const jchar* units = java->GetStringChars(text, nullptr);
    jsize count = java->GetStringLength(text);
    std::string result;
    for (jsize i = 0; i < count; ++i) {
        unsigned letter = units[i];
        if (letter >= 0xD800 && letter < 0xDC00 && i + 1 < count && (units[i + 1] & 0xFC00) == 0xDC00) {
            // Two halves make one letter: D83D DE00 gives 10000 + (3D << 10) + 200 = 1F600, all in
            // hexadecimal. The ++i skips the second half.
            letter = 0x10000 + ((letter - 0xD800) << 10) + (units[++i] - 0xDC00u);
        }
        if (letter < 0x80) {
            result += static_cast<char>(letter);
            continue;
        }
        // The number of bytes after the first. 4E09 needs two: the lead is E0 | 4 = E4, then come
        // B8 and 89, six bits each.
        int more = letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
        static constexpr unsigned leads[] = {0, 0xC0, 0xE0, 0xF0};
        result += static_cast<char>(leads[more] | letter >> (6 * more));
        while (more-- > 0) result += static_cast<char>(0x80 | (letter >> (6 * more) & 0x3F));
    }
    java->ReleaseStringChars(text, units);
    return result;
}

// The result is a local reference that the caller deletes. `text` must not be null, as its length
// is measured first.
jstring toJava(JNIEnv* java, const char* text) {
    // Through bytes and a charset: the machine's own conversion takes no characters beyond the basic plane.
    auto length = static_cast<jsize>(std::strlen(text));
    jbyteArray bytes = java->NewByteArray(length);
    java->SetByteArrayRegion(bytes, 0, length, reinterpret_cast<const jbyte*>(text));
    jclass type = java->FindClass("java/lang/String");
    jstring charset = java->NewStringUTF("UTF-8");
    auto result = static_cast<jstring>(
        java->NewObject(type, java->GetMethodID(type, "<init>", "([BLjava/lang/String;)V"), bytes, charset));
    java->DeleteLocalRef(charset);
    java->DeleteLocalRef(type);
    java->DeleteLocalRef(bytes);
    return result;
}

GamePlatform javaServices(JavaVM* javaMachine, std::string secrets, bool* ended) {
    machine = javaMachine;
    keyFolder = std::move(secrets);
    endedFlag = ended;
    GamePlatform platform{};
    platform.login = gotoLoginSdkJni;
    platform.pay = gotoPayJni;
    platform.commitGameData = gotoCommitGameDataJni;
    platform.keyStoreKey = keyStoreKey;
    platform.openKeyboard = openKeyboard;
    platform.closeKeyboard = closeKeyboard;
    // A lambda without captures turns into a plain function pointer, so it reaches the flag
    // through endedFlag.
    platform.endApplication = [](void*) { *endedFlag = true; };
    return platform;
}
