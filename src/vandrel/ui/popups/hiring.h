#pragma once

namespace vandrel {

/// Offers another builder, or tells why there is none.
void openHiring();

}  // namespace vandrel
