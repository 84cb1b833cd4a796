#pragma once

#include <string>

namespace vandrel {

// Opens the screens about clubs, which know each other only by these functions.

void openClubList();
/// The owner can manage the club there, others can join or leave it.
void openClub(const std::string& clubId);
/// Does nothing for a club that the player isn't in.
void openClubChat(const std::string& clubId);
/// The player joins by placing the club's billboard.
void joinClub(const std::string& clubId);

}  // namespace vandrel
