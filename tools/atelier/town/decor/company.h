#pragma once

#include "atelier/bake/Puppet.h"

namespace atelier {

/// A bench that looks in four directions, deserted at first and then with company.
[[nodiscard]] Puppet chatBench();
/// Three musicians who share one cell and one tune.
[[nodiscard]] Puppet streetBand();

}  // namespace atelier
