#pragma once

#include "pelk/scene/Prop.h"
#include "quarlo/base/GameLoop.h"

#include <array>
#include <functional>
#include <memory>
#include <vector>

namespace vandrel {

class SleepingTown;
class Structure;
class Wrapping;

/// Something new is opened: its present bursts, colour runs over the street, whoever it passes hops, and
/// neighbours run out to cheer. The first one wakes the whole town.
class Opening {
public:
    /// Seconds from the tap to the rest. Nothing may cover the street before.
    static constexpr double untilRest = 1.2;
    /// Whether a street is on its way there.
    [[nodiscard]] static bool isAnyUnderWay();

    /// Without wrapping the colours run at once, and nobody makes much of it unless it is the first.
    /// `strength` is 1, or less where several houses are opened in a row: then the street pales less, and
    /// less paper flies. `onRest` comes after `untilRest`, `onEnd` when the last paper has fallen.
    Opening(Structure& house, std::unique_ptr<Wrapping> wrapping, double strength,
            std::function<void()> onRest, std::function<void()> onEnd);
    ~Opening();

    void setPriority(double priority);

private:
    struct Pictures;
    struct Guest {
        pelk::Prop picture;
        pelk::Vec2 place;  ///< where it cheers
    };
    struct Neighbour {
        double distance;  ///< in cells
        std::weak_ptr<Structure> structure;
    };

    void step(double seconds);
    void burst();
    void spreadColour();
    void hopNeighbours();
    void moveGuests();
    void drawAir(pelk::Painter& painter) const;
    void drawRim(pelk::Painter& painter) const;
    void drawScraps(pelk::Painter& painter) const;
    void drawConfetti(pelk::Painter& painter) const;
    /// Of the colour that runs out, in cells.
    [[nodiscard]] double reach() const;
    [[nodiscard]] double sinceBurst() const;

    Structure& _house;
    std::unique_ptr<Wrapping> _wrapping;  ///< until it bursts
    std::unique_ptr<SleepingTown> _town;  ///< if this wakes it
    bool _wasWrapped, _isFeast;
    std::unique_ptr<Pictures> _pictures;
    double _strength, _size;  ///< `_size` is 1 for the largest plots
    std::function<void()> _onRest, _onEnd;
    double _time = 0;

    pelk::Node _ground;  ///< the middle of the house's ground
    pelk::Prop _air, _rays;
    pelk::Prop _pale, _colour;  ///< first the street loses its colours, then they run out of the house
    std::array<Guest, 5> _guests;
    std::vector<Neighbour> _neighbours;  ///< who hasn't hopped yet, the nearest last
    quarlo::GameLoop _loop;
};

}  // namespace vandrel
