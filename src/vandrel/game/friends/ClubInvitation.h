#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string>

namespace vandrel {

/// What a chat message carries when it invites to a club.
struct ClubInvitation {
    std::string clubId, clubName;
    int billboardStyle = 1;
    std::string inviterId;
    std::optional<std::string> inviterName;
};
/// Nothing when the message invites nobody.
[[nodiscard]] std::optional<ClubInvitation> readClubInvitation(const pelk::Json& data);
[[nodiscard]] pelk::Json recordOf(const ClubInvitation& invitation);

}  // namespace vandrel
