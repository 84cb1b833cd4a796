#include "pelk/skeleton/Atlas.h"

#include "pelk/base/findValue.h"

#include <cstdlib>
#include <optional>

namespace pelk {
namespace {

std::string_view trimmed(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(" \t\r");
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(" \t\r") - begin + 1);
}

/// Two numbers with a comma between them.
std::optional<Vec2> readPair(std::string_view text) {
    const std::size_t comma = text.find(',');
    if (comma == std::string_view::npos) return std::nullopt;
    return Vec2{std::atof(std::string(text.substr(0, comma)).c_str()),
                std::atof(std::string(text.substr(comma + 1)).c_str())};
}

/// Pages have no smaller copies of themselves, so of a filter between those only the first half counts.
Filter readFilter(std::string_view text) {
    const std::string_view name = trimmed(text);
    return name == "Nearest" || name.starts_with("MipMapNearest") ? Filter::nearest : Filter::linear;
}

}  // namespace

const Rect* Atlas::findRegion(std::string_view name) const { return findIn(regions, name); }

Atlas Atlas::read(std::string_view text) {
    Atlas atlas;
    std::string name;
    std::optional<Vec2> place, size;
    while (!text.empty()) {
        const std::size_t end = text.find('\n');
        const std::string_view line = trimmed(text.substr(0, end));
        text = end == std::string_view::npos ? std::string_view() : text.substr(end + 1);
        if (line.empty()) continue;

        // The page's own lines look like a region's, but hold no place.
        const std::size_t colon = line.find(':');
        if (colon == std::string_view::npos) {
            if (atlas.page.empty()) atlas.page = line;
            name = line;
            place = size = std::nullopt;
            continue;
        }
        const std::string_view key = trimmed(line.substr(0, colon)), value = line.substr(colon + 1);
        if (key == "xy") place = readPair(value);
        if (key == "size") size = readPair(value);
        if (key == "filter" && name == atlas.page) {
            const std::size_t comma = value.find(',');
            atlas.minFilter = readFilter(value.substr(0, comma));
            atlas.maxFilter =
                comma == std::string_view::npos ? atlas.minFilter : readFilter(value.substr(comma + 1));
        }
        if (place && size) {
            atlas.regions.try_emplace(name, Rect{place->x, place->y, place->x + size->x, place->y + size->y});
        }
    }
    return atlas;
}

}  // namespace pelk
