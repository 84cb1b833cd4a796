#pragma once

#include "atelier/draw/Geometry.h"

#include <cmath>
#include <vector>

namespace atelier {

/// Keys for one loop of something periodic. The start shifts it, so that neighbours don't move in step; both
/// it and the phase handed to the function count loops, from 0 to 1.
template <class Key, class Function>
std::vector<Key> cycle(double seconds, double start, Function at, int keys = 16) {
    std::vector<Key> timeline;
    for (int i = 0; i <= keys; ++i) {
        const double share = double(i) / keys + start;
        timeline.push_back(at(seconds * i / keys, share - std::floor(share)));
    }
    return timeline;
}

inline double wave(double phase) { return std::sin(phase * 2 * pi); }

}  // namespace atelier
