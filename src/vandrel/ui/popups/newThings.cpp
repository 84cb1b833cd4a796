#include "vandrel/ui/popups/newThings.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/IconLoader.h"

#include <algorithm>

namespace vandrel {
namespace {

bool adorns(const StructureRecord& structure) {
    return structure.type == StructureType::improvement || structure.type == StructureType::banner;
}

/// There isn't always room for all: new families come before the next steps of known ones.
std::vector<const FloatRecord*> newFloats(int level) {
    std::vector<const FloatRecord*> floats;
    for (const FloatRecord& record : tables().floats) {
        if (record.minLevel == level && !record.notReward) floats.push_back(&record);
    }
    std::ranges::stable_sort(floats, {}, &FloatRecord::level);
    return floats;
}

}  // namespace

std::vector<NewThing> newThings(int level, const std::string& method) {
    const IconLoader::Style style{.method = method, .depth = 300};
    std::vector<NewThing> things;
    for (const FloatRecord* record : newFloats(level)) {
        things.push_back({IconLoader::getFlotillaIcon(record->id, style), record->name, record->description});
    }
    for (const bool adorning : {false, true}) {
        for (const StructureRecord& record : tables().structures) {
            if (record.minLevel != level || adorns(record) != adorning) continue;
            things.push_back(
                {IconLoader::getStructureIcon(record.id, style), record.name, record.description});
        }
    }
    return things;
}

void hideShelf(quarlo::Rig& page, const std::string& titleTag) {
    page.setString(titleTag, "");
    page.setAttachment("shelf", "shelf", "");
}

}  // namespace vandrel
