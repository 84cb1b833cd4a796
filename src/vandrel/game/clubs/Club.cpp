#include "vandrel/game/clubs/Club.h"

#include "quarlo/localization/Localization.h"
#include "vandrel/game/base/readableText.h"

#include <algorithm>

namespace vandrel {
namespace {

using pelk::Json;

constexpr std::size_t longestName = 200, longestText = 1000;

std::string readUpTo(std::size_t bytes, const Json& record, const char* key) {
    return readableText(pelk::readText(record, key).value_or(""), bytes);
}

}  // namespace

Club readClub(const Json& record) {
    Club club{.id = pelk::readText(record, "clubid").value_or(""),
              .ownerId = pelk::readText(record, "ownerid").value_or(""),
              .name = readUpTo(longestName, record, "name"),
              .description = readUpTo(longestText, record, "description"),
              .members = std::max(pelk::readInt(record, "members_amount").value_or(0), 0)};
    if (const Json* billboard = pelk::findMember(record, "billboard")) {
        club.billboard = readBillboardStyle(*billboard);
        club.billboard->text = readableText(club.billboard->text);
    }
    return club;
}

quarlo::LocalizedString membersOf(const Club& club) {
    return format(quarlo::tr("FRIENDS_CLUBS_MEMBER_COUNT", "Members: ${members_amount}"),
                  {{"members_amount", static_cast<double>(club.members)}});
}

}  // namespace vandrel
