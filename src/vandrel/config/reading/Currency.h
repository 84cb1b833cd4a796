#pragma once

#include <optional>
#include <string_view>

namespace vandrel {

enum class Currency { coins, gems };

/// Some tables call gems "premium".
[[nodiscard]] constexpr std::optional<Currency> currencyOf(std::string_view name) {
    if (name == "coins") return Currency::coins;
    if (name == "gems" || name == "premium") return Currency::gems;
    return std::nullopt;
}

}  // namespace vandrel
