#include "vandrel/game/player/Memberships.h"

namespace vandrel {

void Memberships::setLastClubPaymentTimestamp(const std::string& clubId, std::optional<double> time) {
    if (time) {
        _clubPaymentTimestamps[clubId] = *time;
    } else {
        _clubPaymentTimestamps.erase(clubId);
    }
}

std::optional<double> Memberships::getLastClubPaymentTimestamp(const std::string& clubId) const {
    const auto found = _clubPaymentTimestamps.find(clubId);
    return found == _clubPaymentTimestamps.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace vandrel
