#include "vandrel/game/friends/ClubInvitation.h"

#include "vandrel/game/base/readableText.h"
#include "vandrel/game/map/structures/Billboard.h"

namespace vandrel {
namespace {

constexpr std::size_t longestName = 100;

}  // namespace

std::optional<ClubInvitation> readClubInvitation(const pelk::Json& data) {
    const auto clubId = pelk::readText(data, "clubid");
    if (!clubId || clubId->empty()) return {};
    ClubInvitation invitation{
        .clubId = *clubId,
        .clubName = readableText(pelk::readText(data, "clubName").value_or(""), longestName),
        .billboardStyle =
            readBillboardStyle({{"styleIndex", pelk::readInt(data, "billboardStyle").value_or(1)}})
                .styleIndex,
        .inviterId = pelk::readText(data, "inviterId").value_or("")};
    if (const auto name = pelk::readText(data, "inviterName"))
        invitation.inviterName = readableText(*name, longestName);
    return invitation;
}

pelk::Json recordOf(const ClubInvitation& invitation) {
    pelk::Json data = {{"clubid", invitation.clubId},
                       {"clubName", invitation.clubName},
                       {"billboardStyle", invitation.billboardStyle},
                       {"inviterId", invitation.inviterId}};
    if (invitation.inviterName) data["inviterName"] = *invitation.inviterName;
    return data;
}

}  // namespace vandrel
