#pragma once

#include "quarlo/base/GameLoop.h"

namespace vandrel {

/// What the player hears of the city: its music, and the noise of its streets, louder from nearby.
class Ambience {
public:
    void play();

private:
    quarlo::GameLoop _volume;
};

}  // namespace vandrel
