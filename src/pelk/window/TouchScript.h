#pragma once

#include "pelk/base/geometry.h"

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace pelk {

/// Touches and keys from a text file, played at their times as if hands had made them.
/// One step a line: its second, what happens, and where in window pixels from the upper left corner.
class TouchScript {
public:
    /// The lines that a file may hold, as the player of such files sees them in the help.
    static constexpr const char* format =
        "  0.5 tap 568 320            touches and lifts\n"
        "  1   down 100 200           also: 1.2 move 300 200, 1.5 up\n"
        "  2   drag 100 200 300 200   within half a second\n"
        "  3   key escape             also: 3 press tab, 4 release tab (a pinch while it is held)\n"
        "  5   type Hello             into the text that is being edited\n"
        "  # a remark\n";

    /// Lines that make no sense are logged and left out.
    explicit TouchScript(std::string_view text);

    /// Reports what is due by then, in seconds since the first frame.
    void play(double now);

private:
    enum class Kind { down, move, up, press, release, type };
    struct Step {
        double time = 0;
        Kind kind = Kind::move;
        Vec2 position;
        std::string text;
    };

    bool readLine(std::string_view line);
    void addDrag(double time, Vec2 from, Vec2 to);

    std::vector<Step> _steps;
    std::size_t _next = 0;
};

}  // namespace pelk
