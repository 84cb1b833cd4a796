#include "vandrel/game/player/people/Memberships.h"

#include "pelk/base/findValue.h"

namespace vandrel {

std::optional<double> Memberships::getLastClubPaymentTimestamp(const std::string& clubId) const {
    return pelk::findValue(_clubPaymentTimestamps, clubId);
}

void Memberships::forgetClub(const std::string& clubId) {
    _clubs.erase(clubId);
    _clubPaymentTimestamps.erase(clubId);
}

}  // namespace vandrel
