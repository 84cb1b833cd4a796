#pragma once

#include "quarlo/map/Cell.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/peeps/Passage.h"

#include <array>
#include <optional>
#include <vector>

namespace vandrel {

class CarController;

/// A car on its way through the city. It keeps to the right, picks a way at each crossing, turns at dead
/// ends, and fades away where the fun ends or another car is in its way.
class Car : public MapUnit {
public:
    static constexpr const char* kClassName = "vandrel.game.map.peep.Car";

    /// The controller must live as long.
    Car(StructureMap& map, CarController& controller);

    /// false when another car is in its way: then it was never there.
    [[nodiscard]] bool spawn(quarlo::Cell cell, int direction);
    void update(double seconds) override;
    /// Not yet fading away.
    [[nodiscard]] bool isActive() const { return _active; }
    /// It has faded away.
    [[nodiscard]] bool isGone() const { return !_active && !_fading.isBusy(); }

    [[nodiscard]] quarlo::Cell getPosition() const { return _position; }
    [[nodiscard]] int getDirection() const { return _direction; }
    /// Where it is drawn at the end of its step.
    [[nodiscard]] pelk::Vec2 getGoal() const { return _goal; }
    void destroy() override;

private:
    /// A place on the way of a turn: where the car is drawn, in half cells from its position, and which way
    /// it looks.
    struct Waypoint {
        std::optional<pelk::Vec2> offset;
        int direction = 0;  // 0: as before
    };
    using Turn = std::array<Waypoint, 3>;
    [[nodiscard]] static Turn turnAround(int direction);
    [[nodiscard]] static Turn turnLeft(int direction);

    [[nodiscard]] std::vector<quarlo::AnimationPart> partsOf(const std::string& layerId) const override;

    void step();
    void drive();
    void advance();
    void lookAhead();
    void begin(const Turn& turn);
    [[nodiscard]] std::optional<int> chooseWay() const;
    [[nodiscard]] bool isDrivable(quarlo::Cell position) const;
    [[nodiscard]] bool isInTheWay() const;
    [[nodiscard]] bool leavesCity() const;
    void fadeOut();
    /// `halfCells` from the middle of its position's cell.
    [[nodiscard]] pelk::Vec2 placeOf(pelk::Vec2 halfCells) const;
    [[nodiscard]] double getStepDuration() const;

    CarController& _controller;
    quarlo::AnimationPart _body, _wheel1, _wheel2;

    quarlo::Cell _position;
    int _direction = 1;
    int _shownDirection = 1;
    std::optional<int> _nextDirection;
    std::vector<Waypoint> _turn;  // what is left of it, the next one last
    double _sinceStep;
    bool _active = true;
    pelk::Vec2 _goal;
    Passage<pelk::Vec2> _driving;
    Passage<double> _fading;
};

}  // namespace vandrel
