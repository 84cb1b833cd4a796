/*
 * Reads single facts out of skeleton JSON and atlas text. Both atlas lookups go through
 * `regionsOf`, which parses the whole text on each call into a table from picture name to pairs of
 * numbers; one then picks a name, the other takes the outermost corner of all pictures. The slot
 * lookup works on the JSON alone.
 */
#include "quarlo/system/RigParser.h"

#include "pelk/base/Json.h"
#include "quarlo/log/Logger.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <regex>
#include <sstream>

namespace quarlo {
namespace {

constinit const Logger rigParserLog(RigParser::kClassName);

/// Lines that begin with a blank belong to the name above them.
std::map<std::string, RigParser::Region> regionsOf(const std::string& atlas) {
    static const std::regex pair("  ([A-Za-z]+): (-?\\d{1,9}), (-?\\d{1,9})\\r?");
    std::map<std::string, RigParser::Region> regions;
    std::istringstream lines(atlas);
    std::string name = "default";
    for (std::string line; std::getline(lines, line);) {
        if (!line.empty() && line.back() == '\r') line.pop_back();
        if (line.empty()) continue;
        if (line.front() != ' ') {
            name = line;
            continue;
        }
        // Any indented line makes the entry, even one that the pattern refuses, such as "  rotate:
        // false". A name without indented lines below it gets none.
        RigParser::Region& region = regions[name];
        std::smatch parts;
        if (std::regex_match(line, parts, pair))
            region[parts[1]] = {std::stod(parts[2]), std::stod(parts[3])};
    }
    return regions;
}

// 0 gives 1, 300 gives 512 and 512 stays 512. The pattern's nine digits keep the sum of two
// numbers below 2^31, so the result of `bit_ceil` fits in a 32-bit `unsigned`.
double powerOfTwo(double length) { return std::bit_ceil(static_cast<unsigned>(std::max(length, 1.0))); }

}  // namespace

std::optional<std::string> RigParser::rigGetImageFilenameBySlot(const std::string& skeleton,
                                                                const std::string& slotName) {
    const std::optional<pelk::Json> document = pelk::parseJson(skeleton);
    if (!document) {
        rigParserLog.error("Could not parse Rig JSON");
        return std::nullopt;
    }
    const pelk::Json* slots = pelk::findMember(*document, "slots");
    if (!slots || !slots->is_array()) {
        rigParserLog.error("Could not find slots section");
        return std::nullopt;
    }
    for (const pelk::Json& slot : *slots) {
        // The first slot of that name decides.
        if (pelk::readText(slot, "name") == slotName) return pelk::readText(slot, "attachment");
    }
    rigParserLog.error("Could not find specified slot");
    return std::nullopt;
}

std::optional<RigParser::Region> RigParser::atlasGetRectInfoByFilename(const std::string& atlas,
                                                                       const std::string& name) {
    auto regions = regionsOf(atlas);
    const auto region = regions.find(name);
    return region == regions.end() ? std::nullopt : std::optional(std::move(region->second));
}

pelk::Size RigParser::atlasGuessAtlasSize(const std::string& atlas) {
    pelk::Size size;
    for (auto& [name, region] : regionsOf(atlas)) {
        // A missing pair counts as a default `Vec2`. With xy 200, 10 and size 100, 50 the end is
        // 300, 60, and the page becomes 512 by 64.
        const pelk::Vec2 end = region["xy"] + region["size"];
        size = {std::max(size.width, end.x), std::max(size.height, end.y)};
    }
    return {powerOfTwo(size.width), powerOfTwo(size.height)};
}

}  // namespace quarlo
