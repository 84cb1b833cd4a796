#pragma once

#include "quarlo/localization/LocalizedString.h"

#include <string>
#include <string_view>

namespace quarlo {

/// Halves go up: 2.5 gives 3 and -2.5 gives -2.
[[nodiscard]] double rounded(double value, int decimals = 0);

/// 1,234,567.5
[[nodiscard]] std::string commaValue(std::string_view number);
[[nodiscard]] inline std::string commaValue(double number) { return commaValue(numberText(number)); }

/// From which amounts on thousands become "K" and millions "M": these many of them.
struct ShortenFrom {
    double thousands = 1;
    double millions = 1;
};
/// 999, 1.5K, 2M
[[nodiscard]] LocalizedString roundToMillion(double amount, ShortenFrom from = {});

/// The plural also for 0.
[[nodiscard]] inline const LocalizedString& formatPlural(double count, const LocalizedString& singular,
                                                         const LocalizedString& plural) {
    return count == 0 || count > 1 ? plural : singular;
}

}  // namespace quarlo
