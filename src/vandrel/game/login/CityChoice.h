#pragma once

#include "vandrel/game/base/Screens.h"
#include "vandrel/game/save/SaveFile.h"

namespace vandrel {

/// Two copies of the city, of which the player keeps one.
struct CityChoice {
    SaveFile::Signature local, stateSignature;
    /// The server's belongs to another account, which the player's social network knows.
    bool socialPopup = false;
    Then useServer;
};

}  // namespace vandrel
