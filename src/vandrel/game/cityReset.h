#pragma once

#include "pelk/base/Json.h"

namespace vandrel {

/// The gems owed for a city from before versions were counted, which can't be played on; 0 for all others.
[[nodiscard]] double refundForReset(const pelk::Json& state);
/// Pays and tells it, unless refunds are switched off.
void payRefund(double gems);

}  // namespace vandrel
