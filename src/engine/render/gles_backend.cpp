#include "engine/render/gles_backend.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL.h>

#include <stdexcept>
#include <utility>

#include "engine/core/game.h"
#include "engine/render/gles_drawing.h"

namespace Tavro::Engine {

namespace {

class WindowBackend final : public GlesDrawing {
public:
    WindowBackend(const std::string& title, glm::ivec2 size) {
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail();
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        if (!_window) Fail();
        _gl = SDL_GL_CreateContext(_window);
        if (!_gl) Fail();
        SetUp();
    }
    ~WindowBackend() override {
        SDL_GL_DeleteContext(_gl);
        SDL_DestroyWindow(_window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    glm::ivec2 Size() const override {
        glm::ivec2 size;
        SDL_GL_GetDrawableSize(_window, &size.x, &size.y);
        return size;
    }
    void SetSize(glm::ivec2 size) override {
        // Windows are measured in units that may be several pixels.
        glm::ivec2 units;
        SDL_GetWindowSize(_window, &units.x, &units.y);
        size = size * units / glm::max(Size(), 1);
        SDL_SetWindowSize(_window, size.x, size.y);
    }
    void Present() override {
        const int interval = Game::Current().VerticalSync ? 1 : 0;
        if (std::exchange(_swapInterval, interval) != interval) SDL_GL_SetSwapInterval(interval);
        SDL_GL_SwapWindow(_window);
    }

private:
    [[noreturn]] static void Fail() { throw std::runtime_error(std::string("No window: ") + SDL_GetError()); }
    void MakeCurrent() override { SDL_GL_MakeCurrent(_window, _gl); }

    SDL_Window* _window = nullptr;
    SDL_GLContext _gl = nullptr;
    int _swapInterval = -1;  // none was set yet
};

class OffscreenBackend final : public GlesDrawing {
public:
    explicit OffscreenBackend(glm::ivec2 size) : _size(size) {
        const auto getDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        _display = getDisplay ? getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr)
                              : eglGetDisplay(EGL_DEFAULT_DISPLAY);
        const std::array<EGLint, 5> wanted{EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT,
                                           EGL_NONE};
        const std::array<EGLint, 3> version{EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint found = 0;
        if (!eglInitialize(_display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API) ||
            !eglChooseConfig(_display, wanted.data(), &config, 1, &found) || found == 0)
            throw std::runtime_error("No drawing without a window: EGL has no OpenGL ES 3 here.");
        _gl = eglCreateContext(_display, config, EGL_NO_CONTEXT, version.data());
        if (_gl == EGL_NO_CONTEXT) throw std::runtime_error("No drawing without a window: no context was made.");
        MakeCurrent();
        SetUp();
        glGenRenderbuffers(1, &_colour);
        glBindRenderbuffer(GL_RENDERBUFFER, _colour);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, size.x, size.y);
        _screen = MakeFramebuffer(_names, 0, size.x, size.y);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, _colour);
    }
    ~OffscreenBackend() override {
        if (eglGetCurrentContext() == _gl) eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(_display, _gl);
    }

    glm::ivec2 Size() const override { return _size; }
    void Present() override { glFinish(); }

private:
    void MakeCurrent() override {
        if (eglGetCurrentContext() != _gl) eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _gl);
    }
    GLuint ScreenFramebuffer() const override { return _screen; }

    glm::ivec2 _size;
    EGLDisplay _display = EGL_NO_DISPLAY;
    EGLContext _gl = EGL_NO_CONTEXT;
    GlesCopy _names{_context};
    GLuint _colour = 0, _screen = 0;
};

}  // namespace

std::unique_ptr<Backend> OpenWindow(const std::string& title, glm::ivec2 size) {
    return std::make_unique<WindowBackend>(title, size);
}

std::unique_ptr<Backend> OpenOffscreen(glm::ivec2 size) { return std::make_unique<OffscreenBackend>(size); }

}  // namespace Tavro::Engine
