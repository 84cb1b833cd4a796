#pragma once

#include "vandrel/game/map/RouteArrows.h"

#include <optional>

namespace vandrel {

class Flotilla;

/// Three arrows on the road that show where the run will turn, or that it goes straight on over the next
/// crossing.
class FlotillaTurnIndicator {
public:
    /// The run must live as long.
    explicit FlotillaTurnIndicator(Flotilla& flotilla);

    /// After every turn and every wish, and once a crossing lies behind the head.
    void update();

private:
    void clear();
    /// Lays the three arrows around the place where the way bends.
    void mark(quarlo::Cell corner, int direction, int leaving);
    RouteArrows::Arrow placeArrow(quarlo::Cell cell, int from, int to, double startTime);
    /// Walks on along the street until a place fits; nothing when the street ends before.
    template <class Fits>
    [[nodiscard]] std::optional<quarlo::Cell> findAhead(Fits fits) const;
    [[nodiscard]] quarlo::Cell findEndOfRoad() const;

    Flotilla& _flotilla;
    RouteArrows _arrows;
    RouteArrows::Arrow _corner;  // the middle one; houses in front of it have stepped back
};

}  // namespace vandrel
