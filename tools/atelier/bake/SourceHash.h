#pragma once

#include <string>

namespace atelier {

/// A fingerprint of the code in one folder of the atelier, taken when it was built. Unknown folders have
/// none.
[[nodiscard]] std::string sourceHash(const std::string& folder);

}  // namespace atelier
