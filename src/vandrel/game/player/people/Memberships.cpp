#include "vandrel/game/player/people/Memberships.h"

#include "pelk/base/findValue.h"

namespace vandrel {

void Memberships::setLastClubPaymentTimestamp(const std::string& clubId, std::optional<double> time) {
    if (time) {
        _clubPaymentTimestamps[clubId] = *time;
    } else {
        _clubPaymentTimestamps.erase(clubId);
    }
}

std::optional<double> Memberships::getLastClubPaymentTimestamp(const std::string& clubId) const {
    return pelk::findValue(_clubPaymentTimestamps, clubId);
}

}  // namespace vandrel
