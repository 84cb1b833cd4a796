#include "vandrel/game/map/structures/StructureFactory.h"

#include "quarlo/base/Random.h"
#include "quarlo/log/Logger.h"
#include "vandrel/game/base/tables.h"
#include "vandrel/game/map/StructureMap.h"
#include "vandrel/game/map/structures/Billboard.h"
#include "vandrel/game/map/structures/Foundation.h"
#include "vandrel/game/map/structures/GuestBuilding.h"
#include "vandrel/game/map/structures/GuestImprovement.h"
#include "vandrel/game/map/structures/IgnoreStructure.h"
#include "vandrel/game/map/structures/Venue.h"

namespace vandrel {
namespace {

constinit const quarlo::Logger structureFactoryLog(StructureFactory::kClassName);

/// A class of structures, for new ones and for saved ones.
struct StructureClass {
    std::string_view className, guestClassName;
    std::shared_ptr<Structure> (*make)(StructureMap& map);
};
template <class T, class Guest>
constexpr StructureClass classOf{T::kClassName, Guest::kClassName,
                                 [](StructureMap& map) -> std::shared_ptr<Structure> {
                                     return std::make_shared<T>(map.getObjectLayer(), map.getColoringLayer());
                                 }};

/// A type's class, and what stands for it in a friend's city, where nothing is sold, changed or does
/// business.
const StructureClass& classFor(StructureType type) {
    switch (type) {
        case StructureType::building:
            return classOf<Building, GuestBuilding>;
        case StructureType::venue:
            return classOf<Venue, GuestBuilding>;
        case StructureType::improvement:
            return classOf<Improvement, GuestImprovement>;
        // What hangs across a street keeps its parts before and behind whoever passes.
        case StructureType::billboard:
            return classOf<Billboard, Billboard>;
        case StructureType::banner:
            return classOf<Banner, Banner>;
        case StructureType::foundation:
            return classOf<Foundation, GuestBuilding>;
        case StructureType::structure:
        case StructureType::plot:
            break;
    }
    return classOf<Structure, GuestBuilding>;
}

}  // namespace

std::shared_ptr<Structure> StructureFactory::create(std::string_view id, int rotation, FLAGS flag) const {
    const StructureRecord* const record = tables().structures.find(id);
    if (!record || record->variations.empty()) {
        structureFactoryLog.error("There is no structure of this kind:", id);
        return nullptr;
    }
    const auto structure =
        (flag == FLAGS::IgnoreStructure ? classOf<IgnoreStructure, IgnoreStructure> : classFor(record->type))
            .make(_map);
    const int variation = quarlo::randomSource().whole(1, static_cast<int>(record->variations.size()));
    structure->loadConfig(*record, variation, rotation);
    return structure;
}

std::string_view StructureFactory::guestClassOf(std::string_view savedTag) {
    for (const StructureType type : structureTypes()) {
        const StructureClass& saved = classFor(type);
        if (savedTag == quarlo::typeId(saved.className)) return saved.guestClassName;
    }
    return GuestBuilding::kClassName;
}

std::vector<quarlo::Deserializer::Creation> StructureFactory::creationTable() const {
    // Those of no type stand in a friend's city, or for a moment.
    std::vector<StructureClass> classes = {classOf<GuestBuilding, GuestBuilding>,
                                           classOf<GuestImprovement, GuestImprovement>,
                                           classOf<IgnoreStructure, IgnoreStructure>};
    for (const StructureType type : structureTypes()) classes.push_back(classFor(type));

    std::vector<quarlo::Deserializer::Creation> creations;
    for (const auto& [className, guestClassName, make] : classes) {
        creations.push_back(
            {className,
             [&map = _map, make = make](const pelk::Json& record) -> std::shared_ptr<quarlo::Saved> {
                 const std::string id = pelk::readText(record, "id").value_or("");
                 if (tables().structures.contains(id)) return make(map);
                 structureFactoryLog.error("A saved structure is left out, its kind is unknown:", id);
                 return nullptr;
             }});
    }
    return creations;
}

}  // namespace vandrel
