#pragma once

#include "vandrel/game/base/Screens.h"

namespace vandrel {

/// From now on the game's questions and messages are shown. Needs the UIController, and leaves
/// `screens() = {}` to whoever ends it.
void answerGame(Screens& screens);

}  // namespace vandrel
