#include "vandrel/ui/popups/newThings.h"

#include "vandrel/game/base/tables.h"
#include "vandrel/ui/base/IconLoader.h"

#include <algorithm>

namespace vandrel {
namespace {

using Kind = NewThing::Kind;

Kind kindOf(StructureType type) {
    if (type == StructureType::improvement) return Kind::improvement;
    return type == StructureType::banner ? Kind::banner : Kind::structure;
}

}  // namespace

std::vector<NewThing> newThings(int level) {
    std::vector<NewThing> things;
    for (const FloatRecord& record : tables().floats) {
        if (record.minLevel == level)
            things.push_back({Kind::flotilla, record.id, record.name, record.description, !record.notReward});
    }
    const auto structures = static_cast<std::ptrdiff_t>(things.size());
    for (const StructureRecord& record : tables().structures) {
        if (record.minLevel == level)
            things.push_back({kindOf(record.type), record.id, record.name, record.description});
    }
    std::stable_partition(things.begin() + structures, things.end(),
                          [](const NewThing& thing) { return thing.kind == Kind::structure; });
    return things;
}

quarlo::UIDescription iconOf(const NewThing& thing, const NewThingLook& look) {
    constexpr double depth = 300;
    const double scale = thing.kind == Kind::banner        ? look.bannerScale
                         : thing.kind == Kind::improvement ? look.improvementScale
                                                           : look.scale;
    const IconLoader::Style style{.method = look.method,
                                  .scale = scale,
                                  .depth = depth,
                                  .offset = thing.kind == Kind::banner ? look.bannerOffset : look.offset};
    return thing.kind == Kind::flotilla ? IconLoader::getFlotillaIcon(thing.id, style)
                                        : IconLoader::getStructureIcon(thing.id, style);
}

}  // namespace vandrel
