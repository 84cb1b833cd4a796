#pragma once

#include "atelier/draw/Solid.h"

#include <string>
#include <vector>

namespace atelier {

/// The giant thing on a roof that tells from afar what a house is for.
struct Landmark {
    /// How it comes alive.
    enum class Motion { still, nod, twirl, spin } motion;
    /// Draws it standing on the pen's origin, about two cells wide.
    void (*draw)(Pen& pen, Colour first, Colour second);
    /// Of what spins: draws it some way, from 0 to 1, towards where it looks the same again.
    void (*drawSpun)(Pen& pen, Colour first, Colour second, double way) = nullptr;
};

/// Throws when there is no landmark of that name.
[[nodiscard]] const Landmark& landmarkNamed(const std::string& name);
[[nodiscard]] std::vector<std::string> landmarkNames();

}  // namespace atelier
