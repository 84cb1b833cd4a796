#pragma once

#include "quarlo/map/Map.h"

#include <map>
#include <memory>

namespace vandrel {

class Structure;

/// Lets houses step back that stand in front of a parade and what lies on its way.
class ParadeVisibilityHandler {
public:
    using Object = std::shared_ptr<quarlo::GameObject>;

    /// The map must live as long.
    explicit ParadeVisibilityHandler(const quarlo::Map& map) : _map(map) {}

    /// The houses in front of the cell step back.
    void revealObjectAt(quarlo::Cell cell, const Object& object);
    /// They return, also when something else still lies behind them: what moves there is revealed with its
    /// next step.
    void concealObjectAt(quarlo::Cell cell, const Object& object);
    void clearAll();

private:
    template <class Visit>
    void forEachInFront(quarlo::Cell cell, Visit visit) const;

    const quarlo::Map& _map;
    /// Of all that were ever asked to step back since the last `clearAll`.
    std::map<std::weak_ptr<Structure>, bool, std::owner_less<>> _isFaded;
};
[[nodiscard]] ParadeVisibilityHandler& getVisibilityHandler();

}  // namespace vandrel
