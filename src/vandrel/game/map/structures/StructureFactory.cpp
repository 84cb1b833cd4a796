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

template <class T>
std::shared_ptr<Structure> make(StructureMap& map) {
    return std::make_shared<T>(map.getObjectLayer(), map.getColoringLayer());
}

std::shared_ptr<Structure> makeOfType(StructureMap& map, StructureType type) {
    switch (type) {
        case StructureType::building:
            return make<Building>(map);
        case StructureType::venue:
            return make<Venue>(map);
        case StructureType::improvement:
            return make<Improvement>(map);
        case StructureType::billboard:
            return make<Billboard>(map);
        case StructureType::banner:
            return make<Banner>(map);
        case StructureType::foundation:
            return make<Foundation>(map);
        case StructureType::structure:
        case StructureType::plot:
            break;
    }
    return make<Structure>(map);
}

template <class T>
quarlo::Deserializer::Creation restores(StructureMap& map) {
    return {T::kClassName, [&map](const pelk::Json& record) -> std::shared_ptr<quarlo::Saved> {
                const std::string id = pelk::readText(record, "id").value_or("");
                if (tables().structures.contains(id)) return make<T>(map);
                structureFactoryLog.error("A saved structure is left out, its kind is unknown:", id);
                return nullptr;
            }};
}

}  // namespace

std::shared_ptr<Structure> StructureFactory::create(std::string_view id, int rotation, FLAGS flag) const {
    const StructureRecord* const record = tables().structures.find(id);
    if (!record || record->variations.empty()) {
        structureFactoryLog.error("There is no structure of this kind:", id);
        return nullptr;
    }
    const auto structure =
        flag == FLAGS::IgnoreStructure ? make<IgnoreStructure>(_map) : makeOfType(_map, record->type);
    const int variation = quarlo::randomSource().whole(1, static_cast<int>(record->variations.size()));
    structure->loadConfig(*record, variation, rotation);
    return structure;
}

std::vector<quarlo::Deserializer::Creation> StructureFactory::creationTable() const {
    return {restores<Structure>(_map),      restores<Building>(_map),      restores<Venue>(_map),
            restores<Foundation>(_map),     restores<Improvement>(_map),   restores<Banner>(_map),
            restores<Billboard>(_map),      restores<GuestBuilding>(_map), restores<GuestImprovement>(_map),
            restores<IgnoreStructure>(_map)};
}

}  // namespace vandrel
