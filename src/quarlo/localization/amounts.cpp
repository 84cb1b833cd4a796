/*
 * Rounds amounts and makes them readable, with commas or shortened to thousands and millions;
 * shortened amounts are live texts, smaller ones plain whole numbers.
 */
#include "quarlo/localization/amounts.h"

#include "quarlo/localization/Localization.h"

#include <algorithm>
#include <cmath>

namespace quarlo {

double rounded(double value, int decimals) {
    const double scale = std::pow(10, decimals);
    return std::floor(value * scale + 0.5) / scale;
}

std::string commaValue(std::string_view number) {
    std::string text(number);
    const std::size_t first = text.starts_with('-') ? 1 : 0;
    const std::size_t end = std::min(text.find('.'), text.size());
    // Works from the right, so the places still to come don't shift: "-1234567.5" gets commas at 5
    // and then at 2, which gives "-1,234,567.5".
    for (std::size_t comma = end; comma > first + 3;) text.insert(comma -= 3, ",");
    return text;
}

LocalizedString roundToMillion(double amount, ShortenFrom from) {
    if (amount >= 1e6 * from.millions) {
        return format(tr("ROUNDED_MILLION", "${amount}M"), {{"amount", rounded(amount / 1e6, 1)}});
    }
    if (amount >= 1e3 * from.thousands) {
        return format(tr("ROUNDED_THOUSAND", "${amount}K"), {{"amount", rounded(amount / 1e3, 1)}});
    }
    return std::floor(amount);
}

}  // namespace quarlo
