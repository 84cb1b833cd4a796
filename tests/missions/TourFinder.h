#pragma once

#include "quarlo/map/Cell.h"
#include "vandrel/config/BookMission.h"
#include "vandrel/game/map/StructureMap.h"

#include <array>
#include <cstdint>
#include <optional>
#include <set>
#include <utility>
#include <vector>

namespace vandrel {

/// Looks for a short way through a mission of the book.
///
/// It knows the rules of a run, but neither its clock nor the protesters who walk about: what it finds has to
/// be driven.
class TourFinder {
public:
    /// `length` of the parade in cells, `reach` of its first float.
    TourFinder(const StructureMap& map, const BookMission& mission, int length, double reach);

    /// Where a parade stands, and what it has done.
    struct Run {
        int place = 0, direction = 1;
        std::uint64_t stars = 0;  ///< picked up
        unsigned colors = 0;      ///< whose gates are open
        int captured = 0;         ///< letters of the word
        int letter = -1;          ///< the one picked up last
        int visited = 0;
        std::vector<int> path;  ///< places of the head after the first

        friend bool operator==(const Run&, const Run&) = default;
    };
    using Cells = std::set<std::pair<int, int>>;

    /// Nothing where no parade fits.
    [[nodiscard]] std::optional<Run> begin(quarlo::Cell from, int direction) const;
    /// False when the parade can't go there, or runs into itself.
    [[nodiscard]] bool step(Run& run, int direction) const;
    /// Where it can go: straight on, to the left and to the right.
    [[nodiscard]] std::vector<int> waysFrom(const Run& run) const;
    [[nodiscard]] bool isDone(const Run& run) const;

    /// The whole run to the end of the mission; for its next steps it keeps off some cells.
    [[nodiscard]] std::optional<Run> finish(const Run& from, const Cells& avoided = {}) const;

    /// The way to whichever goal lies nearest, as somebody drives who doesn't plan ahead.
    [[nodiscard]] std::optional<Run> toNearestGoal(const Run& from) const;

    /// The street that a cell belongs to, from one junction to the next.
    [[nodiscard]] Cells streetAround(quarlo::Cell cell) const;

    [[nodiscard]] quarlo::Cell cellOf(int place) const { return at(place).cell; }

private:
    struct Place {
        quarlo::Cell cell;
        std::array<int, 4> next{-1, -1, -1, -1};  // by direction
        unsigned gates = 0;                       // colours that have to be open
        std::uint64_t stars = 0;
        unsigned keys = 0;  // their colours
        int letter = -1;
        std::vector<bool> reached;      // buildings, by their number
        std::vector<int> stepsToGoals;  // first stars, then letters, buildings, keys
    };

    void findPlaces(const StructureMap& map);
    void layOut();
    void findBuildings(const StructureMap& map, double reach);
    void measureSteps();
    [[nodiscard]] int placeOn(quarlo::Cell cell) const;
    [[nodiscard]] const Place& at(int place) const { return _places[static_cast<std::size_t>(place)]; }
    [[nodiscard]] int nextOf(const Run& run, int direction) const;
    void pickUp(Run& run) const;
    /// Of two runs with as many steps, the greater one is followed first.
    [[nodiscard]] double promiseOf(const Run& run) const;

    BookMission _mission;
    std::size_t _length;
    std::vector<Place> _places;
};

}  // namespace vandrel
