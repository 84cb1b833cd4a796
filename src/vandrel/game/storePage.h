#pragma once

namespace vandrel {

// For what the player is asked to do on the app's page in the store.

/// false when this version is too old to be played; the player is told.
bool tryToUpdate();
/// Asks for a rating when one is due.
void rateApp();

}  // namespace vandrel
