#pragma once

#include "quarlo/touches/Touch.h"

#include <memory>
#include <string>

namespace vandrel {

/// What the stacks of windows ask of the rest of the game.
class ScreenHost {
public:
    virtual ~ScreenHost() = default;

    /// The buttons over the city, below all windows.
    virtual bool touchHud(const std::shared_ptr<quarlo::Touch>& touch) = 0;
    /// What the statistics call the screen while no window is open.
    [[nodiscard]] virtual std::string getHudScreen() const = 0;

    /// Offered every touch, also while the book is closed.
    virtual bool touchBook(const std::shared_ptr<quarlo::Touch>& touch) = 0;

    /// For the statistics.
    virtual void reportScreen(const std::string& name) = 0;
};

}  // namespace vandrel
