#pragma once

#include "pelk/time/Task.h"

namespace quarlo {

/// Has some megabytes of memory touched beside the game, a little in each frame. The system finds a page only
/// at its first touch, and a new screen needs hundreds of them, which would make its frame late.
[[nodiscard]] pelk::Task getMemoryReady();

}  // namespace quarlo
