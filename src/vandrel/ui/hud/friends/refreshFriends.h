#pragma once

namespace vandrel {

/// Asks the server what became of the friends, and shows a spinner until they are here.
void refreshFriends();

}  // namespace vandrel
