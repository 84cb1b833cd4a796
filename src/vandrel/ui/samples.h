#pragma once

#include <functional>
#include <span>
#include <string_view>

namespace vandrel {

/// A screen that opens by itself, with made-up content: `./play --screen NAME`.
struct Sample {
    const char* name;
    std::function<void()> open;
};

/// Sorted by name.
[[nodiscard]] std::span<const Sample> samples();
/// nullptr when there is none.
[[nodiscard]] const Sample* findSample(std::string_view name);

}  // namespace vandrel
