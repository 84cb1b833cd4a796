#pragma once

#include "quarlo/serialization/Deserializer.h"
#include "vandrel/game/map/structures/Structure.h"

#include <memory>
#include <string_view>
#include <vector>

namespace vandrel {

class StructureMap;

/// Makes structures of the right class.
class StructureFactory {
public:
    static constexpr const char* kClassName = "game.map.structures.StructureFactory";
    enum class FLAGS { none, IgnoreStructure };

    explicit StructureFactory(StructureMap& map) : _map(map) {}

    /// A new one, in one of its variations by chance; not on the map yet. nullptr, and an error, when the
    /// catalogue has no such id. The rotation counts from 1.
    [[nodiscard]] std::shared_ptr<Structure> create(std::string_view id, int rotation = 1,
                                                    FLAGS flag = FLAGS::none) const;

    /// How saved cities get their structures back. Records whose id has left the catalogue make nothing.
    [[nodiscard]] std::vector<quarlo::Deserializer::Creation> creationTable() const;

    /// The class that a structure saved under this tag gets in a friend's city.
    [[nodiscard]] static std::string_view guestClassOf(std::string_view savedTag);

private:
    StructureMap& _map;
};

}  // namespace vandrel
