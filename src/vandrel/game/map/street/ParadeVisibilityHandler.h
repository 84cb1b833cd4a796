#pragma once

#include "quarlo/map/Map.h"

#include <memory>
#include <vector>

namespace vandrel {

class Structure;

/// Lets houses step back that stand in front of a parade and what lies on its way.
class ParadeVisibilityHandler {
public:
    using Object = std::shared_ptr<quarlo::GameObject>;

    /// The map must live as long.
    explicit ParadeVisibilityHandler(const quarlo::Map& map) : _map(map) {}

    /// The houses in front of the cell step back for the object, and return when it is the last to be
    /// concealed.
    void revealObjectAt(quarlo::Cell cell, const Object& object);
    void concealObjectAt(quarlo::Cell cell, const Object& object);
    void clearAll();

private:
    template <class Visit>
    void forEachInFront(quarlo::Cell cell, Visit visit) const;

    const quarlo::Map& _map;
    /// All that were ever asked to step back since the last `clearAll`.
    std::vector<std::weak_ptr<Structure>> _touched;
};
[[nodiscard]] ParadeVisibilityHandler& visibilityHandler();

}  // namespace vandrel
