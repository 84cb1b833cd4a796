#pragma once

namespace vandrel {

/// The picture over everything while the game or its city comes.
void showLoadingScreen();

}  // namespace vandrel
