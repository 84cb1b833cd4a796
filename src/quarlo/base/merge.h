#pragma once

#include "pelk/base/Json.h"

namespace quarlo {

/// `base` with the members of `changes` laid over it. Tables that both have are merged in turn, lists
/// position by position.
[[nodiscard]] pelk::Json merge(pelk::Json base, const pelk::Json& changes);

}  // namespace quarlo
