#pragma once

#include "pelk/text/TextBox.h"
#include "quarlo/base/GameLoop.h"

#include <string>

namespace quarlo {

/// Shows developers how fast the game runs and how much memory it takes, above everything else. Release
/// builds show nothing.
class DebugWindow {
public:
    /// The game's window must exist by then.
    DebugWindow();

    /// A line of your own, from the next refresh on.
    void setCustomString(std::string text) { _custom = std::move(text); }

private:
    void updateScreenOutput(double seconds);

    std::string _custom;
    int _frames = 0;
    pelk::TextBox _text;
    pelk::Prop _backdrop;
    GameLoop _frameCounter, _refresh;
};

}  // namespace quarlo
