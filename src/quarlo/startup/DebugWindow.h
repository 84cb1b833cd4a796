#pragma once

#include "pelk/text/TextBox.h"
#include "quarlo/base/GameLoop.h"

#include <string>

namespace quarlo {

/// Shows developers how fast the game runs and how much memory it takes, above everything else. Release
/// builds show nothing.
class DebugWindow {
public:
    /// Once the window exists.
    DebugWindow();

private:
    void updateScreenOutput(double seconds);

    int _frames = 0;
    pelk::TextBox _text;
    pelk::Prop _backdrop;
    GameLoop _frameCounter, _refresh;
};

}  // namespace quarlo
