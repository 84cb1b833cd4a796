#include "vandrel/config/server/customValues.h"

#include <algorithm>

namespace vandrel::custom {

using pelk::Json;

std::optional<std::string> get(const Json* entry) {
    return entry ? pelk::readText(*entry, "value") : std::nullopt;
}

std::optional<double> getNumber(const Json* entry) {
    const std::optional<std::string> text = get(entry);
    return text ? pelk::asNumber(Json(*text), pelk::NumericText::accept) : std::nullopt;
}

bool getBool(const Json* entry) { return get(entry) == "true"; }

std::vector<double> getTable(const Json* entry) { return numbersIn(get(entry).value_or("")); }

std::vector<double> numbersIn(std::string_view text) {
    constexpr std::string_view digits = "0123456789.";
    std::vector<double> numbers;
    for (std::size_t begin = text.find_first_of(digits); begin != std::string_view::npos;) {
        const std::size_t end = std::min(text.find_first_not_of(digits, begin), text.size());
        const Json run = std::string(text.substr(begin, end - begin));
        if (const auto number = pelk::asNumber(run, pelk::NumericText::accept)) numbers.push_back(*number);
        begin = text.find_first_of(digits, end);
    }
    return numbers;
}

}  // namespace vandrel::custom
