#pragma once

#include "vandrel/game/map/RouteArrows.h"

#include <optional>

namespace vandrel {

class Flotilla;

/// Three arrows on the road that show where the run will turn, or that it goes straight on over the next
/// crossing. Near the roadblocks around the town it turns off by itself before a dead end, unless the player
/// swipes straight on: then they are red.
class FlotillaTurnIndicator {
public:
    /// The run must live as long.
    explicit FlotillaTurnIndicator(Flotilla& flotilla);

    /// After every turn and every wish.
    void update();
    /// The player wants to go on over the next crossing, wherever that leads.
    void keepStraight(int direction) { _kept = direction; }
    /// The head came to a cell: once the crossing lies behind it, the arrows move on to the next one.
    void reached(quarlo::Cell position);
    /// Whether every street that can be reached by leaving a place this way ends somewhere.
    [[nodiscard]] bool isDeadEnd(quarlo::Cell place, int leaving) const;

private:
    void clear();
    /// Lays the three arrows around the place where the way bends.
    void mark(quarlo::Cell corner, int direction, int leaving);
    RouteArrows::Arrow placeArrow(quarlo::Cell cell, int from, int to, double startTime);
    /// Walks on along the street until a place fits; nothing when the street ends before.
    template <class Fits>
    [[nodiscard]] std::optional<quarlo::Cell> findAhead(Fits fits) const;
    [[nodiscard]] quarlo::Cell findEndOfRoad() const;
    /// The way that the run takes there by itself: `ahead`, unless that only ends and a side street leads on.
    [[nodiscard]] int chooseWay(quarlo::Cell place, int ahead) const;

    Flotilla& _flotilla;
    RouteArrows _arrows;
    RouteArrows::Arrow _corner;             // the middle one; houses in front of it have stepped back
    std::optional<quarlo::Cell> _junction;  // behind the crossing that is marked now
    std::optional<int> _kept;               // the way that the player insists on there
};

}  // namespace vandrel
