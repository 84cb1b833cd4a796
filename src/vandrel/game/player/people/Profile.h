#pragma once

#include "vandrel/game/player/people/FriendRecord.h"

#include <string>

namespace vandrel {

/// What others see of a player, as far as it is known.
struct Profile {
    std::string name;
    std::string picture;  ///< a web address or a file; empty for somebody without one
    std::string mood;
    std::string status;
    int level = 0;
};

/// Players on a social network have their name and picture from there.
[[nodiscard]] Profile profileOf(const FriendRecord& record);
/// The player's picture, or that of a plain mayor.
[[nodiscard]] std::string portraitOf(const Profile& profile);
/// The picture of a mood; an unknown one shows the other.
[[nodiscard]] std::string moodPicture(const std::string& mood, const std::string& unknown = "mood_default");

}  // namespace vandrel
