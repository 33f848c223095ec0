/*
 * Makes an SDL window with an OpenGL ES 2 context, either on the screen or on SDL's offscreen
 * driver. Each failed step of the setup ends the program, so a finished Window has both window and
 * context. setSize() may replace the window but keeps the context.
 */
#include "Window.h"

#include <cstdio>
#include <cstdlib>

namespace {

constexpr const char* title = "三國";

[[noreturn]] void fail(const char* what, bool visible) {
    std::fprintf(stderr, "%s: %s%s\n", what, SDL_GetError(),
                 visible ? " (without a display, try: ./play --headless --script FILE)" : "");
    std::exit(1);
}

}  // namespace

Window::Window(Kind kind, int width, int height) : visible_(kind == Kind::visible) {
    if (!visible_) {
        // Hints count only when set before SDL_Init, which picks the driver.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        // Ctrl-C would become an event, which nobody reads here.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    }
    if (SDL_Init(SDL_INIT_VIDEO) != 0) fail("No screen", visible_);
    // These attributes apply to windows and contexts made afterwards, so they precede both.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | (visible_ ? SDL_WINDOW_RESIZABLE : 0);
    window_ = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    if (!window_) fail("No window", visible_);
    context_ = SDL_GL_CreateContext(window_);
    if (!context_) fail("No OpenGL ES 2", visible_);
}

Window::~Window() {
    SDL_GL_DeleteContext(context_);
    SDL_DestroyWindow(window_);
    SDL_Quit();
}

void Window::setSize(int width, int height) {
    if (visible_) return SDL_SetWindowSize(window_, width, height);
    // A surface that nobody sees keeps the size it was made with.
    SDL_Window* resized = SDL_CreateWindow(title, 0, 0, width, height, SDL_GetWindowFlags(window_));
    // The context moves to the new surface before the old one goes, so textures and shaders in it
    // survive.
    if (!resized || SDL_GL_MakeCurrent(resized, context_) != 0) fail("No window", visible_);
    SDL_DestroyWindow(window_);
    window_ = resized;
}
