#pragma once

#include "pelk/base/Json.h"

#include <optional>
#include <string>

namespace vandrel {

// The configuration that the server sends at login. It lies on the disk, so that the game is the same
// offline.

/// Takes the configuration as it came: `data` and `checksum`.
void storeServerConfiguration(const pelk::Json& configuration);
/// Tells the server which configuration is here already, so that it sends only a newer one.
[[nodiscard]] std::optional<std::string> serverConfigurationChecksum();
/// Nothing when none was ever sent.
[[nodiscard]] std::optional<pelk::Json> readServerConfiguration();

}  // namespace vandrel
