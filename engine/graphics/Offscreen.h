#pragma once

namespace engine {

// A surface without a window or a display, current from its construction to its end: for tests and tools.
class OffscreenSurface {
  public:
    OffscreenSurface(int width, int height);
    ~OffscreenSurface();
    OffscreenSurface(const OffscreenSurface&) = delete;
    OffscreenSurface& operator=(const OffscreenSurface&) = delete;

    // False when the machine offers no OpenGL ES; the reason is logged.
    bool isReady() const { return context_ != nullptr; }

  private:
    void* display_ = nullptr;
    void* surface_ = nullptr;
    void* context_ = nullptr;
};

}  // namespace engine
