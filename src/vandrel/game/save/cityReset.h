#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

/// The gems owed for a city from before versions were counted, which can't be played on; 0 for all others.
[[nodiscard]] double refundForReset(const pelk::Json& state);
/// False when there is none to pay, or refunds are switched off.
[[nodiscard]] bool payRefund(double gems);
/// Once the player sees the city.
void tellRefund(double gems);

}  // namespace vandrel
