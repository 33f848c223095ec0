#pragma once
/* The entry points of the game library: all that a shell uses. Main thread only, where not said otherwise. */
#include "engine/platform/Platform.h"

#define GAME_API __attribute__((visibility("default")))

#ifdef __cplusplus
extern "C" {
#endif

typedef struct GameStart {
    const char* resources; /* folder of the packaged resources */
    const char* writable;  /* folder for what the game keeps */
    GamePlatform platform;
    int logLevel; /* 0 debug, 1 info, 2 warnings, 3 errors, 4 nothing */
    int sound;    /* 0: no sound device is opened */
} GameStart;

/* Before gameStart; see docs/shells.md for the names. */
GAME_API void gameSetOption(const char* name, const char* value);

/* Needs a current OpenGL ES 2 context. 0 when the game can't start; the log says why. Once a process: what
 * the game knows of its player lives as long as the process does. */
GAME_API int gameStart(const GameStart* start, int width, int height);
GAME_API void gameEnd(void); /* the process ends next */

GAME_API void gameSurfaceChanged(int width, int height);
GAME_API void gameSurfaceLost(void);    /* the context and all it held are gone */
GAME_API void gameSurfaceCreated(void); /* a new context is current */

/* By the real clock, at every refresh of the display, whatever its rate: 30 times a second there is a frame.
 * 0 when the surface can stay as it is: nothing was drawn, and it must not be swapped. */
GAME_API int gameFrame(void);
GAME_API void gameStep(double seconds); /* a frame of that length, not drawn; 0 delivers what has arrived */
GAME_API void gameDraw(void);

enum { GAME_TOUCH_BEGAN, GAME_TOUCH_MOVED, GAME_TOUCH_ENDED, GAME_TOUCH_CANCELLED };
GAME_API void gameTouch(int finger, int phase, float x, float y); /* pixels, y down */
enum { GAME_KEY_DELETE = 1, GAME_KEY_RETURN, GAME_KEY_BACK };
GAME_API void gameKey(int key);
GAME_API void gameText(const char* text); /* typed or chosen in an input method */

GAME_API void gamePause(void); /* to the background */
GAME_API void gameResume(void);

/* Answers of the platform's services; any thread. */
GAME_API void gameLoginResult(const char* url, int state, int channel);
GAME_API void gamePayResult(int result);
GAME_API void gamePushIdentifiers(const char* userId, const char* channelId, int osType);

/* ---- For scripts and tests: the game by the names of its widgets and screens, "NAME" or "PANEL/NAME". */

typedef struct GameWidget {
    float x, y, width, height; /* the part that can be seen, in pixels, y down */
    int touchable;             /* takes a touch at the middle of that part */
} GameWidget;

GAME_API int gameFind(const char* name, GameWidget* widget); /* the topmost; 1 when it is there */
/* Texts belong to the library until the next call. */
GAME_API const char* gameWidgetText(const char* name);
GAME_API const char* gameTree(const char* name); /* one widget a line; NULL for all */
GAME_API int gameOpenRequests(void);
GAME_API int gameSaveFrame(const char* pngFile); /* draws; 0 when the file can't be written */

#ifdef __cplusplus
}
#endif
