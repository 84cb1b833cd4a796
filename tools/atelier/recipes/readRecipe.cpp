/*
 * Parses a recipe file and refuses a name that occurs twice in one object, which the parser alone
 * would accept. Each failure is given the file's name by naming.
 */
#include "atelier/recipes/readRecipe.h"

#include "atelier/recipes/words.h"

#include <fstream>
#include <set>
#include <stdexcept>
#include <string>
#include <vector>

namespace atelier {

using nlohmann::json;

json readRecipe(const std::filesystem::path& file) {
    std::vector<std::set<std::string>> open;  // names in the objects that surround the place
    // Each object has its own set, so {"a": {"a": 1}} passes and {"a": 1, "a": 2} throws. A key
    // comes only inside an object, so open.back() exists. Returning true keeps the value.
    const auto watch = [&](int, json::parse_event_t event, const json& parsed) {
        if (event == json::parse_event_t::object_start) open.emplace_back();
        if (event == json::parse_event_t::object_end) open.pop_back();
        if (event == json::parse_event_t::key && !open.back().insert(parsed).second)
            throw std::runtime_error(parsed.dump() + " stands twice");
        return true;
    };
    return naming(file.string(), [&] {
        std::ifstream stream(file, std::ios::binary);
        if (!stream) throw std::runtime_error("cannot be opened");
        return json::parse(stream, watch);
    });
}

}  // namespace atelier
