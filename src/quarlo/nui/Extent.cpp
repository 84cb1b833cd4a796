/*
 * Turns a described size into pixels: the whole screen is taken from the system as it is, units
 * are multiplied by the scaler's factor, and an extent with neither gives nothing.
 */
#include "quarlo/nui/Extent.h"

#include "quarlo/device/System.h"
#include "quarlo/system/Unpacker.h"

namespace quarlo::nui {

double factorOf(const std::string& scaler) { return scaler.empty() ? 1 : unpacker().multiplier(scaler); }

std::optional<pelk::Size> Extent::inPixels(const std::string& scaler) const {
    if (_isScreen) return system().getScreenSize();
    if (!_units) return std::nullopt;
    const double factor = factorOf(scaler);
    return pelk::Size{_units->width * factor, _units->height * factor};
}

}  // namespace quarlo::nui
