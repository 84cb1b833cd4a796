#pragma once

#include "atelier/bake/Puppet.h"

namespace atelier {

/// A fenced plot in three sizes, and the bare grass before it is claimed.
[[nodiscard]] Puppet constructionSite();

enum class ShellUse { home, venue };
/// The grey, empty buildings that wait for a mayor. They are seen in their setup pose, a skin for each look.
[[nodiscard]] Puppet greyShell(ShellUse use, int cells);

}  // namespace atelier
