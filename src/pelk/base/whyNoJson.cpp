#include "pelk/base/whyNoJson.h"

#include "pelk/base/Json.h"

namespace pelk {

std::string whyNoJson(std::string_view text) {
    try {
        [[maybe_unused]] const Json document = Json::parse(text);
        return "";
    } catch (const Json::parse_error& error) {
        // The library's own code and name come before the place.
        const std::string told = error.what();
        const std::size_t place = told.find("line ");
        return place == std::string::npos ? told : told.substr(place);
    }
}

}  // namespace pelk
