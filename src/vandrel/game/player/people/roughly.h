#pragma once

#include "quarlo/localization/amounts.h"
#include "vandrel/game/player/people/Persona.h"

namespace vandrel {

/// Which city the player is in or near, to 0.1°. Nobody shall find a home by what is saved or sent.
[[nodiscard]] inline Persona::GeoLocation roughly(double latitude, double longitude) {
    return {.latitude = quarlo::rounded(latitude, 1), .longitude = quarlo::rounded(longitude, 1)};
}

}  // namespace vandrel
