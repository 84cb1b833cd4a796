#pragma once

#include "pelk/base/geometry.h"

#include <optional>
#include <string>

namespace quarlo::nui {

/// Names of size methods: by them one description serves every screen. A panel hands its own on to the
/// children that are described with it.
namespace Scaler {
inline constexpr const char* None = "";  ///< lengths are pixels, whatever the parent says
inline constexpr const char* UI = "ui";
inline constexpr const char* VerticalUI = "vertical_ui";
inline constexpr const char* Popup = "popup";  ///< the screens' own method is "popups"; this one is 1
}  // namespace Scaler

[[nodiscard]] double factorOf(const std::string& scaler);

/// A size in a description: none, so many units, or the whole screen.
class Extent {
public:
    constexpr Extent() = default;
    constexpr Extent(double width, double height) : _units(pelk::Size{width, height}) {}
    [[nodiscard]] static constexpr Extent wholeScreen() {
        Extent extent;
        extent._isScreen = true;
        return extent;
    }

    [[nodiscard]] constexpr bool isGiven() const { return _isScreen || _units; }
    /// Units are multiplied; the screen has its pixels under any scaler.
    [[nodiscard]] std::optional<pelk::Size> inPixels(const std::string& scaler) const;

private:
    std::optional<pelk::Size> _units;
    bool _isScreen = false;
};

inline constexpr Extent ScreenSize = Extent::wholeScreen();

}  // namespace quarlo::nui
