#pragma once

#include <string>
#include <vector>

namespace vandrel {

/// The friends by their ids: who lives in a house of the city on the map, and who could move in.
struct ResidentFriends {
    std::vector<std::string> occupied, unoccupied;
};
/// Both lists are empty while the player has no friends.
[[nodiscard]] ResidentFriends getResidentFriends();

}  // namespace vandrel
