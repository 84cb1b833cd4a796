#pragma once

namespace vandrel {

// For what the player is asked to do on the app's page in the store.

/// Whether the server demands a newer version than this one.
[[nodiscard]] bool isTooOld();
/// false when it does; the player is told.
bool tryToUpdate();
/// Asks for a rating when one is due.
void rateApp();

}  // namespace vandrel
