#include "vandrel/game/player/people/Memberships.h"

#include "pelk/base/findValue.h"

namespace vandrel {

std::optional<double> Memberships::getLastClubPaymentTimestamp(const std::string& clubId) const {
    return pelk::findValue(_clubPaymentTimestamps, clubId);
}

Memberships::Attention Memberships::getAttention(const std::string& clubId) const {
    return {.read = pelk::findValue(_clubReadTimestamps, clubId),
            .met = pelk::findValue(_clubMetTimestamps, clubId)};
}

void Memberships::forgetClub(const std::string& clubId) {
    _clubs.erase(clubId);
    for (auto* times : {&_clubPaymentTimestamps, &_clubReadTimestamps, &_clubMetTimestamps})
        times->erase(clubId);
}

}  // namespace vandrel
