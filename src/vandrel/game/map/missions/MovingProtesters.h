#pragma once

#include "pelk/time/Move.h"
#include "quarlo/map/Cell.h"
#include "vandrel/game/map/MapUnit.h"

#include <memory>
#include <optional>

namespace vandrel {

/// Protesters of a book's mission that wander through the streets and take a float from the parade that they
/// meet.
class MovingProtesters : public MapUnit, public std::enable_shared_from_this<MovingProtesters> {
public:
    explicit MovingProtesters(StructureMap& map);

    void spawn(quarlo::Cell cell);
    void update(double seconds) override;
    [[nodiscard]] quarlo::Cell getCellPos() const { return _cell; }
    [[nodiscard]] double getStepDuration() const;
    /// Peaceful ones let floats pass.
    void setCollidable(bool collidable);
    /// They have taken a float, and are gone with it.
    void collide();

    void stopMovement() override { _walking.pause(); }
    void resumeMovement() override { _walking.start(); }

private:
    void step();
    [[nodiscard]] bool canGo(int direction) const;

    quarlo::Cell _cell;
    int _direction = 1;
    std::optional<int> _lastDirection;
    double _sinceStep;
    bool _alive = false;
    pelk::Move _walking;
};

}  // namespace vandrel
