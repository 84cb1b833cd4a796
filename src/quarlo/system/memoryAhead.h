#pragma once

#include <cstddef>

namespace quarlo {

/// Has so much memory touched beside the game, for what comes next to lie in. The system finds a page
/// only at its first touch, and a new screen needs hundreds of them, which would make its frame late.
void getMemoryReady(std::size_t megabytes);

}  // namespace quarlo
