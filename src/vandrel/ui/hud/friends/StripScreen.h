#pragma once

#include "vandrel/ui/base/Screen.h"

#include <memory>

namespace vandrel {

/// The size method of chats and of the list of clubs.
inline constexpr const char* chatMethod = "vertical_ui";
/// Where windows stand: in front of the panels at the top of the screen, which don't react meanwhile.
inline constexpr double stripWindowDepth = 950;
/// How high the strip of friends is, in units of "ui".
inline constexpr double stripHeight = 256;

/// A screen that rises from behind the strip of friends, in place of the one that is open there.
class StripScreen : public Screen {
public:
    void show(std::shared_ptr<pelk::Layer> layer = nullptr) override;
    /// Hides the screen; the strip stays.
    void hide() override;

protected:
    using Screen::Screen;

    /// Whether a tap beside the screen does nothing. Otherwise it closes the strip.
    [[nodiscard]] virtual bool ignoresTapsBeside() const { return false; }
};

}  // namespace vandrel
