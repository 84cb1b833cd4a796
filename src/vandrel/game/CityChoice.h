#pragma once

#include "vandrel/game/SaveFile.h"
#include "vandrel/game/base/Screens.h"

namespace vandrel {

/// Two copies of the city, of which the player keeps one.
struct CityChoice {
    SaveFile::Signature local, stateSignature;
    /// The server's belongs to another account, which the player's social network knows.
    bool socialPopup = false;
    Then useServer;
};

}  // namespace vandrel
