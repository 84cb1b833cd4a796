#pragma once

#include "pelk/base/Json.h"

#include <map>
#include <optional>
#include <string>

namespace vandrel {

/// Who a player is on a social network.
struct SocialInfo {
    std::string uid;
    std::optional<std::string> uname, image;
};
/// By the network: "fb", "gc" or "gp".
using SocialInfos = std::map<std::string, SocialInfo>;
/// nullptr for somebody who isn't on that network.
[[nodiscard]] const SocialInfo* findFacebook(const SocialInfos& networks);

/// What an avatar wears, by part.
struct AvatarConfig {
    std::map<std::string, std::string> parts;
    std::map<std::string, int> colors;  ///< places in the part's colours, from 1
};

/// What the saved record of another player, friend or stranger, tells about them. `profileOf` has it ready to
/// be shown.
struct FriendRecord {
    std::optional<std::string> name;
    std::optional<std::string> imageUrl;
    int level = 0;  ///< 0 when unknown
    std::string mood, status;
    SocialInfos socialInfo;
    AvatarConfig avatar;
};

/// Others write it, so nothing in it is sure: what is of a wrong type counts as missing, what is too long is
/// cut.
[[nodiscard]] FriendRecord readFriendRecord(const pelk::Json& playerRecord);
/// Uses the keys of a player's record, but keeps only what this game shows of a friend: the whole record is
/// hundreds of times as large.
[[nodiscard]] pelk::Json savedFriendRecord(const FriendRecord& record);

/// What the first one lacks comes from the second.
[[nodiscard]] FriendRecord completed(FriendRecord record, const FriendRecord& older);

[[nodiscard]] SocialInfos readSocialInfo(const pelk::Json& record);
[[nodiscard]] pelk::Json savedSocialInfo(const SocialInfos& networks);

}  // namespace vandrel
