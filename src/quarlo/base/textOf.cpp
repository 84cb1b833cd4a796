/*
 * Formats numbers and JSON values as compact text.
 */
#include "quarlo/base/textOf.h"

#include <nlohmann/json.hpp>

#include <cstdio>

namespace quarlo {

std::string numberText(double number) {
    char text[32];
    // Negative zero equals 0 too, so it prints as 0 and not as -0.
    std::snprintf(text, sizeof text, "%.14g", number == 0 ? 0.0 : number);
    return text;
}

std::string jsonText(const nlohmann::ordered_json& value) {
    // Invalid UTF-8 becomes a replacement character; the default handler would throw.
    return value.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

}  // namespace quarlo
