#pragma once

#include "quarlo/ui/elements/Rig.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// Points at a button of a screen.
struct ScreenArrowSettings {
    std::string layout;  ///< "ftue_arrow_" and the way that it points
    pelk::Vec2 offset;   ///< from the button, y up. It comes from the other side where the screen ends there
    std::string method = "ui";
    std::vector<std::string> link;  ///< the button's element by its global id, and its slot
};

/// An arrow that stays at a button of a screen for as long as the player can see that.
class ScreenArrow {
public:
    explicit ScreenArrow(ScreenArrowSettings settings);
    ~ScreenArrow();
    ScreenArrow(const ScreenArrow&) = delete;
    ScreenArrow& operator=(const ScreenArrow&) = delete;

    /// To be called each frame: the button may come later than the arrow, and move or be replaced.
    void follow();
    /// Until `follow` is called again.
    void hide();
    /// In window pixels; nothing while the player can't see it.
    [[nodiscard]] std::optional<pelk::Vec2> findButton() const;

private:
    ScreenArrowSettings _settings;
    std::shared_ptr<quarlo::Rig> _view;
    bool _isTurned = false;
};

}  // namespace vandrel
