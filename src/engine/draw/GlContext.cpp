#include "engine/draw/GlContext.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>

#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/draw/GlPainter.h"

namespace engine {

/// A context that needs neither window nor screen. It stays until the process ends, as does its painter: shaders are
/// made once, and a driver that is never unloaded leaves the leak checker nothing without a name.
class OffscreenContext {
public:
    bool Open();
    bool MakeCurrent() { return eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context); }

private:
    EGLDisplay display = EGL_NO_DISPLAY;
    EGLContext context = EGL_NO_CONTEXT;
};

bool OffscreenContext::Open() {
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);  // the same picture on every machine
    auto getDisplay = reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    if (getDisplay) display = getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (display == EGL_NO_DISPLAY || !eglInitialize(display, nullptr, nullptr)) return false;
    const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    if (!eglBindAPI(EGL_OPENGL_ES_API) || !eglChooseConfig(display, wanted, &config, 1, &count) || !count) return false;
    context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
    return context != EGL_NO_CONTEXT && MakeCurrent();
}

static std::unique_ptr<GlPainter> windowPainter;

void SetWindowPainter(std::unique_ptr<GlPainter> painter) {
    windowPainter = std::move(painter);
}

GlPainter* Painter() {
    if (windowPainter) return windowPainter.get();
    static OffscreenContext context;
    static GlPainter* const painter = [] {
        if (context.Open()) return new GlPainter;
        Log::Warning("There is no way to draw without a window here");
        return static_cast<GlPainter*>(nullptr);
    }();
    return painter && context.MakeCurrent() ? painter : nullptr;
}

}  // namespace engine
