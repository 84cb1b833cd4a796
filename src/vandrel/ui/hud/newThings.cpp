#include "vandrel/ui/hud/newThings.h"

#include "vandrel/game/Game.h"
#include "vandrel/ui/hud/IconLoader.h"

#include <algorithm>

namespace vandrel {
namespace {

constexpr double kDepth = 300;

/// Larger buildings are drawn smaller, so that all have the same room.
double scaleOf(const StructureRecord& structure) {
    if (structure.variations.empty() || structure.variations.front().empty()) return 1;
    const quarlo::Footprint size = structure.variations.front().front().size;
    return 1.2 / std::max({size.width * 1.0, size.height * 1.0, 1.7});
}

bool adorns(const StructureRecord& structure) {
    return structure.type == "improvement" || structure.type == "banner";
}

}  // namespace

std::vector<NewThing> newThings(int level, const std::string& method, double scale) {
    std::vector<NewThing> things;
    for (const FloatRecord& record : tables().floats) {
        if (record.minLevel != level || record.level > 1 || record.notReward) continue;
        things.push_back({IconLoader::getFlotillaIcon(
                              record.id, {.method = method, .scale = 0.5 * scale, .depth = kDepth}),
                          record.name, record.description});
    }
    for (const bool adorning : {false, true}) {
        for (const StructureRecord& record : tables().structures) {
            if (record.minLevel != level || adorns(record) != adorning) continue;
            things.push_back(
                {IconLoader::getStructureIcon(
                     record.id, {.method = method, .scale = scaleOf(record) * scale, .depth = kDepth}),
                 record.name, record.description});
        }
    }
    return things;
}

}  // namespace vandrel
