// The game in a window: the mouse is the finger, 30 frames a second.
#include "common/Options.h"
#include "common/Window.h"

namespace {

// Whole milliseconds: 1000 / 33 gives a little over 30 frames.
constexpr Uint32 frameMilliseconds = 33;

// Points of the window to pixels of the surface; they differ on dense screens.
struct Scale {
    float x, y;
    // Made anew for each touch, so it stays right when the window moves to another screen. A 1280
    // point window with 2560 pixels has x = 2, and a click at 100 reaches the game as 200.
    explicit Scale(const Window& window) {
        int pixelWidth, pixelHeight, width, height;
        window.pixelSize(&pixelWidth, &pixelHeight);
        window.pointSize(&width, &height);
        x = static_cast<float>(pixelWidth) / static_cast<float>(width);
        y = static_cast<float>(pixelHeight) / static_cast<float>(height);
    }
};

void touch(const Window& window, int phase, int x, int y) {
    Scale scale(window);
    gameTouch(0, phase, static_cast<float>(x) * scale.x, static_cast<float>(y) * scale.y);
}

// Only keys that produce no text; letters come as SDL_TEXTINPUT events.
void key(SDL_Keycode code) {
    if (code == SDLK_BACKSPACE) gameKey(GAME_KEY_DELETE);
    if (code == SDLK_RETURN || code == SDLK_KP_ENTER) gameKey(GAME_KEY_RETURN);
    if (code == SDLK_ESCAPE) gameKey(GAME_KEY_BACK);
}

void handle(const Window& window, const SDL_Event& event, bool& ended, bool& hidden) {
    switch (event.type) {
        case SDL_QUIT: ended = true; break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                touch(window, GAME_TOUCH_BEGAN, event.button.x, event.button.y);
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                touch(window, GAME_TOUCH_ENDED, event.button.x, event.button.y);
            break;
        case SDL_MOUSEMOTION:
            // Movement counts only while the left button is held, as a finger that isn't down
            // sends nothing.
            if (event.motion.state & SDL_BUTTON_LMASK)
                touch(window, GAME_TOUCH_MOVED, event.motion.x, event.motion.y);
            break;
        case SDL_KEYDOWN: key(event.key.keysym.sym); break;
        case SDL_TEXTINPUT: gameText(event.text.text); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED ||
                event.window.event == SDL_WINDOWEVENT_EXPOSED) {
                int width, height;
                // The game wants pixels, while the event would carry the size in points.
                window.pixelSize(&width, &height);
                gameSurfaceChanged(width, height);
            } else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED && !hidden) {
                hidden = true;
                gamePause();
            } else if (event.window.event == SDL_WINDOWEVENT_RESTORED && hidden) {
                hidden = false;
                gameResume();
            }
            break;
        default: break;
    }
}

}  // namespace

int main(int count, char** arguments) {
    Options options = Options::parse(count, arguments);
    Window window(Window::Kind::visible, options.width, options.height);
    // From here on the options hold the real surface in pixels, which startGame() passes to the
    // game; the asked size was in points.
    window.pixelSize(&options.width, &options.height);
    // `ended` is set from two sides, by closing the window and by the game through the pointer.
    bool ended = false, hidden = false;
    if (!startGame(options, &ended)) return 1;
    Uint32 next = SDL_GetTicks();
    while (!ended) {
        SDL_Event event;
        while (SDL_PollEvent(&event)) handle(window, event, ended, hidden);
        // The buffers are swapped only when gameFrame() reports something other than 0.
        if (gameFrame()) window.show();
        // The software renderer has no vertical sync, so the pace is kept here.
        next += frameMilliseconds;
        Uint32 now = SDL_GetTicks();
        // The macro compares by difference, so it holds when the 32-bit counter wraps. With next =
        // 1033 and now = 1020 the loop sleeps 13; at 1040 it goes on from 1040, so that lost time
        // isn't made up by a burst of frames.
        if (SDL_TICKS_PASSED(now, next)) {
            next = now;
        } else {
            SDL_Delay(next - now);
        }
    }
    // The window is destroyed only when main returns, so the game still has its OpenGL context
    // while it ends.
    gameEnd();
    return 0;
}
