#pragma once

#include "quarlo/map/GameObject.h"

#include <optional>
#include <string>

namespace vandrel {

class StructureMap;

/// Whatever moves over the map from cell to cell: people, cars, floats. It covers no cells and takes its draw
/// priority from the cell it is on.
class MapUnit : public quarlo::GameObject {
public:
    explicit MapUnit(StructureMap& map);

    [[nodiscard]] StructureMap& getMap() const { return _map; }

    /// Called when a full-screen picture covers the city, and when it is gone.
    virtual void stopMovement() {}
    virtual void resumeMovement() {}

protected:
    /// Brings its draw priority up to date with where it stands; call it in each frame in which it is seen.
    void updateZOrder();
    void recalculateDirectionAngle(pelk::Vec2 from, pelk::Vec2 to) {
        _directionAngle = directionAngle(from, to);
    }
    /// Plays the animation in the direction that is nearest to where the unit goes.
    void refreshAnimation(const std::string& layerId, const std::string& animation);

    /// Degrees: 0 is up the screen, 90 to the left.
    [[nodiscard]] static double directionAngle(pelk::Vec2 from, pelk::Vec2 to);

    double _directionAngle = 0;
    std::optional<double> _cellPriority;

private:
    StructureMap& _map;
};

}  // namespace vandrel
