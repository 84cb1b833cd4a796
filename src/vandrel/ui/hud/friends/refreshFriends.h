#pragma once

namespace vandrel {

/// Asks the server for the friends and their records, and shows a spinner until they have come.
void refreshFriends();

}  // namespace vandrel
