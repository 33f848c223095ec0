#pragma once
#include <SDL.h>

// A window with an OpenGL ES 2 context, or a surface of the same kind that nobody sees.
class Window {
  public:
    enum class Kind { visible, offscreen };
    Window(Kind kind, int width, int height);  // ends the program with a clear line when there is none
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    void show() { SDL_GL_SwapWindow(window_); }
    void setSize(int width, int height);
    void pixelSize(int* width, int* height) const { SDL_GL_GetDrawableSize(window_, width, height); }
    void pointSize(int* width, int* height) const { SDL_GetWindowSize(window_, width, height); }

  private:
    bool visible_;
    SDL_Window* window_ = nullptr;
    SDL_GLContext context_ = nullptr;
};
