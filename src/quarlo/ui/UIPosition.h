#pragma once

namespace quarlo {

/// Words for places. Screens write `using enum quarlo::Anchor;` once and then say `{center, top}`.
enum class Anchor { left, center, right, top, bottom };

/// Where an element stands in its parent along one axis: so far from the left or upper edge, or a word.
class UICoordinate {
public:
    constexpr UICoordinate(double distance) : _distance(distance) {}
    constexpr UICoordinate(Anchor anchor)
        : _share(anchor == Anchor::center                              ? 0.5
                 : anchor == Anchor::right || anchor == Anchor::bottom ? 1
                                                                       : 0) {}

    /// The distance of the element's left or upper edge from the parent's.
    [[nodiscard]] constexpr double resolve(double parentLength, double ownLength) const {
        return _distance + _share * (parentLength - ownLength);
    }

private:
    double _distance = 0;
    double _share = 0;  // of the room that the parent has to spare
};

/// Of an element's upper left corner, y downwards; without a parent the window is what it stands in.
struct UIPosition {
    UICoordinate x = 0, y = 0;
};

}  // namespace quarlo
