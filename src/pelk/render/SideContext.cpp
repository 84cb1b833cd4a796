#include "pelk/render/SideContext.h"

#include <EGL/egl.h>
#include <GLES3/gl3.h>

#include <mutex>

namespace pelk::sideContext {
namespace {

std::mutex mutex;
EGLDisplay display = EGL_NO_DISPLAY;
EGLContext context = EGL_NO_CONTEXT;

/// It draws nowhere, so it needs no surface; `false` where the device insists on one.
bool makeCurrent(EGLContext wanted) {
    return eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, wanted) == EGL_TRUE;
}

EGLConfig configOf(EGLContext shared) {
    EGLint id = 0, count = 0;
    EGLConfig config = nullptr;
    eglQueryContext(display, shared, EGL_CONFIG_ID, &id);
    const EGLint wanted[] = {EGL_CONFIG_ID, id, EGL_NONE};
    eglChooseConfig(display, wanted, &config, 1, &count);
    return count == 1 ? config : nullptr;
}

}  // namespace

void make() {
    end();
    const std::lock_guard lock(mutex);
    const EGLContext shared = eglGetCurrentContext();
    if (shared == EGL_NO_CONTEXT) return;  // the window has its context from elsewhere
    display = eglGetCurrentDisplay();
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
    context = eglCreateContext(display, configOf(shared), shared, version);
}

void end() {
    const std::lock_guard lock(mutex);
    if (context != EGL_NO_CONTEXT) eglDestroyContext(display, context);
    context = EGL_NO_CONTEXT;
}

bool use(const std::function<void()>& work) {
    const std::lock_guard lock(mutex);
    if (context == EGL_NO_CONTEXT || !makeCurrent(context)) return false;
    work();
    glFinish();
    makeCurrent(EGL_NO_CONTEXT);
    return true;
}

}  // namespace pelk::sideContext
