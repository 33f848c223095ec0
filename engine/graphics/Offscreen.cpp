/*
 * Opens an EGL pbuffer with an OpenGL ES 2 context and keeps it current from construction to
 * destruction. The display is opened by the first surface and shared by later ones, while surface
 * and context belong to one object. A successful construction and each destruction raise the
 * context generation, so that what was made on one surface isn't taken for living on the next.
 */
#include "engine/graphics/Offscreen.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include "engine/base/Log.h"
#include "engine/graphics/Context.h"
#include "engine/graphics/Picture.h"

namespace engine {
namespace {

// Opened once: a driver that is unloaded and loaded again costs time, and leaves memory behind.
EGLDisplay openDisplay() {
    // Mesa can do without any window system; other drivers only know their own.
    auto platformDisplay =
        reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    if (platformDisplay) {
        EGLDisplay display = platformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
        // An entry point alone doesn't prove that the platform works, so a failed start falls
        // through to the default display.
        if (display != EGL_NO_DISPLAY && eglInitialize(display, nullptr, nullptr)) return display;
    }
    EGLDisplay display = eglGetDisplay(EGL_DEFAULT_DISPLAY);
    return display != EGL_NO_DISPLAY && eglInitialize(display, nullptr, nullptr) ? display : EGL_NO_DISPLAY;
}

}  // namespace

OffscreenSurface::OffscreenSurface(int width, int height) {
    static const EGLDisplay display = openDisplay();
    display_ = display;
    const EGLint wanted[] = {EGL_SURFACE_TYPE,
                             EGL_PBUFFER_BIT,
                             EGL_RENDERABLE_TYPE,
                             EGL_OPENGL_ES2_BIT,
                             EGL_RED_SIZE,
                             8,
                             EGL_GREEN_SIZE,
                             8,
                             EGL_BLUE_SIZE,
                             8,
                             EGL_ALPHA_SIZE,
                             8,
                             EGL_NONE};
    EGLConfig config = nullptr;
    EGLint found = 0;
    // eglChooseConfig also succeeds when nothing matches, hence the look at the count. On failure
    // context_ stays null and the test below reports it.
    if (display_ && eglBindAPI(EGL_OPENGL_ES_API) && eglChooseConfig(display_, wanted, &config, 1, &found) &&
        found > 0) {
        const EGLint size[] = {EGL_WIDTH, width, EGL_HEIGHT, height, EGL_NONE};
        const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
        surface_ = eglCreatePbufferSurface(display_, config, size);
        context_ = eglCreateContext(display_, config, EGL_NO_CONTEXT, version);
    }
    if (!context_ || !eglMakeCurrent(display_, surface_, surface_, context_)) {
        // The error is read before another EGL call replaces it.
        LOG_ERROR("No OpenGL ES surface without a window: EGL error 0x%04x", eglGetError());
        if (context_) eglDestroyContext(display_, context_);
        // isReady goes by context_ alone; a surface already made is left to the destructor.
        context_ = nullptr;
        return;
    }
    pictures::contextLost();
}

OffscreenSurface::~OffscreenSurface() {
    ++context::generation;  // what lay on it is gone; nobody may delete it any more
    if (!display_) return;
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    if (context_) eglDestroyContext(display_, context_);
    if (surface_) eglDestroySurface(display_, surface_);
}

}  // namespace engine
