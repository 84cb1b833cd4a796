#pragma once

#include "quarlo/serialization/Saved.h"

#include <map>
#include <optional>
#include <string>

namespace vandrel {

/// Who a player is on a social network.
struct SocialInfo {
    std::string uid;
    std::optional<std::string> uname, image;
};

/// What an avatar wears, by part.
struct AvatarConfig {
    std::map<std::string, std::string> parts;
    std::map<std::string, int> colors;  ///< places in the part's colours, from 1
};

/// The friends' player records as the server last sent them, so that names and pictures are there at once.
class FriendManager : public quarlo::Saved {
public:
    static constexpr const char* kClassName = "vandrel.game.player.FriendManager";
    static constexpr const char* FRIENDS_REFRESH = "friends_refresh";
    static constexpr const char* DEFAULT_AVATAR = "ui/main_screen/user/avatar_icon.png";

    /// By user id, with those of a visited city.
    [[nodiscard]] pelk::Json getFriends() const;
    /// nullptr for a stranger.
    [[nodiscard]] const pelk::Json* getFriend(const std::string& userId) const;

    [[nodiscard]] std::string_view className() const override { return kClassName; }
    [[nodiscard]] pelk::Json serialize() const override;
    void deserialize(const quarlo::SavedRecord& record) override;

private:
    pelk::Json _friends = pelk::Json::object();
    pelk::Json _extraFriends = pelk::Json::object();
};

}  // namespace vandrel
