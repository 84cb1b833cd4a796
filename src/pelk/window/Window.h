#pragma once

#include "pelk/base/geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace pelk {

/// What the command line asks of the desktop build.
struct WindowOptions {
    std::string title = "PELK";
    Size size{1136, 640};
    /// Ends the game after so many frames; 0 plays on.
    int frames = 0;
    /// Pictures of these frames, 0 being the last one. Without `frames` the game ends with them.
    struct Screenshot {
        std::string file;
        int frame = 0;
    };
    std::vector<Screenshot> screenshots{};
    /// A text file of timed touches and keys; see TouchScript.h.
    std::string touches;

    /// Nobody watches: frames then follow each other at once, and each stands for the same time.
    [[nodiscard]] bool isUnattended() const { return frames > 0 || !screenshots.empty() || !touches.empty(); }
};

/// The window with its graphics context, and the loop that turns its events into frames.
/// With SDL_VIDEODRIVER=offscreen it needs no display.
class Window {
public:
    explicit Window(const WindowOptions& options);
    ~Window();

    /// Runs frames until the player closes the window, `quit` is called or the options say so.
    /// `onFrame` runs within each frame, after moves and before drawing.
    /// false, and a log line, when the options ask for a picture that was not written.
    bool run(const std::function<void()>& onFrame = {});
    void quit();
    [[nodiscard]] Size size() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}  // namespace pelk
