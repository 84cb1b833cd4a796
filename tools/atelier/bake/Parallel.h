#pragma once

#include <cstddef>
#include <functional>

namespace atelier {

/// Does the work for every number below count, on all cores. May be called from inside such work: cores that
/// fall idle then join in. The first exception ends the loop and comes out here.
void inParallel(size_t count, const std::function<void(size_t)>& work);

}  // namespace atelier
