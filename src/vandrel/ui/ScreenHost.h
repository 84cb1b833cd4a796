#pragma once

#include "quarlo/touches/TouchInputService.h"

#include <memory>
#include <string>

namespace pelk {
class Layer;
}

namespace vandrel {

/// What the stacks of windows ask of the rest of the game.
class ScreenHost {
public:
    virtual ~ScreenHost() = default;

    /// The buttons over the city, below all windows.
    [[nodiscard]] virtual std::shared_ptr<pelk::Layer> getHudLayer() const = 0;
    virtual bool touchHud(const std::shared_ptr<quarlo::Touch>& touch) = 0;
    /// What the statistics call the screen while no window is open.
    [[nodiscard]] virtual std::string getHudScreen() const = 0;

    /// Offered every touch, also while the book is closed.
    virtual bool touchBook(const std::shared_ptr<quarlo::Touch>& touch) = 0;

    /// The most fingers that the camera has held since the last one was lifted.
    [[nodiscard]] virtual int getMaxTouchCount() const = 0;
    virtual void reportScreen(const std::string& name) = 0;
};

}  // namespace vandrel
