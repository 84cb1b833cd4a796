#pragma once

#include "vandrel/game/player/people/FriendRecord.h"

#include <string>

namespace vandrel {

/// What others see of a player, as far as it is known.
struct Profile {
    std::string name;
    std::string picture;  ///< a web address or a file; see `faceOf`
    std::string mood;
    std::string status;
    int level = 0;
};

/// As on the social network, where they are on one.
[[nodiscard]] Profile profileOf(const FriendRecord& record);
/// Their picture; a plain mayor where none is known.
[[nodiscard]] std::string portraitOf(const Profile& profile);
/// The picture of a mood; that of nobody's when there is none of that name.
[[nodiscard]] std::string moodPicture(const std::string& mood);

}  // namespace vandrel
