#pragma once

#include "pelk/base/Json.h"
#include "quarlo/map/Cell.h"

#include <memory>
#include <optional>
#include <string>

namespace vandrel {

class Structure;

/// Another player, as the server tells of him.
struct Friend {
    std::string id;
    pelk::Json player;  ///< his player record
};

/// What stands on the map: the own city or a friend's. For each load there is a new one; whoever still holds
/// an old one finds nothing in it.
class City {
public:
    City() = default;
    explicit City(Friend visited) : _visited(std::move(visited)) {}

    /// Whose city it is; none at home.
    [[nodiscard]] const std::optional<Friend>& visited() const { return _visited; }
    /// nullptr where none stands.
    [[nodiscard]] std::shared_ptr<Structure> structureAt(quarlo::Cell cell) const;

private:
    std::optional<Friend> _visited;
};

}  // namespace vandrel
