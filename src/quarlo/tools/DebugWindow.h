#pragma once

#include "pelk/scene/Layer.h"
#include "pelk/text/TextBox.h"
#include "quarlo/tools/GameLoop.h"

#include <memory>
#include <string>

namespace quarlo {

/// Shows developers how fast the game runs and how much memory it takes, above everything else. Release
/// builds show nothing.
class DebugWindow {
public:
    DebugWindow(pelk::Layer& layer, std::shared_ptr<pelk::Font> font);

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
