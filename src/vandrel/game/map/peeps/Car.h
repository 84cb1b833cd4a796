#pragma once

#include "quarlo/map/Cell.h"
#include "vandrel/game/map/MapUnit.h"
#include "vandrel/game/map/Passage.h"

#include <array>
#include <optional>
#include <string>
#include <vector>

namespace vandrel {

/// A car on its way through the city. It keeps to the right, picks a way at each crossing, turns at dead
/// ends, and fades away where the fun ends or another car is in its way.
class Car : public MapUnit {
public:
    static constexpr const char* kClassName = "vandrel.game.map.peep.Car";

    explicit Car(StructureMap& map);

    /// Drives into the city here; a car that has faded away can do so again. false when another car is in its
    /// way: then it was never there.
    [[nodiscard]] bool spawn(quarlo::Cell cell, int direction);
    void update(double seconds) override;
    void destroy() override;
    /// Not yet fading away.
    [[nodiscard]] bool isActive() const { return _active; }

    [[nodiscard]] quarlo::Cell getPosition() const { return _course.position; }
    [[nodiscard]] int getDirection() const { return _course.direction; }

private:
    /// A place on the way of a turn: where the car is drawn, in half cells from its position, and which way
    /// it looks.
    struct Waypoint {
        std::optional<pelk::Vec2> offset;
        int direction = 0;  // 0: where it drives
    };
    using Turn = std::array<Waypoint, 3>;
    [[nodiscard]] static Turn turnAround(int direction);
    [[nodiscard]] static Turn turnLeft(int direction);

    /// Where it is on its way, and what it has made up its mind to do next.
    struct Course {
        quarlo::Cell position;
        int direction = 1;
        std::optional<int> nextDirection;
        Turn turn;
        std::size_t turnStep = std::tuple_size_v<Turn>;  // its length when it drives straight on

        [[nodiscard]] bool isTurning() const { return turnStep < turn.size(); }
        [[nodiscard]] Waypoint waypoint() const { return isTurning() ? turn[turnStep] : Waypoint{}; }
        void begin(const Turn& next) { turn = next, turnStep = 0; }
    };

    [[nodiscard]] std::vector<quarlo::AnimationPart> partsOf(const std::string& layerId) const override;

    void step();
    void drive();
    void advance();
    void lookAhead();
    [[nodiscard]] std::optional<int> chooseWay() const;
    [[nodiscard]] bool isDrivable(quarlo::Cell position) const;
    [[nodiscard]] bool leavesCity() const;
    /// Whether an active car is on its cell or the next one, on the same side of the road.
    [[nodiscard]] bool hitsCar() const;
    void fadeTo(double alpha);
    void fadeOut();
    /// Where the car is drawn at the end of its step.
    [[nodiscard]] pelk::Vec2 findGoal() const;
    [[nodiscard]] int shownDirection() const;
    [[nodiscard]] double getStepDuration() const;

    quarlo::AnimationPart _body, _wheel1, _wheel2;

    Course _course;
    double _sinceStep;
    bool _active = false;
    Passage<pelk::Vec2> _driving;
    Passage<double> _fading;
    double _alpha = 0;
};

}  // namespace vandrel
