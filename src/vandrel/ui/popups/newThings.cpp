#include "vandrel/ui/popups/newThings.h"

#include "vandrel/config/floats.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/player/SectionInventory.h"
#include "vandrel/game/player/SectionItem.h"
#include "vandrel/game/player/currentPlayer.h"
#include "vandrel/ui/base/IconLoader.h"

#include <algorithm>

namespace vandrel {
namespace {

bool adorns(const StructureRecord& structure) {
    return structure.type == StructureType::improvement || structure.type == StructureType::banner;
}

/// Presents may have brought a float before its time.
bool isOwned(const FloatRecord& record) {
    const std::vector<std::string> family = floatFamily(tables().floats, record.id);
    return std::ranges::any_of(sectionInventory().getItems(), [&](const auto& item) {
        return std::ranges::find(family, item->getId()) != family.end();
    });
}

enum class Step { first, later };

std::vector<const FloatRecord*> newFloats(int level, Step step) {
    std::vector<const FloatRecord*> floats;
    for (const FloatRecord& record : tables().floats) {
        if (record.minLevel != level || record.notReward || (record.level > 1) != (step == Step::later))
            continue;
        if (!isOwned(record)) floats.push_back(&record);
    }
    return floats;
}

}  // namespace

std::vector<NewThing> newThings(int level, const std::string& method) {
    const IconLoader::Style style{.method = method, .depth = 300};
    std::vector<NewThing> things;
    const auto addFloats = [&](Step step) {
        for (const FloatRecord* record : newFloats(level, step)) {
            things.push_back(
                {IconLoader::getFlotillaIcon(record->id, style), record->name, record->description});
        }
    };
    addFloats(Step::first);
    for (const bool adorning : {false, true}) {
        for (const StructureRecord& record : tables().structures) {
            if (record.minLevel != level || adorns(record) != adorning) continue;
            things.push_back(
                {IconLoader::getStructureIcon(record.id, style), record.name, record.description});
        }
    }
    // There isn't always room for all, and the next step of a float looks much like the one before.
    addFloats(Step::later);
    return things;
}

void hideShelf(quarlo::Rig& page, const std::string& titleTag) {
    page.setString(titleTag, "");
    page.setAttachment("shelf", "shelf", "");
}

}  // namespace vandrel
