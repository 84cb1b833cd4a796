#pragma once

#include "vandrel/ui/base/Screen.h"
#include "vandrel/ui/hud/friends/ChatWindowController.h"

#include <memory>
#include <string>

namespace vandrel {

/// The size method of chats and of the list of clubs.
inline constexpr const char* chatMethod = "vertical_ui";
/// Where windows stand: in front of the panels at the top of the screen, which don't react meanwhile.
inline constexpr double stripWindowDepth = 950;
/// How high the screen is in these units.
inline constexpr double screenHeight = 1536;
/// How high the strip of friends is, in units of "ui".
inline constexpr double stripHeight = 256;
/// The same in the units of `chatMethod`: on wide phones the strip takes more of the screen.
[[nodiscard]] double heightOfStrip();
/// How far from the screen's left edge the strip's awning begins, in units of "ui".
inline constexpr double leftOfAwning = 100;
/// The awning between two distances from the screen's left edge, in pixels.
[[nodiscard]] quarlo::UIDescription stripAwning(double from, double to);

/// A screen that rises from behind the strip of friends, in place of the one that is open there.
class StripScreen : public Screen {
public:
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    /// Hides the screen; the strip stays.
    void hide() override;

protected:
    using Screen::Screen;

    /// What the screen takes of the touches beside it.
    [[nodiscard]] virtual ChatWindowController::Beside takesBeside() const {
        return ChatWindowController::Beside::nothing;
    }
    /// The strip's item that leads here, if any. While this screen is open, it does so no second time.
    [[nodiscard]] virtual std::string itemOfStrip() const { return {}; }
};

}  // namespace vandrel
