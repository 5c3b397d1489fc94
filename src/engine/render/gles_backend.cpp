/*
 * Supplies two places for GlesDrawing's frames to end up in: a resizable SDL window, or an EGL
 * context without a surface whose screen is a framebuffer of its own. Both constructors make their
 * context before they call SetUp, which issues GL calls at once. The drawing itself stays in the
 * base class; the window adds the offset of its picture, paints the margins and skips work while
 * minimised. Present marks the screen as fresh, and the next Begin on the screen uses that mark
 * up.
 */
#include "engine/render/gles_backend.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL.h>

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/core/game.h"
#include "engine/render/gles_drawing.h"
#include "engine/render/window_picture.h"
#include "foundation/text.h"

namespace Tavro::Engine {

namespace {

// The image keeps its lowest row first and SDL wants the top one first, so the rows are copied in
// reverse: for a height of 3, y runs 2, 1, 0.
void SetIcon(SDL_Window* window, const Image& icon) {
    std::vector<Colour32> topFirst;
    for (int y = icon.Height - 1; y >= 0; --y)
        topFirst.insert(topFirst.end(), &icon.At(0, y), &icon.At(0, y) + icon.Width);
    // The surface borrows the vector's memory, so topFirst has to outlive it. The pitch is four
    // bytes a pixel, with no padding between rows.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(topFirst.data(), icon.Width, icon.Height, 32,
                                                              icon.Width * 4, SDL_PIXELFORMAT_RGBA32);
    if (surface) SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

/// Whether the current context draws with the processor.
bool IsSoftwareRenderer() {
    const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    // Without a current context GL gives no name. The empty string then matches no word, so the
    // answer is false.
    const std::string renderer = Foundation::ToLowerAscii(name ? name : "");
    return std::ranges::any_of(std::array{"llvmpipe", "softpipe", "swiftshader", "software"},
                               [&](const char* word) { return renderer.find(word) != std::string::npos; });
}

/// Left alone, the display's library ends the program where a driver is missing, with a message for its developers.
/// While this lives such an error only fails the call.
class DisplayErrors {
public:
    DisplayErrors() {
        // Setting a handler returns the one before it, which the destructor puts back. Where the
        // library or the function wasn't found, _set is null and the object does nothing.
        if (_set) _before = _set([](void*, void*) { return 0; });
    }
    ~DisplayErrors() {
        if (_set) _set(_before);
        SDL_UnloadObject(_library);
    }
    DisplayErrors(const DisplayErrors&) = delete;

private:
    using Handler = int (*)(void* display, void* error);

