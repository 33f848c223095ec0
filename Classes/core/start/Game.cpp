#include "core/start/Game.h"

#include <string>

#include "core/net/MessageUtil.h"
#include "core/ShellServices.h"
#include "core/start/Application.h"
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/base/Memory.h"
#include "engine/files/Files.h"
#include "engine/graphics/Picture.h"
#include "engine/graphics/Pixels.h"
#include "engine/net/Http.h"
#include "engine/platform/Inspect.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/settings/Secrets.h"
#include "engine/settings/Settings.h"
#include "engine/touch/Touch.h"
#include "engine/ui/Keyboard.h"
#include "login/ResourceUpdate.h"

using namespace engine;

namespace {

bool hasSurface = false;

std::string deviceKey() {
    unsigned char key[32];
    const GamePlatform& shell = platform::get();
    if (!shell.keyStoreKey || !shell.keyStoreKey(shell.context, key)) return "";
    return {reinterpret_cast<char*>(key), sizeof key};
}

// Design units, y up, to pixels of the surface, y down.
GameWidget toPixels(const Rect& area) {
    Size window = director::windowSize(), frame = director::frameSize();
    float x = frame.width / window.width, y = frame.height / window.height;
    return {area.x * x, (window.height - area.top()) * y, area.width * x, area.height * y, 0};
}

void showKeyboard(KeyboardField* field) {
    const GamePlatform& shell = platform::get();
    if (!field) {
        if (shell.closeKeyboard) shell.closeKeyboard(shell.context);
    } else if (shell.openKeyboard) {
        GameWidget area = toPixels(field->keyboardArea());
        shell.openKeyboard(shell.context, static_cast<int>(field->keyboardKind()), static_cast<int>(area.x),
                           static_cast<int>(area.y), static_cast<int>(area.width),
                           static_cast<int>(area.height));
    }
}

const char* keep(std::string text) {
    static std::string kept;
    kept = std::move(text);
    return kept.c_str();
}

}  // namespace

void gameSetOption(const char* name, const char* value) { platform::setOption(name, value); }

int gameStart(const GameStart* start, int width, int height) {
    keepMemoryLevel();
    log::setLevel(static_cast<log::Level>(start->logLevel));
    static bool started = false;
    if (started) {
        // The next player would find the former one's goods.
        LOG_ERROR("The game was started before: every launch needs a process of its own");
        return 0;
    }
    platform::set(start->platform);
    files::setSearchPaths({start->resources});
    files::setWritablePath(start->writable);
    if (!files::createFolder(files::writablePath())) return 0;
    if (!files::exists("xmls/tables/tables_path.xml")) {
        LOG_ERROR("There are no game resources in %s", start->resources);
        return 0;
    }
    started = true;
    setSecretKeySource(deviceKey);
    keyboard::setShell(showKeyboard);
    audio::setEnabled(start->sound != 0);
    hasSurface = true;
    Application::surfaceChanged(width, height);
    Application::launch();
    return 1;
}

void gameEnd() { Application::end(); }

void gameSurfaceChanged(int width, int height) { Application::surfaceChanged(width, height); }
void gameSurfaceLost() { hasSurface = false; }
void gameSurfaceCreated() {
    pictures::contextLost();
    hasSurface = true;
}

int gameFrame() {
    if (!hasSurface) return 0;
    // The clock that also counts the time in which the device slept.
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    const bool drawn =
        director::frame(static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9);
    settings::flush();
    return drawn;
}

void gameStep(double seconds) {
    director::step(static_cast<float>(seconds));
    settings::flush();
}

void gameDraw() {
    if (hasSurface) director::draw();
}

void gameTouch(int finger, int phase, float x, float y) {
    Vec2 place = director::fromFrame(x, y);
    switch (phase) {
        case GAME_TOUCH_BEGAN: touch::began(finger, place); break;
        case GAME_TOUCH_MOVED: touch::moved(finger, place); break;
        case GAME_TOUCH_ENDED: touch::ended(finger, place); break;
        case GAME_TOUCH_CANCELLED: touch::cancelled(finger); break;
        default: break;
    }
}

void gameKey(int key) {
    if (key == GAME_KEY_DELETE) keyboard::deleteCharacter();
    if (key == GAME_KEY_RETURN) keyboard::insert("\n");
    if (key == GAME_KEY_BACK) keyboard::close();
}

void gameText(const char* text) { keyboard::insert(text); }

void gamePause() {
    Application::enterBackground();
    settings::flush();
}
void gameResume() { Application::enterForeground(); }

void gameLoginResult(const char* url, int state, int channel) {
    director::runOnMainThread([=, text = std::string(url)] { loginCalledBack(text, state, channel); });
}
void gamePayResult(int result) {
    director::runOnMainThread([=] { payCalledBack(result); });
}
void gamePushIdentifiers(const char* userId, const char* channelId, int osType) {
    director::runOnMainThread([user = std::string(userId), channel = std::string(channelId), osType] {
        sharePushInfor(user, channel, osType);
    });
}

// ---- For scripts and tests

int gameFind(const char* name, GameWidget* widget) {
    Node* node = inspect::find(name);
    if (node && widget) {
        *widget = toPixels(inspect::shownArea(*node));
        widget->touchable = inspect::isTouchable(*node);
    }
    return node != nullptr;
}

const char* gameWidgetText(const char* name) {
    Node* node = inspect::find(name);
    return keep(node ? inspect::text(*node) : "");
}

const char* gameTree(const char* name) {
    Node* root = name ? inspect::find(name) : director::runningScene();
    return keep(root ? inspect::tree(*root) : "");
}

int gameOpenRequests() {
    return http::pending() + ResourceUpdate::isAnyWorking() + MessageUtil::getInstance()->awaitedReplies();
}

int gameSaveFrame(const char* pngFile) {
    if (!hasSurface) return 0;
    director::draw();
    return writePng(pngFile, readFrame());
}
