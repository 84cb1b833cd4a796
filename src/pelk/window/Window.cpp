#include "pelk/window/Window.h"

#include "pelk/Platform.h"
#include "pelk/base/Log.h"
#include "pelk/base/guard.h"
#include "pelk/files/files.h"
#include "pelk/render/GpuTexture.h"
#include "pelk/window/TouchScript.h"
#include "pelk/window/WindowEvents.h"

#include <SDL.h>
#include <time.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <optional>
#include <span>
#include <stdexcept>
#include <string_view>
#include <thread>

namespace pelk {
namespace {

constexpr double frameSeconds = 1.0 / 60;
constexpr double longestFrame = 1;

/// A gap between two frames that is no hitch any more: the computer slept, or the program was stopped.
constexpr double shortestSleep = 10;

/// Answers to the question whether to leave.
constexpr int stay = 0, leave = 1;

void require(bool worked, const char* what) {
    if (!worked) throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

/// Seconds since some moment in the past, also those that the computer has slept through.
double timeWithSleep() {
#ifdef CLOCK_BOOTTIME
    constexpr clockid_t clock = CLOCK_BOOTTIME;
#else
    constexpr clockid_t clock = CLOCK_MONOTONIC;
#endif
    timespec now{};
    clock_gettime(clock, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

/// How long the window's display shows a picture, a sixtieth of a second at most: some drivers don't know the
/// rate, or tell too low a one.
double pictureSeconds(SDL_Window* window) {
    SDL_DisplayMode mode{};
    SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(window), 0), &mode);
    return 1.0 / std::max(mode.refresh_rate, 60);
}

/// SDL takes this way out by itself where it finds no display. Then the player would wait for a window in
/// vain.
bool drawsForNobody() {
    const bool wasAskedFor = SDL_GetHint(SDL_HINT_VIDEODRIVER) != nullptr;
    return !wasAskedFor && SDL_GetCurrentVideoDriver() == std::string_view("offscreen");
}

/// SDL hears SIGTERM, and the game ends in good order. A terminal that closes says SIGHUP. Whoever reads the
/// log may go first, and a line that nobody reads must not end the game in the middle of its last save.
void outliveTerminal() {
#ifdef SIGHUP
    const auto endInOrder = [](int) { (void)std::raise(SIGTERM); };
    if (std::signal(SIGHUP, endInOrder) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    std::signal(SIGPIPE, SIG_IGN);
#endif
}

}  // namespace

struct Window::State {
    explicit State(const WindowOptions& windowOptions) : options(windowOptions) {
        SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");  // the game decides what it does
        require(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "No display");
        if (!options.isUnattended() && drawsForNobody()) throw std::runtime_error("No display");
        // Asked for before the window is made: SDL would otherwise make the window twice.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
        window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  static_cast<int>(options.size.width), static_cast<int>(options.size.height),
                                  SDL_WINDOW_OPENGL);
        require(window, "No window");
        context = SDL_GL_CreateContext(window);
        require(context, "No OpenGL ES 3");
        SDL_GL_SetSwapInterval(1);
        graphicsContextMade();
        outliveTerminal();
    }

    ~State() {
        graphicsContextGone();
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    void readTouches() {
        if (options.touches.empty()) return;
        const std::optional<std::string> text = files::read(options.touches);
        if (!text) throw std::runtime_error("No touches in " + options.touches);
        touches.emplace(*text);
    }

    /// 0 when only the player ends the game.
    [[nodiscard]] int findLastFrame() const {
        if (options.frames > 0) return options.frames;
        int last = 0;
        for (const auto& shot : options.screenshots) last = std::max({last, shot.frame, 1});
        return last;
    }

    /// Those that are due leave the list.
    void takeScreenshots() {
        std::erase_if(options.screenshots, [this](const WindowOptions::Screenshot& shot) {
            return frame == (shot.frame > 0 ? shot.frame : lastFrame) &&
                   writePng(platform().renderer.readWindow(options.size), shot.file);
        });
    }

    /// Phones bring a keyboard onto the screen, and SDL reports letters only while it is there. Where keys
    /// type, it does from the start.
    void followTextField() {
        if (!SDL_HasScreenKeyboardSupport()) return;
        Keyboard& keyboard = platform().keyboard;
        if (showsKeyboard && !SDL_IsTextInputActive()) keyboard.stop();  // the player has put it away
        if (keyboard.isOpen() == showsKeyboard) return;
        showsKeyboard = keyboard.isOpen();
        showsKeyboard ? SDL_StartTextInput() : SDL_StopTextInput();
    }

    void reportEvents() {
        SDL_Event event;
        while (SDL_PollEvent(&event)) {
            if (event.type == SDL_QUIT) running = false;
            if (event.type == SDL_APP_WILLENTERBACKGROUND) hasPaused = true;
            report(event);
        }
        if (touches) touches->play(platform().clock.elapsed());
    }

    void showMessage(const std::string& title, const std::string& text, const std::string& button) const {
        const SDL_MessageBoxButtonData okay{
            .flags = SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT | SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT,
            .text = button.c_str()};
        (void)ask(title, text, {&okay, 1});
    }

    void askToLeave(const std::string& title, const std::string& text) {
        const SDL_MessageBoxButtonData answers[] = {
            {.flags = SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, .buttonid = stay, .text = "Cancel"},
            {.flags = SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, .buttonid = leave, .text = "OK"}};
        if (ask(title, text, answers) == leave) running = false;
    }

    /// The pressed button; none, and a log line, where nobody can press one.
    [[nodiscard]] std::optional<int> ask(const std::string& title, const std::string& text,
                                         std::span<const SDL_MessageBoxButtonData> buttons) const {
        const SDL_MessageBoxData box{.window = window,
                                     .title = title.c_str(),
                                     .message = text.c_str(),
                                     .numbuttons = static_cast<int>(buttons.size()),
                                     .buttons = buttons.data()};
        int pressed = 0;
        if (!options.isUnattended() && SDL_ShowMessageBox(&box, &pressed) == 0) return pressed;
        logLine(Severity::info, "pelk.Window", title + ": " + text);
        return std::nullopt;
    }

    void endFrame() {
        ++frame;
        takeScreenshots();
        if (lastFrame > 0 && frame >= lastFrame) running = false;
        SDL_GL_SwapWindow(window);
    }

    WindowOptions options;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::optional<TouchScript> touches;
    int frame = 0;
    int lastFrame = findLastFrame();
    bool running = false;
    bool hasPaused = false;  ///< the system has told of it, as phones do
    bool showsKeyboard = false;
};

Window::Window(const WindowOptions& options) : _state(std::make_unique<State>(options)) {
    platform().device.screen = options.size;
    _state->readTouches();
}

Window::~Window() = default;

bool Window::run(const std::function<void()>& onFrame) {
    _state->running = true;
    platform().device.quit = [this] { quit(); };
    platform().device.showMessage = [this](const std::string& title, const std::string& text,
                                           const std::string& button) {
        _state->showMessage(title, text, button);
    };
    platform().device.askToLeave = [this](const std::string& title, const std::string& text) {
        _state->askToLeave(title, text);
    };
    double begin = timeWithSleep();
    double seconds = frameSeconds;
    while (_state->running) {
        _state->followTextField();
        _state->reportEvents();
        platform().step(seconds);
        if (onFrame) guarded(onFrame);
        guarded([this] { platform().renderer.drawFrame(size()); });
        _state->endFrame();
        if (_state->options.isUnattended()) continue;

        // A display paces the frames by itself; this is for drivers that do not wait for one.
        const double left = begin + pictureSeconds(_state->window) * 0.95 - timeWithSleep();
        std::this_thread::sleep_for(std::chrono::duration<double>(left));
        const double now = timeWithSleep();
        // Whoever was away for longer hears of it as a pause, and must not live the same time twice.
        seconds = std::min(now - begin, longestFrame);
        if (now - begin > shortestSleep && !_state->hasPaused) reportSleep();
        _state->hasPaused = false;
        begin = now;
    }
    reportPause();
    platform().device.quit = nullptr;
    platform().device.showMessage = nullptr;
    platform().device.askToLeave = nullptr;
    for (const auto& missing : _state->options.screenshots) {
        logLine(Severity::error, "pelk.Window", "The picture was not written: " + missing.file);
    }
    return _state->options.screenshots.empty();
}

void Window::quit() { _state->running = false; }

Size Window::size() const { return _state->options.size; }

}  // namespace pelk