    // Members are initialised in the order they are declared: _set is looked up in _library, and
    // both are ready, as is _before, when the constructor's body runs.
    void* _library = SDL_LoadObject("libX11.so.6");
    Handler (*_set)(Handler) = reinterpret_cast<Handler (*)(Handler)>(_library ? SDL_LoadFunction(_library,
                                                                                                  "XSetErrorHandler")
                                                                               : nullptr);
    Handler _before = nullptr;
};

/// The picture is the screen: it stands in the middle of the window, whatever shape that has.
class WindowBackend final : public GlesDrawing {
public:
    WindowBackend(const std::string& title, glm::ivec2 size, const Image& icon) {
        // Left to itself, the library would fall back on a driver that shows nothing.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
            throw std::runtime_error(std::string("No window: there is no display (") + SDL_GetError() +
                                     "). Start it from a desktop's terminal, or set DISPLAY to a running X server.");
        // Where the bounds can't be read, the size stays as asked.
        if (SDL_Rect desktop; SDL_GetDisplayUsableBounds(0, &desktop) == 0)
            size = FitToDesktop(size, {desktop.w, desktop.h});

        // It lives until the constructor returns, so it covers each attempt to open a window
        // below.
        const DisplayErrors errors;
        // Only a context tells who draws. Smooth edges cost a graphics card little, and a processor its frame rate.
        if (!Open(title, size, /*samples=*/0)) Fail();
        // The number of samples is fixed when a window is made, so smoothing needs a new one. A
        // software renderer keeps the first window; otherwise 4 samples are tried, and if that is
        // refused, a plain window is opened again.
        if (!IsSoftwareRenderer() && !Open(title, size, /*samples=*/4) && !Open(title, size, /*samples=*/0)) Fail();
        SDL_SetWindowMinimumSize(_window, 180, 320);
        if (!icon.Pixels.empty()) SetIcon(_window, icon);
        // The windows are made hidden, so those opened only to try a driver don't flash up.
        SDL_ShowWindow(_window);
        // This must follow the last Open, because SetUp changes the state of the context that is
        // kept and reads its number of samples.
        SetUp();
    }
    ~WindowBackend() override {
        Close();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    glm::ivec2 Size() const override { return {Picture().Width, Picture().Height}; }
    bool HasMargins() const override { return Size() != WindowSize(); }

    void Begin(const DrawTarget& target) override {
        // Read once here and kept, so that Draw, Copy and Present go by the same answer until the
        // next Begin, even if the window changes in between.
        _isMinimised = (SDL_GetWindowFlags(_window) & SDL_WINDOW_MINIMIZED) != 0;
        if (_isMinimised) return;
        // Only the first Begin on the screen since Present paints them. PaintMargins also takes
        // the fresh mark away, so the base class then clears just the picture's rectangle and
        // leaves the margins standing.
        if (!target.Target && _isScreenFresh && HasMargins()) PaintMargins();
        GlesDrawing::Begin(target);
    }
    void Draw(const DrawCall& call) override {
        if (!_isMinimised) GlesDrawing::Draw(call);
    }
    void Copy(const DrawTarget& from, const Texture& to) override {
        if (!_isMinimised) GlesDrawing::Copy(from, to);
    }
    void Present() override {
        if (_isMinimised) return;
        const int interval = Game::Current().VerticalSync ? 1 : 0;
        // The interval is passed on only when it changes. As it starts at -1, the first Present
        // sets it whichever way the option stands.
        if (std::exchange(_swapInterval, interval) != interval) SDL_GL_SetSwapInterval(interval);
        SDL_GL_SwapWindow(_window);
        _isScreenFresh = true;
    }

private:
    [[noreturn]] static void Fail() {
        throw std::runtime_error(std::string("No window: there is no driver for OpenGL ES 3 (") + SDL_GetError() +
                                 ").");
    }

    // SDL reads these attributes when it makes the window and the context, so they are set before
    // both. On failure a window may remain without a context; the next Open or the destructor
    // closes it.
    bool Open(const std::string& title, glm::ivec2 size, int samples) {
        Close();
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
            SDL_GL_SetAttribute(channel, 8);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
        SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
        _window =
            SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                             SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
        if (_window) _gl = SDL_GL_CreateContext(_window);
        return _gl != nullptr;
    }
    // The context goes before the window it draws into. Both members are emptied on the way, so
    // closing twice does no harm.
    void Close() {
        if (_gl) SDL_GL_DeleteContext(std::exchange(_gl, nullptr));
        if (_window) SDL_DestroyWindow(std::exchange(_window, nullptr));
    }

    glm::ivec2 WindowSize() const {
        glm::ivec2 size;
        // This counts pixels, which on a dense display are more than the window's own units. GL's
        // viewport needs pixels.
        SDL_GL_GetDrawableSize(_window, &size.x, &size.y);
        return size;
    }
    // Worked out afresh at each call, so a resized window needs no event handling here.
    Rect Picture() const { return PictureInWindow(WindowSize()); }
    glm::ivec2 ScreenOrigin() const override { return {Picture().X, Picture().Y}; }
    void MakeCurrent() override { SDL_GL_MakeCurrent(_window, _gl); }

    /// What lies beside the picture, or above and below it. It comes first in a frame: something may be drawn there.
    void PaintMargins() {
        MakeCurrent();
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glClearColor(0.08f, 0.11f, 0.14f, 1);
        // A clear ignores the viewport, and Begin leaves the scissor test off, so this covers the
        // whole window.
        glClear(GL_COLOR_BUFFER_BIT);
        _isScreenFresh = false;
    }

    SDL_Window* _window = nullptr;
    SDL_GLContext _gl = nullptr;
    int _swapInterval = -1;  // none was set yet
    bool _isMinimised = false;
};

class OffscreenBackend final : public GlesDrawing {
public:
    explicit OffscreenBackend(glm::ivec2 size) {
        // The function belongs to an extension and has to be looked up at run time; where it is
        // missing, the default display is used.
        const auto getDisplay =
            reinterpret_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
        _display = getDisplay ? getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr)
                              : eglGetDisplay(EGL_DEFAULT_DISPLAY);
        const std::array<EGLint, 5> wanted{EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT,
                                           EGL_NONE};
        const std::array<EGLint, 3> version{EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
        EGLConfig config = nullptr;
        EGLint found = 0;
        // The order matters: the display has to be initialised before it can be asked for
        // configurations. Choosing can succeed with no match, hence the test of found.
        if (!eglInitialize(_display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API) ||
            !eglChooseConfig(_display, wanted.data(), &config, 1, &found) || found == 0)
            throw std::runtime_error("No drawing without a window: EGL has no OpenGL ES 3 here.");
        _gl = eglCreateContext(_display, config, EGL_NO_CONTEXT, version.data());
        if (_gl == EGL_NO_CONTEXT) throw std::runtime_error("No drawing without a window: no context was made.");
        MakeCurrent();
        SetUp();
        SetSize(size);
    }
    ~OffscreenBackend() override {
        // EGL puts off destroying a context while it is current, so it is released first. Another
        // context that is current stays so.
        if (eglGetCurrentContext() == _gl) eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(_display, _gl);
    }

    glm::ivec2 Size() const override { return _size; }
    void SetSize(glm::ivec2 size) override {
        MakeCurrent();
        _size = size;
        // This destroys the former owner, so _names holds only the parts of the present screen.
        // MakeFramebuffer then fills it anew.
        _names.emplace(_context);
        _screen = MakeFramebuffer(*_names, size, /*samples=*/0);
    }
    void Present() override {
        // There are no buffers to swap, so the frame ends by waiting until all its commands are
        // done.
        glFinish();
        _isScreenFresh = true;
    }

private:
    void MakeCurrent() override {
        if (eglGetCurrentContext() != _gl) eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _gl);
    }
    GLuint ScreenFramebuffer() const override { return _screen; }

    glm::ivec2 _size{0};
    EGLDisplay _display = EGL_NO_DISPLAY;
    EGLContext _gl = EGL_NO_CONTEXT;
    std::optional<GlesCopy> _names;  // of the screen's parts
    GLuint _screen = 0;
};

}  // namespace

std::unique_ptr<Backend> OpenWindow(const std::string& title, const Image& icon, glm::ivec2 size) {
    return std::make_unique<WindowBackend>(title, size, icon);
}

std::unique_ptr<Backend> OpenOffscreen(glm::ivec2 size) { return std::make_unique<OffscreenBackend>(size); }

}  // namespace Tavro::Engine
