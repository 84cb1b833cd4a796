#pragma once

#include "quarlo/map/Pathfinder.h"

#include <algorithm>
#include <optional>
#include <vector>

namespace vandrel {

class StructureMap;

/// A parade's way over the streets, as a finger draws it from either end. Its start stays where the city has
/// fun, its goal may leave.
class ParadeRoute {
public:
    /// Anchors of street blocks, each beside the last one.
    using Path = std::vector<quarlo::Cell>;

    explicit ParadeRoute(const StructureMap& map, int flotillaLength = 1);
    /// A line-up of this length never meets itself on the way.
    void setFlotillaLength(int length) { _flotillaLength = std::max(length, 1); }

    /// From start to goal.
    [[nodiscard]] const Path& getPath() const { return _path; }
    void setPath(Path path) { _path = std::move(path); }
    /// Shortens the way from its goal.
    void removePath();
    /// The most cells that a way may have: the limit grows with the player's level.
    [[nodiscard]] int getLimit() const;
    /// Whether it is long enough for a parade.
    [[nodiscard]] bool isReady() const;

    /// Allows only these cells, and only the first of them as the start.
    void setFilterCells(std::optional<std::vector<quarlo::Cell>> cells) { _filter = std::move(cells); }
    /// Whether the way could go on there from one of its ends.
    [[nodiscard]] bool canMoveTo(quarlo::Cell cell) const { return canAppend(cell) || canPrepend(cell); }

    // The finger. It counts only where streets lead on.

    /// Begins a way, or takes hold of one of its ends. false when it touches neither.
    bool grab(quarlo::Cell cell);
    /// Follows the finger along the streets, or takes back what it goes back over.
    void drag(quarlo::Cell cell);
    void release() { _finger.reset(); }
    [[nodiscard]] bool isHeld() const { return _finger.has_value(); }

private:
    enum class End { either, start, goal };

    /// Street blocks that hold the cell and from which streets lead on.
    [[nodiscard]] std::vector<quarlo::Cell> blocksAt(quarlo::Cell cell) const;
    [[nodiscard]] bool isAllowed(quarlo::Cell cell) const;
    /// Whether the way can go on from this end of it. It may not come back to the `near` cells there.
    template <class FromEnd>
    [[nodiscard]] bool leadsOn(FromEnd end, int near, quarlo::Cell cell) const;
    [[nodiscard]] bool canAppend(quarlo::Cell cell) const;
    [[nodiscard]] bool canPrepend(quarlo::Cell cell) const;
    /// One step of the finger. Whether it changed the way.
    bool adjust(quarlo::Cell cell);
    /// Whether the way follows a straight line to there.
    bool walkTo(quarlo::Cell place);
    void report() const;

    const StructureMap& _map;
    quarlo::Pathfinder _streets;
    int _flotillaLength;
    std::optional<std::vector<quarlo::Cell>> _filter;
    Path _path;

    End _held = End::either;
    std::optional<quarlo::Cell> _finger;  // where it was when it last changed the way
};

}  // namespace vandrel
