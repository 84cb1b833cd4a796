#pragma once

#include "vandrel/game/base/Screens.h"

namespace vandrel {

/// Lets popups show the game's questions and messages. They need the UIController: whoever ends that sets
/// `screens() = {}` first.
void answerGame(Screens& screens);

}  // namespace vandrel
